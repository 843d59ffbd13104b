/*
 * Plays matches and stores their terms, scorers and substitutions in the world's data, while the
 * records of events are simulated again on demand. add() gives a match the next id, which is also
 * its seed, and puts it in a ring; termsOf() and recordOf() turn the stored match back into its
 * record, through a small cache. The result of play() and the answers to clients are both read
 * from such a record. Lookups by id go through keptMatch(), which searches the kept copies before
 * the ring. Substitutions change who is credited with an event, not the event itself.
 */
#include "server/world/Battles.h"

#include "data/tables/squad/FormationConfig.h"
#include "data/tables/squad/FormationLayout.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/base/Numbers.h"
#include "server/match/Export.h"
#include "server/match/Files.h"
#include "server/match/Record.h"
#include "server/world/Game.h"
#include "server/world/Kits.h"

#include "account.pb.h"
#include "kept/matches.pb.h"
#include "kept/world.pb.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace korvale::server {
namespace {

// Ring slots are 0 to 499. Copies made by keep() follow from 500 on, so new matches don't
// overwrite them.
constexpr std::int32_t matchRingSize = 500;
constexpr std::int32_t masteryPerMatch = 50;
constexpr std::size_t maxCachedRecords = 16;  // a record takes about 250 KB

// The fighting power, reduced if the opponent's formation counters this one.
double strengthAgainst(const Side& own, const Side& other) {
    // The other side's formation and its level decide the reduction: a strength of 500 countered
    // by 20 percent counts as 400.
    const auto* restrain = FormationConfig::instance().getRestrain(other.formation, other.formationLevel);
    const bool held = restrain && std::ranges::find(restrain->targets, own.formation) != restrain->targets.end();
    return own.strength * (1 - (held ? restrain->percent / 100.0 : 0));
}

void describe(const Side& side, wire::BattleUserInfoMsg& user) {
    user.set_user_id(side.userId);
    user.set_name(side.name);
    user.set_icon(side.icon);
    user.set_level(side.level);
    user.set_vip_level(side.vipLevel);
    user.mutable_formation()->set_id(side.formation);
    user.mutable_formation()->set_lv(side.formationLevel);
    // The order matters, because playerAt() takes the index in this list as the slot.
    for (const wire::PlayerIdInfo& player : side.players) *user.add_player_info() = player;
    user.set_skin_id(side.kit);
}

// Rebuilds the input of the simulation from stored data alone, so that a match can be simulated
// again at any time. Substitutions aren't part of it.
match::MatchSetup termsOf(const kept::Match& match) {
    match::MatchSetup terms{.seed = std::uint32_t(match.id()), .teams = {}};
    for (int side = 0; side < std::min(match.teams_size(), 2); ++side) {
        const kept::MatchTeam& team = match.teams(side);
        terms.teams[std::size_t(side)] = {team.formation(), team.strength(), match::Attitude(team.attitude())};
    }
    return terms;
}

// The player in a slot during a segment, after substitutions.
std::int32_t playerAt(const kept::Match& match, int side, int segment, int slot) {
    const auto& eleven = (side == match::homeSide ? match.home() : match.away()).player_info();
    std::int32_t player = slot < eleven.size() ? eleven[slot].player_id() : 0;
    // Substitutions exist for the home side only. They are stored in the order they were made, and
    // the last one that fits wins. A change in segment 2 applies to segment 2 and all later ones;
    // segments count from 0 here.
    if (side == match::homeSide)
        for (const kept::Substitution& change : match.substitutions())
            if (change.slot() == slot && change.segment() <= segment) player = change.player().player_id();
    return player;
}

// An event's slot covers both teams: sideOf() gives the team, and the remainder by teamSlots the
// place within it. Events without a known player (id 0) are left out, so the list can be shorter
// than the number of goals.
std::vector<std::int32_t> playersWith(int flag, const match::Record& record, int side, const kept::Match& match) {
    std::vector<std::int32_t> ids;
    for (std::size_t i = 0; i < record.segments.size(); ++i)
        for (const match::Event& event : record.segments[i].events)
            if (event.is(flag) && match::sideOf(event.slot) == side)
                if (const std::int32_t id = playerAt(match, side, int(i), event.slot % teamSlots)) ids.push_back(id);
    return ids;
}

// The scorers drawn with the score or, if there are none, those of the simulation.
std::vector<std::int32_t> scorersOf(const match::Record& record, int side, const kept::Match& match) {
    const auto& drawn = side == match::homeSide ? match.home_scorers() : match.away_scorers();
    // Matches from simulateScore() have drawn scorers. They take precedence, so that the client
    // sees the names that were reported with the score.
    if (!drawn.empty()) return {drawn.begin(), drawn.end()};
    return playersWith(match::Event::Goal, record, side, match);
}

TeamResult figuresOf(const match::Record& record, int side, const kept::Match& match) {
    const match::Counts counts = record.total(side);
    return {.goals = counts.goals,
            .firstHalfGoals = record.goals(side, 0),
            .scorers = playersWith(match::Event::Goal, record, side, match),
            .assists = playersWith(match::Event::Assist, record, side, match),
            .possession = record.possession(side),
            .onTarget = counts.onTarget};
}

// The side is checked before the lookup, because the slot is used as an index without reducing it
// by teamSlots.
bool forwardOpened(const match::Record& record, std::int32_t formation) {
    const int slot = record.firstScorer();
    const auto* lines = FormationLayout::getPositions(formation);
    return lines && slot >= 0 && match::sideOf(slot) == match::homeSide &&
           (*lines)[std::size_t(slot)] == FormationLayout::CF;
}

// Raises the mastery of the side's tactics. Clients request it when they show it.
void practise(Game& game, const Side& side) {
    // Bots and sides without an account gain no mastery.
    Account* own = game.accounts.byId(side.userId);
    if (!own || own->isBot()) return;
    auto& state = game.part<wire::EnterGameRspMsg>(*own);
    for (wire::TacticsInfo& tactics : *state.mutable_tactics_info())
        if (tactics.id() == side.tactics) tactics.set_mastery(tactics.mastery() + masteryPerMatch);
}

kept::Match& add(Game& game, const Side& home, const Side& away) {
    auto& count = game.world<kept::MatchCount>();
    const std::int32_t id = count.last_id() + 1;
    count.set_last_id(id);

    // Match 501 takes the slot of match 1. Without Clear(), the new match would inherit the old
    // one's teams, scorers and substitutions.
    auto& match = game.world<kept::Match>(id % matchRingSize);
    match.Clear();
    match.set_id(id);
    describe(home, *match.mutable_home());
    describe(away, *match.mutable_away());
    // The home team is added first, since termsOf() reads the teams by index. Each strength is
    // reduced by the opponent's formation before it is stored, so the simulation needs no further
    // correction.
    for (const auto& [own, other] : {std::pair(&home, &away), std::pair(&away, &home)}) {
        kept::MatchTeam& team = *match.add_teams();
        // A formation without a layout is replaced here by the default one, but the description of
        // the user still shows the original id.
        team.set_formation(FormationLayout::getPositions(own->formation) ? own->formation
                                                                         : FormationLayout::defaultFormation);
        team.set_strength(strengthAgainst(*own, *other));
        team.set_attitude(int(own->attitude));
    }
    return match;
}

}  // namespace

Battles::RecordPtr Battles::recordOf(const kept::Match& match) {
    const match::MatchSetup terms = termsOf(match);
    // Creates an empty entry if the match isn't cached; the next condition then fills it.
    RecordPtr& record = recordCache_[match.id()];
    // After a rollback, another match reuses the id.
    if (!record || record->terms != terms) record = std::make_shared<const match::Record>(match::play(terms));
    const RecordPtr found = record;
    // The lowest id is evicted first, regardless of when it was last used. The requested match is
    // spared: if it has the lowest of 17 ids, the second lowest goes instead.
    while (recordCache_.size() > maxCachedRecords)
        recordCache_.erase(recordCache_.begin()->first == match.id() ? std::next(recordCache_.begin())
                                                                     : recordCache_.begin());
    return found;
}

// The match must be added first, because its id is the seed of the record from which all figures
// are counted.
Result Battles::play(const Side& home, const Side& away) {
    const kept::Match& match = add(game_, home, away);
    practise(game_, home);
    const RecordPtr record = recordOf(match);
    return {std::to_string(match.id()), figuresOf(*record, match::homeSide, match),
            figuresOf(*record, match::awaySide, match), forwardOpened(*record, home.formation)};
}

Result simulateScore(Game& game, const Side& home, const Side& away) {
    kept::Match& match = add(game, home, away);
    practise(game, home);
    Result result{.battleId = std::to_string(match.id())};
    // The plan is enough for the score, so no full record is simulated here. It is made from the
    // same terms that recordOf() uses later. First-half goals, possession and shots on target keep
    // their defaults in this result.
    for (const match::SegmentPlan& stretch : match::plan(termsOf(match)))
        if (stretch.goal) ++(stretch.attack == match::homeSide ? result.home : result.away).goals;
    addScorers(game, home, result.home);
    addScorers(game, away, result.away);
    // Stored for scorersOf(), which would otherwise take the scorers from the simulation.
    match.mutable_home_scorers()->Add(result.home.scorers.begin(), result.home.scorers.end());
    match.mutable_away_scorers()->Add(result.away.scorers.begin(), result.away.scorers.end());
    return result;
}

void addScorers(Game& game, const Side& side, TeamResult& figures) {
    std::vector<std::int32_t> players;
    for (const wire::PlayerIdInfo& player : side.players) {
        // A player is entered as many times as his weight. With one player each of positions 1, 2
        // and 3, the list has 6 + 3 + 1 = 10 entries, and the first scores with a chance of 60
        // percent. Positions 0 and 4 get no entry, and neither do players missing from the table.
        constexpr int weights[] = {0, 6, 3, 1, 0};  // by position
        if (const PlayerConfigInfo* config = PlayerConfig::instance().getPlayerConfig(player.player_id()))
            players.insert(players.end(), std::size_t(weights[std::clamp(config->pos, 0, 4)]), config->configId);
    }
    // If nobody can score, the goals stay without scorers.
    for (int goal = 0; goal < figures.goals && !players.empty(); ++goal) {
        figures.scorers.push_back(players[game.random() % players.size()]);
        const std::int32_t helper = players[game.random() % players.size()];
        // If the same player is drawn twice, the goal has no assist. There can thus be fewer
        // assists than goals.
        if (helper != figures.scorers.back()) figures.assists.push_back(helper);
    }
}

int Battles::quickGoals(double own, double other) {
    // Equal powers give a mean of 1.4 goals; 399 against 99 gives 1.4 * sqrt(400 / 100) = 2.8.
    // Adding 1 avoids a division by zero when the other side has no power.
    return std::poisson_distribution<int>(1.4 * std::sqrt((own + 1) / (other + 1)))(game_.random);
}

void Battles::keep(const std::string& id) {
    auto& kept = game_.world<kept::KeptMatches>();
    const kept::Match* match = keptMatch(id);
    // A match that is already kept isn't copied again, so its id stays unique in the list.
    if (!match || std::ranges::count(kept.ids(), match->id()) > 0) return;
    // The position of an id in the list determines the slot of its copy. The number of ids is
    // therefore the next free slot, and the id must be added after the copy.
    game_.world<kept::Match>(matchRingSize + kept.ids_size()) = kept::Match(*match);
    kept.add_ids(match->id());
}

void Battles::forgetKept() {
    auto& kept = game_.world<kept::KeptMatches>();
    // The slots are cleared before the list, because its length tells how many are in use.
    for (int i = 0; i < kept.ids_size(); ++i) game_.world<kept::Match>(matchRingSize + i).Clear();
    kept.Clear();
}

// Returns a pointer into the world's data, so changes through it, such as substitutions, are
// stored. Null if the id isn't a number, was never assigned or is too old.
kept::Match* Battles::keptMatch(const std::string& id) {
    const std::int32_t last = game_.world<kept::MatchCount>().last_id();
    const auto number = rt::parseInt(id);
    if (!number || *number < 1 || *number > last) return nullptr;
    const auto& kept = game_.world<kept::KeptMatches>().ids();
    const auto at = std::ranges::find(kept, *number);
    // The kept copy has priority over the ring, so that later substitutions reach the copy that
    // outlives it.
    if (at != kept.end()) return &game_.world<kept::Match>(matchRingSize + int(at - kept.begin()));
    // With a last id of 1200, the ring holds 701 to 1200, and 700 is rejected. The comparison of
    // ids below also rejects a slot that holds something else.
    if (*number <= last - matchRingSize) return nullptr;
    auto& match = game_.world<kept::Match>(int(*number % matchRingSize));
    return match.id() == *number ? &match : nullptr;
}

std::optional<wire::BattleProcessRspMsg> Battles::find(const std::string& id) {
    const kept::Match* match = keptMatch(id);
    if (!match) return {};
    const RecordPtr record = recordOf(*match);
    wire::BattleProcessRspMsg answer;
    answer.set_err_code(0);
    *answer.mutable_left_user() = match->home();
    *answer.mutable_right_user() = match->away();
    // Only the answer gets the adjusted kit; the stored match keeps the guests' own.
    answer.mutable_right_user()->set_skin_id(guestsKit(match->home().skin_id(), match->away().skin_id()));
    for (const std::int32_t player : scorersOf(*record, match::homeSide, *match)) answer.add_goal_a(player);
    for (const std::int32_t player : scorersOf(*record, match::awaySide, *match)) answer.add_goal_b(player);

    // The match data is a JSON string inside the JSON.
    nlohmann::json course = match::courseOf(*record, address + "/battle/" + id);
    // The score is counted from the record, even if the scorers listed above were drawn.
    course["homeScore"] = record->total(match::homeSide).goals;
    course["awayScore"] = record->total(match::awaySide).goals;
    answer.set_battle_url(nlohmann::json{{"pvp", match->away().user_id() != 0}, {"battleJson", course.dump()}}.dump());
    return answer;
}

std::optional<std::string> Battles::segmentFile(const std::string& id, int number) {
    const kept::Match* match = keptMatch(id);
    if (!match) return {};
    const RecordPtr record = recordOf(*match);
    // The number is tested against 1 first, since a negative one would become huge when converted
    // to size_t.
    if (number < 1 || std::size_t(number) > record->segments.size()) return {};
    const match::Segment& segment = record->segments[std::size_t(number - 1)];
    // The qualification is needed: inside this method, the plain name would mean the method
    // itself.
    const auto file = match::segmentFile(segment, record->terms.teams);
    return simulateDownload({file.begin(), file.end()}, segmentMode);
}

// The goals stay the same after a substitution, but the scorers and assistants are looked up anew,
// so later events are credited to the substitute.
TeamResult Battles::homeFigures(const std::string& id) {
    const kept::Match* match = keptMatch(id);
    return match ? figuresOf(*recordOf(*match), match::homeSide, *match) : TeamResult{};
}

bool Battles::substitute(const kept::Watched& watched, std::int32_t player, const wire::PlayerIdInfo& by) {
    kept::Match* match = keptMatch(watched.battle_id());
    if (!match) return false;
    // Finds the segment that the client is showing. Each one is preceded by about 5 s of other pictures.
    constexpr double breakSeconds = 5;
    const double gone = double(game_.now() - watched.since()) / 1000;
    const RecordPtr record = recordOf(*match);
    int now = 0;
    // With segments of 10 s, the ends are at 15 s and 30 s, so after 20 s `now` is 1. After the
    // last segment, `now` equals their number, and the substitution affects no event.
    for (double end = 0; now < int(record->segments.size()); ++now) {
        end += breakSeconds + double(record->segments[std::size_t(now)].frameCount) / frameRate;
        if (end > gone) break;
    }

    int slot = match::nobody;
    // All slots are examined before anything is changed, because the substitute may stand in a
    // slot after the one sought. Earlier substitutions count: a player who was taken off is no
    // longer found, and may come on again.
    for (int i = 0; i < teamSlots; ++i) {
        const std::int32_t there = playerAt(*match, match::homeSide, now, i);
        if (there == by.player_id()) return false;
        if (there == player) slot = i;
    }
    if (slot == match::nobody) return false;
    // The cached record remains valid, since it doesn't depend on substitutions. The change
    // already applies to the segment being shown.
    kept::Substitution& change = *match->add_substitutions();
    change.set_segment(now);
    change.set_slot(slot);
    *change.mutable_player() = by;
    return true;
}

}  // namespace korvale::server
