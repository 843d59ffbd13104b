/*
 * Plays matches and answers later questions about them. play() stores only the terms of a match in
 * the world account: both sides, and formation, strength and attitude for each half. The full
 * record isn't stored but computed from these terms with the match's id as seed, so recordOf() can
 * produce it again whenever find() or segmentFile() needs it. A small cache spares repeated
 * computing. Whatever influences a match must therefore be in the stored terms.
 */
#include "server/Battles.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "data/tables/FormationConfig.h"
#include "data/tables/FormationLayout.h"
#include "kept/matches.pb.h"
#include "kept/world.pb.h"
#include "runtime/base/Numbers.h"
#include "server/Game.h"
#include "server/match/Files.h"
#include "server/match/Record.h"

namespace korvale::server {
namespace {

// Also the number of storage places: a match lies at its id modulo 200, so match 201 overwrites
// match 1.
constexpr std::int32_t kKept = 200;
constexpr std::size_t kRecent = 16;  // a record takes a quarter of a megabyte

// What the other side's formation leaves of the fighting power.
double strengthAgainst(const Side& own, const Side& other) {
    // The lookup goes by the other side's formation and level. If its targets include the own
    // formation, a percent of 5 turns a strength of 2000 into 1900; otherwise the strength stays
    // whole.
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
    // The order must stay that of the slots, because scorersOf() uses a slot as an index into this
    // list.
    for (const wire::PlayerIdInfo& player : side.players) *user.add_player_info() = player;
}

match::Terms termsOf(const kept::Match& match) {
    match::Terms terms{.seed = std::uint32_t(match.id()), .halves = {}};
    for (int i = 0; i < match.teams_size(); ++i) {
        const kept::MatchTeam& team = match.teams(i);
        // The teams lie as play() adds them: home and away of the first half, then of the second.
        // Team 2 thus goes to halves[1][0], the home side after the break.
        terms.halves[std::size_t(i / 2)][std::size_t(i % 2)] = {team.formation(), team.strength(),
                                                                match::Attitude(team.attitude())};
    }
    return terms;
}

std::vector<std::int32_t> scorersOf(const match::Record& record, int side, const wire::BattleUserInfoMsg& user) {
    std::vector<std::int32_t> ids;
    // Slots count through both teams, so the remainder gives the place within the own team. A goal
    // from a slot without a listed player is left out, so the list can be shorter than the number
    // of goals.
    for (const int slot : record.scorers(side))
        if (const int own = slot % match::kTeam; own < user.player_info_size())
            ids.push_back(user.player_info(own).player_id());
    return ids;
}

Figures figuresOf(const match::Record& record, int side, const wire::BattleUserInfoMsg& user) {
    const match::Counts counts = record.total(side);
    return {.goals = counts.goals,
            .firstHalfGoals = record.goals(side, 0),
            .scorers = scorersOf(record, side, user),
            .possession = record.possession(side),
            .shots = counts.shots,
            .onTarget = counts.onTarget,
            .passes = counts.passes,
            .interceptions = counts.won};
}

bool forwardOpened(const match::Record& record, std::int32_t formation) {
    const int slot = record.firstScorer();
    const auto* lines = FormationLayout::getPositions(formation);
    // A slot of the home side serves directly as an index into its formation. An unknown formation
    // or a negative slot gives false before anything is indexed.
    return lines && slot >= 0 && match::sideOf(slot) == match::kHome &&
           (*lines)[std::size_t(slot)] == FormationLayout::CF;
}

}  // namespace

Battles::Recorded Battles::recordOf(const kept::Match& match) {
    const match::Terms terms = termsOf(match);
    // A new entry is empty at first. If playing throws, it stays empty and the next call fills it.
    Recorded& record = recent_[match.id()];
    // A match that was undone leaves its id to another one.
    if (!record || record->terms != terms) record = std::make_shared<const match::Record>(match::play(terms));
    // This copy shares ownership, so the record outlives its removal from the cache.
    const Recorded found = record;
    while (recent_.size() > kRecent)
        recent_.erase(recent_.begin()->first == match.id() ? std::next(recent_.begin()) : recent_.begin());
    return found;
}

Result Battles::play(const Side& home, const Side& away) {
    auto& count = game_.world<kept::MatchCount>();
    const std::int32_t id = count.last_id() + 1;
    count.set_last_id(id);

    auto& match = game_.world<kept::Match>(id % kKept);
    // The place may still hold a match from 200 ids ago, whose teams would otherwise remain in the
    // list.
    match.Clear();
    match.set_id(id);
    describe(home, *match.mutable_home());
    describe(away, *match.mutable_away());
    for (int half = 0; half < 2; ++half)
        for (const auto& [own, other] : {std::pair(&home, &away), std::pair(&away, &home)}) {
            kept::MatchTeam& team = *match.add_teams();
            team.set_formation(own->formation);
            // The strength is stored with the formation's effect already taken off, so a later
            // replay doesn't apply it again.
            team.set_strength(strengthAgainst(*own, *other));
            team.set_attitude(int(own->attitude));
        }

    // Reads the stored match instead of the two sides, so the result agrees with what find()
    // reports later.
    const Recorded record = recordOf(match);
    return {std::to_string(id), figuresOf(*record, match::kHome, match.home()),
            figuresOf(*record, match::kAway, match.away()), forwardOpened(*record, home.formation)};
}

const kept::Match* Battles::keptMatch(const std::string& id) {
    const std::int32_t last = game_.world<kept::MatchCount>().last_id();
    const auto number = rt::wholeInt(id);
    // With 450 as the last id, 251 to 450 pass. Match 250 is refused, since 450 has taken its
    // place.
    if (!number || *number < 1 || *number > last || *number <= last - kKept) return nullptr;
    const auto& match = game_.world<kept::Match>(int(*number % kKept));
    // The place can hold another match or none although the number is in range, so the id is
    // compared as well.
    return match.id() == *number ? &match : nullptr;
}

std::optional<wire::BattleProcessRspMsg> Battles::find(const std::string& id) {
    const kept::Match* match = keptMatch(id);
    if (!match) return {};
    const Recorded record = recordOf(*match);
    wire::BattleProcessRspMsg answer;
    answer.set_err_code(0);
    *answer.mutable_left_user() = match->home();
    *answer.mutable_right_user() = match->away();
    for (const std::int32_t player : scorersOf(*record, match::kHome, match->home())) answer.add_goal_a(player);
    for (const std::int32_t player : scorersOf(*record, match::kAway, match->away())) answer.add_goal_b(player);

    // The course is a text of its own inside the text.
    nlohmann::json course{{"homeScore", record->total(match::kHome).goals},
                          {"awayScore", record->total(match::kAway).goals},
                          {"homeTacticsId", match->home().formation().id()},
                          {"awayTacticsId", match->away().formation().id()},
                          {"baseUrl", address + "/battle/" + id},
                          {"firstHalf", nlohmann::json::array()},
                          {"secondHalf", nlohmann::json::array()},
                          {"firstHalfFrame", record->frameCount(0)},
                          {"secondHalfFrame", record->frameCount(1)}};
    // Numbers run on across both halves and start at 1; segmentFile() takes the same number and
    // subtracts 1 for the index.
    int number = 0;
    for (const match::Segment& segment : record->segments) {
        const int half = segment.stretch.half;
        const std::string statistics = match::statisticsText(segment, record->terms.halves[std::size_t(half)]);
        course[half == 0 ? "firstHalf" : "secondHalf"].push_back(fmt::format("{}.bin@@@{}", ++number, statistics));
    }
    // battleJson is a string that holds JSON, so the client has to parse twice. An away side with
    // user id 0 is a club of the computer, which makes pvp false.
    answer.set_battle_url(nlohmann::json{{"pvp", match->away().user_id() != 0}, {"battleJson", course.dump()}}.dump());
    return answer;
}

std::optional<std::string> Battles::segmentFile(const std::string& id, int number) {
    const kept::Match* match = keptMatch(id);
    if (!match) return {};
    const Recorded record = recordOf(*match);
    // The lower bound is checked first, because a negative number would become huge as
    // std::size_t.
    if (number < 1 || std::size_t(number) > record->segments.size()) return {};
    const match::Segment& segment = record->segments[std::size_t(number - 1)];
    const auto file = match::segmentFile(segment, record->terms.halves[std::size_t(segment.stretch.half)]);
    return std::string(file.begin(), file.end());
}

}  // namespace korvale::server
