/*
 * Drives the super league as a calendar of numbered days, on state that the world keeps; a
 * `Season` object only refers to it. `advance()` catches up day by day: each step first plays and
 * pays what is left of the previous day, because the tables read afterwards for qualification,
 * groups and ties depend on those results. `playDue()` handles knock-out matches alone, as soon as
 * their time has come. Both get their results through `play()`, which also serves matches that a
 * player starts, and which feeds the tally of goals and assists through `count()`.
 */
#include "server/rivals/Season.h"

#include "data/user/ServerClock.h"
#include "server/rivals/LeagueLineup.h"
#include "server/world/Refusal.h"

#include "account.pb.h"

#include <algorithm>

// Progress of a season: entering, daily steps and playing matches.
namespace korvale::server {
namespace {

using namespace SuperLeague;

}  // namespace

Season::Season(Game& game) : game_(game), state_(game.world<kept::Season>()) {
    if (!state_.has_first_day()) begin();
    // Players' clubs are updated at each access, those of bots once a day.
    for (kept::Entrant& club : *state_.mutable_entrants())
        if (club.team().user_id() >= firstHumanId) describe(club);
}

void Season::describe(kept::Entrant& club) {
    leagueManager(game_, *game_.accounts.byId(club.team().user_id())).copyTo(*club.mutable_team());
}

// Starts a season. Bots are spread evenly over all leagues.
void Season::begin() {
    // Drops entrants, fixtures and scorers, so pointers into them end here. Only bots are entered
    // again below; players have to sign up anew.
    state_.Clear();
    game_.world<wire::PVPLeaguePreRankListInfoRspMsg>().clear_teams();  // also resets the qualifiers
    game_.battles.forgetKept();
    state_.set_first_day(game_.today());
    state_.set_day(0);
    for (const auto& [id, account] : game_.accounts.all()) {
        if (!account->isBot()) {
            game_.part<wire::PVPLeagueRecordRspMsg>(*account).clear_records();
            continue;
        }
        // With 3 divisions of 4 leagues and 2 halves, for example, id 12 gets place 11: division
        // 11 / 8 = 1, league 11 / 2 % 4 = 1, half 11 % 2 = 1.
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
    // Not drawn yet; `draw()` and `groupOf()` rely on the negative value.
    club.set_group(-1);
}

LeaguePhase Season::phase() const {
    const int day = state_.day();
    // Each test relies on the ones before it: days 0 and 1 are the sign-up, 2 to 4 the rounds, 5
    // the draw, 6 to 8 the groups, 9 to 12 the ties.
    return day < firstRound      ? LeaguePhase::SignUp
           : day < drawDay       ? LeaguePhase::Rounds
           : day < firstGroupDay ? LeaguePhase::Draw
           : day < firstTieDay   ? LeaguePhase::Groups
           : day < restDay       ? LeaguePhase::KnockOut
                                 : LeaguePhase::Between;
}

std::int64_t Season::timeOf(int day, int hour) const {
    return startOfDay(state_.first_day() + day) + hour * ServerClock::hour;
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
    // The halves of a national league act as its groups. A cup club without a draw is shown in
    // group 0.
    return isNational(competition) ? club.half() : std::max(0, club.group());
}

std::int32_t Season::tableOf(const kept::Entrant& club) const {
    // On the day of the draw the stage is already set, but the cup groups have no matches yet.
    return state_.day() < firstGroupDay ? club.league() : scorersOf(competitionOf(club));
}

void Season::fillPlace(const Account& account, wire::CurrentLeagueInfoRspMsg& place) const {
    constexpr std::int32_t none = -1;
    const kept::Entrant* club = find(account.id);
    place.set_type(std::int32_t(phase()));
    place.set_job(club ? club->division() : none);
    place.set_league_type(club ? competitionOf(*club) : none);
    place.set_team_id(club ? groupOf(*club, competitionOf(*club)) : 0);
}

// Only players' matches and knockout ties can be replayed, until the season ends. A match that a player starts himself
// is simulated at once. He is recorded as the home side even when away, since only that side can substitute.
void Season::play(kept::Fixture& match, std::int32_t challenger) {
    Account &home = *game_.accounts.byId(match.home()), &away = *game_.accounts.byId(match.away());
    Result result;
    if (challenger != 0) {
        const bool guest = challenger == away.id;
        // Line-ups are built afresh here, not taken from `sides_`. If a guest wins 2:1 on the home
        // side, the swap turns that into 1:2 for the fixture.
        result = game_.battles.play(leagueSideOf(game_, guest ? away : home), leagueSideOf(game_, guest ? home : away));
        if (guest) std::swap(result.home, result.away);
    } else if (isOfPlayer(match) || isKnockOut(match.competition())) {
        result = simulateScore(game_, sideFor(home), sideFor(away));
    } else {
        // The second call may insert into `sides_`; the first reference survives that because a
        // `std::map` doesn't move its elements.
        const Side &own = sideFor(home), &other = sideFor(away);
        result.home.goals = game_.battles.quickGoals(own.strength, other.strength);
        result.away.goals = game_.battles.quickGoals(other.strength, own.strength);
        addScorers(game_, own, result.home);
        addScorers(game_, other, result.away);
    }
    if (!result.battleId.empty()) {
        match.set_battle_id(result.battleId);
        game_.battles.keep(result.battleId);
    }
    match.set_played(true);
    // The field stays unset otherwise: `playBefore()` uses its presence to find played matches
    // whose opponent is still unpaid.
    if (challenger != 0) {
        match.set_challenger(challenger);
        notify(challenger == home.id ? away : home, Results);
    }
    // Matches that are caught up later end within their own day: one of day 3 played on day 5 gets
    // the last moment before day 4.
    match.set_ended(std::min(game_.now(), timeOf(match.day() + 1) - 1));
    match.set_home_goals(result.home.goals);
    match.set_away_goals(result.away.goals);
    count(match, home.id, result.home);
    count(match, away.id, result.away);
}

void Season::recount(const std::string& battleId, std::int32_t team, const TeamResult& before, const TeamResult& now) {
    const auto match = std::ranges::find(state_.fixtures(), battleId, &kept::Fixture::battle_id);
    if (match == state_.fixtures().end() || match->challenger() != team) return;
    count(*match, team, before, -1);
    count(*match, team, now);
}

void Season::count(const kept::Fixture& match, std::int32_t team, const TeamResult& figures, int each) {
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
    // A player who is listed twice gets two goals. With `each` at -1 a tally can return to 0, but
    // its entry remains.
    for (const std::int32_t player : figures.scorers) scorer(player).set_goals(scorer(player).goals() + each);
    for (const std::int32_t player : figures.assists) scorer(player).set_assists(scorer(player).assists() + each);
}

bool Season::isOfPlayer(const kept::Fixture& match) const {
    return !game_.accounts.byId(match.home())->isBot() || !game_.accounts.byId(match.away())->isBot();
}

// Builds a side at the first request and reuses it until `playBefore()` clears the cache, so that
// a club with several matches keeps one line-up.
const Side& Season::sideFor(Account& account) {
    const auto [at, isNew] = sides_.try_emplace(account.id);
    if (isNew) at->second = leagueSideOf(game_, account);
    return at->second;
}

void Season::playBefore(int day) {
    sides_.clear();
    std::vector<const kept::Fixture*> unpaid;
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        // Leaves out matches that were played without a challenger, since `playDue()` has paid for
        // them. A challenger's match is already played but still pays the opponent.
        if (match.day() != day - 1 || (match.played() && !match.has_challenger())) continue;
        if (!match.played()) play(match);
        unpaid.push_back(&match);
    }
    payFor(unpaid);
}

void Season::playDue() {
    std::vector<const kept::Fixture*> played;
    for (kept::Fixture& match : *state_.mutable_fixtures()) {
        // League and group matches aren't played here; they stay open until `playBefore()` plays
        // them at the start of the next day.
        if (match.played() || !isKnockOut(match.competition()) || match.time() > game_.now()) continue;
        play(match);
        played.push_back(&match);
    }
    decideTies();
    payFor(played);
    if (!played.empty()) notify(Results);
}

void Season::beginDay(int day) {
    playBefore(day);
    for (kept::Entrant& club : *state_.mutable_entrants()) describe(club);
    state_.set_day(day);
    if (day == firstRound)
        for (std::int32_t place = 0; place < divisions * leagues * halves; ++place)
            scheduleRoundRobin(place / (leagues * halves), place / halves % leagues, place % halves, day);
    if (day == drawDay) {
        qualify();
        payLeagues();
    }
    if (day == firstGroupDay) makeGroups();
    if (day >= firstTieDay && day < restDay) scheduleKnockouts(day);
    // The results are still there; `begin()` clears them at the next step.
    if (day == restDay) {
        payCups();
        keepHonours();
    }
}

void Season::advance() {
    if (state_.first_day() + state_.day() >= game_.today()) return;
    while (state_.first_day() + state_.day() < game_.today()) {
        // `begin()` takes today as the first day, which ends the loop even after a long pause:
        // with first day 100, day 11 and today 120, days 12 and 13 are processed and a new season
        // starts on 120.
        if (state_.day() + 1 >= length)
            begin();
        else
            beginDay(state_.day() + 1);
    }
    notify(NextPhase);
}

// Clients that show the season reload it.
void Season::notify(const Account& account, News news) {
    wire::broadCastRspMsg message;
    message.set_type(news);
    message.set_flag("");
    game_.push(account, message);
}

void Season::notify(News news) {
    for (const auto& [id, account] : game_.accounts.all())
        if (!account->isBot()) notify(*account, news);
}

}  // namespace korvale::server
