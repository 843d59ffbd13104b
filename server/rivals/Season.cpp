#include "server/rivals/Season.h"

#include "data/tables/squad/PlayerConfig.h"
#include "data/user/ServerClock.h"
#include "server/rivals/LeagueLineup.h"
#include "server/rules/Belongings.h"
#include "server/world/Refusal.h"

#include <algorithm>
#include <map>
#include <tuple>

namespace korvale::server {
namespace {

using namespace SuperLeague;

constexpr int clubsInGroup = 4;
constexpr int firstLeg = 12, lastLeg = 20;  // the hours at which ties are played

void keepShown(std::vector<int>& results) {
    if (std::ssize(results) > formShown) results.erase(results.begin(), results.end() - formShown);
}

// Scorers of a match whose course nobody knows: mostly forwards.
void addScorers(Game& game, Account& account, Figures& figures) {
    auto& state = game.part<wire::EnterGameRspMsg>(account);
    std::vector<std::int32_t> players;
    for (const std::string& id : state.lineup().players()) {
        const wire::Player* player = findPlayer(state, id);
        const PlayerConfigInfo* config = player ? PlayerConfig::instance().getPlayerConfig(player->srcid()) : nullptr;
        constexpr int weights[] = {0, 6, 3, 1, 0};  // by position
        if (config)
            players.insert(players.end(), std::size_t(weights[std::clamp(config->pos, 0, 4)]), config->configId);
    }
    for (int goal = 0; goal < figures.goals && !players.empty(); ++goal) {
        figures.scorers.push_back(players[game.random() % players.size()]);
        const std::int32_t helper = players[game.random() % players.size()];
        if (helper != figures.scorers.back()) figures.assists.push_back(helper);
    }
}

}  // namespace

Season::Season(Game& game) : game_(game), state_(game.world<kept::Season>()) {
    if (!state_.has_first_day()) begin();
    // A player's club is told as it is now, others as they were in the morning.
    for (kept::Entrant& club : *state_.mutable_entrants())
        if (club.team().user_id() >= firstOfPlayers) describe(club);
}

void Season::describe(kept::Entrant& club) {
    leagueManager(game_, *game_.accounts.byId(club.team().user_id())).describeIn(*club.mutable_team());
}

// The computer's managers sign up all over.
void Season::begin() {
    state_.Clear();
    game_.world<wire::PVPLeaguePreRankListInfoRspMsg>().clear_teams();  // the qualifiers begin anew, too
    game_.battles.forgetKept();
    state_.set_first_day(game_.today());
    state_.set_day(0);
    for (const auto& [id, account] : game_.accounts.all()) {
        if (!account->computer()) {
            game_.part<wire::PVPLeagueRecordRspMsg>(*account).clear_records();
            continue;
        }
        const int place = (id - 1) % (divisions * leagues * halves);
        enter(*account, place / (leagues * halves), place / halves % leagues, place % halves);
    }
}

void Season::enter(Account& account, std::int32_t division, std::int32_t league, std::int32_t half) {
    kept::Entrant& club = *state_.add_entrants();
    club.mutable_team()->set_user_id(account.id);
    describe(club);
    club.set_division(division);
    club.set_league(league);
    club.set_half(half);
    club.set_group(-1);
}

LeaguePhase Season::phase() const {
    const int day = state_.day();
    return day < firstRound      ? LeaguePhase::SignUp
           : day < drawDay       ? LeaguePhase::Rounds
           : day < firstGroupDay ? LeaguePhase::Draw
           : day < firstTieDay   ? LeaguePhase::Groups
           : day < restDay       ? LeaguePhase::KnockOut
                                 : LeaguePhase::Between;
}

std::int64_t Season::timeOf(int day, int hour) const {
    return beginningOf(state_.first_day() + day) + hour * ServerClock::hour;
}

kept::Entrant* Season::find(std::int32_t id) const {
    const auto club = std::ranges::find_if(*state_.mutable_entrants(),
                                           [id](const kept::Entrant& entry) { return entry.team().user_id() == id; });
    return club == state_.mutable_entrants()->end() ? nullptr : &*club;
}

kept::Entrant* Season::playing(const Account& account) const {
    return state_.day() < firstRound ? nullptr : find(account.id);
}

kept::Entrant& Season::clubOf(const Account& account) const {
    kept::Entrant* club = playing(account);
    if (!club) throw Refusal{find(account.id) ? errors::NotOpenYet : errors::NotSignedUp};
    return *club;
}

std::int32_t Season::competitionOf(const kept::Entrant& club) {
    return club.stage() == 0 ? club.league() : club.stage();
}

std::int32_t Season::groupOf(const kept::Entrant& club, std::int32_t competition) {
    return isNational(competition) ? club.half() : std::max(0, club.group());
}

std::int32_t Season::tableOf(const kept::Entrant& club) const {
    return state_.day() < firstGroupDay ? club.league() : scorersOf(competitionOf(club));
}

void Season::tellPlace(const Account& account, wire::CurrentLeagueInfoRspMsg& place) const {
    constexpr std::int32_t none = -1;
    const kept::Entrant* club = find(account.id);
    place.set_type(std::int32_t(phase()));
    place.set_job(club ? club->division() : none);
    place.set_league_type(club ? competitionOf(*club) : none);
    place.set_team_id(club ? groupOf(*club, competitionOf(*club)) : 0);
}

std::vector<Standing> Season::table(std::int32_t division, std::int32_t competition, std::int32_t group,
                                    int before) const {
    std::map<std::int32_t, Standing> clubs;
    for (const kept::Entrant& club : state_.entrants()) {
        const bool further = isKnockOut(club.stage()) && isCup(club.stage()) == isCup(competition);
        const bool here = isNational(competition) ? club.league() == competition && club.half() == group
                                                  : club.group() == group && (club.stage() == competition || further);
        if (club.division() == division && here) clubs.emplace(club.team().user_id(), Standing{&club});
    }
    std::vector<const kept::Fixture*> played;
    for (const kept::Fixture& match : state_.fixtures())
        if (match.played() && match.division() == division && match.competition() == competition &&
            match.group() == group && match.day() < before)
            played.push_back(&match);
    std::ranges::stable_sort(played, {}, &kept::Fixture::ended);
    for (const kept::Fixture* match : played) {
        const auto count = [&](std::int32_t id, int own, int other) {
            const auto at = clubs.find(id);
            if (at == clubs.end()) return;
            Standing& club = at->second;
            club.scored += own;
            club.against += other;
            ++(own > other ? club.won : own == other ? club.drawn : club.lost);
            club.recent.push_back(resultOf(own, other));
        };
        count(match->home(), match->home_goals(), match->away_goals());
        count(match->away(), match->away_goals(), match->home_goals());
    }
    std::vector<Standing> table;
    for (auto& [id, club] : clubs) table.push_back(std::move(club));
    std::ranges::stable_sort(table, std::greater{}, [](const Standing& club) {
        return std::tuple(club.points(), club.scored - club.against, club.scored);
    });
    for (std::size_t i = 0; i < table.size(); ++i) {
        table[i].rank = int(i) + 1;
        keepShown(table[i].recent);
    }
    return table;
}

OwnMatch Season::seenBy(std::int32_t club, const kept::Fixture& match) const {
    const bool home = match.home() == club;
    return {&match, home, find(home ? match.away() : match.home())};
}

std::vector<OwnMatch> Season::matchesOf(std::int32_t club, std::int32_t firstCompetition,
                                        std::int32_t lastCompetition) const {
    std::vector<OwnMatch> own;
    for (const kept::Fixture& match : state_.fixtures())
        if ((match.home() == club || match.away() == club) && match.competition() >= firstCompetition &&
            match.competition() <= lastCompetition)
            own.push_back(seenBy(club, match));
    std::ranges::stable_sort(own, {}, [](const OwnMatch& own) { return own.match->time(); });
    return own;
}

std::vector<OwnMatch> Season::playedBy(std::int32_t club) const {
    std::vector<OwnMatch> played = matchesOf(club);
    std::erase_if(played, [](const OwnMatch& own) { return !own.match->played(); });
    std::ranges::stable_sort(played, {}, [](const OwnMatch& own) { return own.match->ended(); });
    return played;
}

std::vector<int> Season::formOf(std::int32_t club) const {
    std::vector<int> results;
    for (const OwnMatch& own : playedBy(club)) results.push_back(resultOf(own.goals(), own.against()));
    keepShown(results);
    return results;
}

std::int32_t Season::scorersOf(std::int32_t competition) {
    return !isKnockOut(competition) ? competition : isCup(competition) ? CupGroups : ChampionsGroups;
}

std::vector<const kept::Scorer*> Season::bestOf(std::int32_t division, std::int32_t competition, Count count) const {
    std::vector<const kept::Scorer*> best;
    for (const kept::Scorer& scorer : state_.scorers())
        if (scorer.division() == division && scorer.competition() == competition && (scorer.*count)() > 0)
            best.push_back(&scorer);
    std::ranges::stable_sort(best, std::greater{}, count);
    return best;
}

bool Season::endsTie(const kept::Fixture& match) const {
    return isKnockOut(match.competition()) && match.time() == timeOf(match.day(), lastLeg);
}

std::pair<int, int> Season::tieGoals(const kept::Fixture& match) const {
    std::pair<int, int> goals;
    for (const kept::Fixture& leg : state_.fixtures()) {
        if (leg.division() != match.division() || leg.competition() != match.competition() ||
            leg.group() != match.group())
            continue;
        const bool same = leg.home() == match.home();
        goals.first += same ? leg.home_goals() : leg.away_goals();
        goals.second += same ? leg.away_goals() : leg.home_goals();
    }
    return goals;
}

int Season::leadOf(const kept::Fixture& match) {
    return 100 * (match.home_goals() - match.away_goals()) + match.home_penalties() - match.away_penalties();
}

// Everybody meets everybody once, spread over three days.
void Season::makeRounds(std::int32_t division, std::int32_t competition, std::int32_t group, int firstDay) {
    std::vector<std::int32_t> clubs;
    for (const Standing& club : table(division, competition, group)) clubs.push_back(club.club->team().user_id());
    if (clubs.size() % 2 != 0) clubs.push_back(0);
    const int rounds = int(clubs.size()) - 1;
    for (int round = 0; round < rounds; ++round) {
        for (std::size_t i = 0; i < clubs.size() / 2; ++i) {
            const std::int32_t one = clubs[i], other = clubs[clubs.size() - 1 - i];
            if (one == 0 || other == 0) continue;
            kept::Fixture& match = *state_.add_fixtures();
            match.set_home(round % 2 == 0 ? one : other);
            match.set_away(round % 2 == 0 ? other : one);
            match.set_division(division);
            match.set_competition(competition);
            match.set_group(group);
            match.set_day(firstDay + round * matchDays / rounds);
            match.set_time(timeOf(match.day()));
        }
        std::rotate(clubs.begin() + 1, clubs.end() - 1, clubs.end());
    }
}

// Players can watch their own matches and the ties; of the others only the result is seen. In the record of a match
// that somebody plays himself he comes first, also as the guest: only there a manager can change his team.
void Season::play(kept::Fixture& match, std::int32_t challenger) {
    Account &home = *game_.accounts.byId(match.home()), &away = *game_.accounts.byId(match.away());
    Result result;
    if (isOfPlayer(match)) {
        const bool guest = challenger == away.id;
        result = game_.battles.play(leagueSideOf(game_, guest ? away : home), leagueSideOf(game_, guest ? home : away));
        if (guest) std::swap(result.home, result.away);
        game_.battles.keep(result.battleId);  // he can watch it again all season
    } else {
        if (isKnockOut(match.competition())) {
            result = settle(game_, leagueSideOf(game_, home), leagueSideOf(game_, away));
        } else {
            const double own = find(home.id)->team().fight(), other = find(away.id)->team().fight();
            result.home.goals = game_.battles.quickGoals(own, other);
            result.away.goals = game_.battles.quickGoals(other, own);
        }
        addScorers(game_, home, result.home);
        addScorers(game_, away, result.away);
    }
    if (!result.battleId.empty()) match.set_battle_id(result.battleId);
    match.set_played(true);
    if (challenger != 0) {
        match.set_challenger(challenger);
        tell(challenger == home.id ? away : home, Results);
    }
    match.set_ended(std::min(game_.now(), timeOf(match.day() + 1) - 1));
    match.set_home_goals(result.home.goals);
    match.set_away_goals(result.away.goals);
    count(match, home.id, result.home);
    count(match, away.id, result.away);
}

void Season::count(const kept::Fixture& match, std::int32_t team, const Figures& figures) {
    const std::int32_t competition = scorersOf(match.competition());
    const auto scorer = [&](std::int32_t player) -> kept::Scorer& {
        auto& all = *state_.mutable_scorers();
        const auto at = std::ranges::find_if(all, [&](const kept::Scorer& scorer) {
            return scorer.player() == player && scorer.team() == team && scorer.competition() == competition;
        });
        if (at != all.end()) return *at;
        kept::Scorer& added = *all.Add();
        added.set_player(player);
        added.set_team(team);
        added.set_division(match.division());
        added.set_competition(competition);
        return added;
    };
    for (const std::int32_t player : figures.scorers) scorer(player).set_goals(scorer(player).goals() + 1);
    for (const std::int32_t player : figures.assists) scorer(player).set_assists(scorer(player).assists() + 1);
}

bool Season::isOfPlayer(const kept::Fixture& match) const {
    return !game_.accounts.byId(match.home())->computer() || !game_.accounts.byId(match.away())->computer();
}

void Season::playBefore(int day) {
    std::vector<const kept::Fixture*> unpaid;
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        if (match.day() != day - 1 || (match.played() && !match.has_challenger())) continue;
        if (!match.played()) play(match);
        unpaid.push_back(&match);
    }
    payFor(unpaid);
}

void Season::playDue() {
    std::vector<const kept::Fixture*> played;
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        if (match.played() || !isKnockOut(match.competition()) || match.time() > game_.now()) continue;
        play(match);
        played.push_back(&match);
    }
    decideTies();
    payFor(played);
    if (!played.empty()) tell(Results);
}

// The best of all leagues go on to the champions league, the next to the cup.
void Season::qualify() {
    constexpr std::size_t qualified = clubsInGroup * groups;
    for (std::int32_t division = 0; division < divisions; ++division) {
        std::vector<Standing> clubs;
        for (std::int32_t league = 0; league < leagues; ++league)
            for (std::int32_t half = 0; half < halves; ++half)
                std::ranges::copy(table(division, league, half), std::back_inserter(clubs));
        std::ranges::stable_sort(clubs, {}, [](const Standing& club) { return std::pair(club.rank, -club.points()); });
        for (std::size_t i = 0; i < clubs.size() && i < 2 * qualified; ++i)
            find(clubs[i].club->team().user_id())->set_stage(i < qualified ? ChampionsGroups : CupGroups);
    }
}

std::int32_t Season::draw(kept::Entrant& club) {
    if (club.group() >= 0) return club.group();
    std::array<int, groups> room;
    room.fill(clubsInGroup);
    for (const kept::Entrant& other : state_.entrants())
        if (other.division() == club.division() && other.stage() == club.stage() && other.group() >= 0)
            --room[std::size_t(other.group())];
    std::vector<std::int32_t> open;
    for (std::int32_t group = 0; group < groups; ++group)
        if (room[std::size_t(group)] > 0) open.push_back(group);
    club.set_group(open[game_.random() % open.size()]);
    return club.group();
}

// Whoever hasn't drawn his group himself gets one.
void Season::makeGroups() {
    for (kept::Entrant& club : *state_.mutable_entrants())
        if (club.stage() != 0) draw(club);
    for (std::int32_t division = 0; division < divisions; ++division)
        for (std::int32_t group = 0; group < groups; ++group)
            for (const std::int32_t competition : {ChampionsGroups, CupGroups})
                makeRounds(division, competition, group, firstGroupDay);
}

// The clubs that went through the ties of a round, in their order.
std::vector<std::int32_t> Season::winners(std::int32_t division, std::int32_t competition) const {
    std::map<std::int32_t, std::pair<std::int32_t, std::int32_t>> clubs;
    std::map<std::int32_t, int> ahead;  // how far the first one of them is
    for (const kept::Fixture& match : state_.fixtures()) {
        if (match.division() != division || match.competition() != competition) continue;
        const auto& pair = clubs.try_emplace(match.group(), match.home(), match.away()).first->second;
        ahead[match.group()] += match.home() == pair.first ? leadOf(match) : -leadOf(match);
    }
    std::vector<std::int32_t> through;
    for (const auto& [tie, pair] : clubs) through.push_back(ahead[tie] >= 0 ? pair.first : pair.second);
    return through;
}

std::string Season::championOf(std::int32_t division, std::int32_t firstTies) const {
    const std::vector<std::int32_t> champion = winners(division, firstTies + tieRounds - 1);
    return champion.empty() ? "" : find(champion.front())->team().name();
}

// The first of a group meets the second of its neighbour; they part until the final.
std::vector<std::int32_t> Season::throughGroups(std::int32_t division, std::int32_t competition) const {
    std::vector<std::vector<Standing>> tables;
    for (std::int32_t group = 0; group < groups; ++group) tables.push_back(table(division, competition, group));
    std::vector<std::int32_t> clubs;
    for (const std::size_t group : {0, 2, 4, 6, 1, 3, 5, 7}) {
        clubs.push_back(tables[group].at(0).club->team().user_id());
        clubs.push_back(tables[group ^ 1].at(1).club->team().user_id());
    }
    return clubs;
}

void Season::makeTies(int day) {
    const int round = day - firstTieDay;
    for (std::int32_t division = 0; division < divisions; ++division)
        for (const std::int32_t first : {Champions16, Cup16})
            makeTies(division, first + round,
                     round > 0 ? winners(division, first + round - 1) : throughGroups(division, scorersOf(first)), day);
}

void Season::makeTies(std::int32_t division, std::int32_t competition, const std::vector<std::int32_t>& clubs,
                      int day) {
    const bool final = isFinal(competition);
    for (std::size_t i = 0; i + 1 < clubs.size(); i += 2)
        for (int leg = 0; leg < (final ? 1 : 2); ++leg) {
            kept::Fixture& match = *state_.add_fixtures();
            match.set_home(clubs[i + std::size_t(leg)]);
            match.set_away(clubs[i + 1 - std::size_t(leg)]);
            match.set_division(division);
            match.set_competition(competition);
            match.set_group(std::int32_t(i / 2));
            match.set_day(day);
            match.set_time(timeOf(day, leg == 0 && !final ? firstLeg : lastLeg));
        }
    for (const std::int32_t id : clubs) find(id)->set_stage(competition);
}

// Ties that are even after their last match end with penalties.
void Season::decideTies() {
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        if (!match.played() || !endsTie(match) || match.has_home_penalties()) continue;
        if (const auto [goals, against] = tieGoals(match); goals != against) continue;
        const bool home = game_.random() % 2 == 0;
        match.set_home_penalties(home ? 4 : 3);
        match.set_away_penalties(home ? 3 : 4);
    }
}

void Season::beginDay(int day) {
    playBefore(day);
    for (kept::Entrant& club : *state_.mutable_entrants()) describe(club);
    state_.set_day(day);
    if (day == firstRound)
        for (std::int32_t place = 0; place < divisions * leagues * halves; ++place)
            makeRounds(place / (leagues * halves), place / halves % leagues, place % halves, day);
    if (day == drawDay) {
        qualify();
        payLeagues();
    }
    if (day == firstGroupDay) makeGroups();
    if (day >= firstTieDay && day < restDay) makeTies(day);
    if (day == restDay) {
        payCups();
        keepHonours();
    }
}

void Season::goOn() {
    if (state_.first_day() + state_.day() >= game_.today()) return;
    while (state_.first_day() + state_.day() < game_.today()) {
        if (state_.day() + 1 >= length)
            begin();
        else
            beginDay(state_.day() + 1);
    }
    tell(NextPhase);
}

// Those who look at the season ask for it anew.
void Season::tell(const Account& account, News news) {
    wire::broadCastRspMsg message;
    message.set_type(news);
    message.set_flag("");
    game_.push(account, message);
}

void Season::tell(News news) {
    for (const auto& [id, account] : game_.accounts.all())
        if (!account->computer()) tell(*account, news);
}

}  // namespace korvale::server
