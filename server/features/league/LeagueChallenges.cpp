#include "data/tables/league/LeagueRewardConfig.h"
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rivals/LeagueLineup.h"
#include "server/rivals/Qualifiers.h"
#include "server/rivals/Season.h"

#include <algorithm>

// Matches of the super league that a player plays himself: in the qualifiers, or one of his club's own of the day.
namespace korvale::server {
namespace {

constexpr int qualifiersADay = 5;

void renewQualifiers(Game& game, Account& account) {
    game.part<wire::PVPLeaguePreInfoRspMsg>(account).set_challenge_times(qualifiersADay);
}

// The own club, and those right above it; who is near the top also meets those below.
void tellRivals(Visit& visit, const wire::PVPLeaguePreInfoReqMsg&, wire::PVPLeaguePreInfoRspMsg& answer) {
    constexpr int shown = 8;
    answer = visit.part<wire::PVPLeaguePreInfoRspMsg>();
    const auto& teams = qualifiers(visit.game);
    const int own = int(std::ranges::find(teams, visit.account.id, &wire::TeamRank::user_id) - teams.begin());
    const int first = std::max(0, own - shown + 1);
    for (int i = first; i < std::min(first + shown, teams.size()); ++i) *answer.add_teams() = teams[i];
}

// All clubs, and the asker's own once more.
void tellRanks(Visit& visit, const wire::PVPLeaguePreRankListInfoReqMsg&,
               wire::PVPLeaguePreRankListInfoRspMsg& answer) {
    *answer.mutable_teams() = qualifiers(visit.game);
    for (wire::TeamRank& team : *answer.mutable_teams()) team.set_rank(team.rank() + 1);
    const wire::TeamRank own = *std::ranges::find(answer.teams(), visit.account.id, &wire::TeamRank::user_id);
    *answer.add_teams() = own;
}

void playQualifier(Visit& visit, std::int32_t rival, wire::PVPLeaguePreChallengeRspMsg& answer) {
    Game& game = visit.game;
    auto& own = visit.part<wire::PVPLeaguePreInfoRspMsg>();
    Account* opponent = game.accounts.byId(rival);
    if (!opponent || opponent == &visit.account) throw Refusal{errors::NoSuchUser};
    if (own.challenge_times() <= 0) throw Refusal{errors::NoChallengeLeft};
    own.set_challenge_times(own.challenge_times() - 1);
    const Result result = game.battles.play(leagueSideOf(game, visit.account), leagueSideOf(game, *opponent));
    tire(game, visit.account);
    const auto team = std::ranges::find(qualifiers(game), visit.account.id, &wire::TeamRank::user_id);
    if (result.won()) team->set_score(team->score() + SuperLeague::pointsForVictory);
    answer.set_left_score(result.home.goals);
    answer.set_right_score(result.away.goals);
    answer.set_star_count(result.stars());
    answer.set_battle_id(result.battleId);
}

kept::Fixture* openMatch(const Season& season, std::int32_t club, std::int32_t rival, bool cup) {
    for (kept::Fixture& match : *season.state().mutable_fixtures()) {
        const bool theirs =
            (match.home() == club && match.away() == rival) || (match.home() == rival && match.away() == club);
        if (theirs && !match.played() && match.day() == season.state().day() &&
            !SuperLeague::isKnockOut(match.competition()) && SuperLeague::isNational(match.competition()) != cup)
            return &match;
    }
    return nullptr;
}

void playOwnMatch(Visit& visit, std::int32_t rival, bool cup, wire::PVPLeaguePreChallengeRspMsg& answer) {
    constexpr std::int64_t rest = 3 * ServerClock::minute;
    Season season(visit.game);
    kept::Entrant& club = season.clubOf(visit.account);
    if (club.rested() > visit.game.now()) throw Refusal{errors::NoChallengeLeft};
    kept::Fixture* match = openMatch(season, visit.account.id, rival, cup);
    if (!match) throw Refusal{errors::NoSuchThing};
    match->set_home(visit.account.id);
    match->set_away(rival);
    season.play(*match);
    club.set_rested(visit.game.now() + rest);
    tire(visit.game, visit.account);
    const int goals = match->home_goals(), against = match->away_goals();
    answer.set_left_score(goals);
    answer.set_right_score(against);
    answer.set_star_count(std::clamp(goals - against, 0, 3));
    answer.set_battle_id(match->battle_id());
    const auto* award = LeagueAllRewardConfig::instance().getAllReward(club.division(), match->competition(), 1,
                                                                       resultOf(goals, against));
    if (award) Belongings(visit).gain(award->awards, ObtainSource::SUPER_LEAGUE);
}

void playLeagueMatch(Visit& visit, const wire::PVPLeaguePreChallengeReqMsg& request,
                     wire::PVPLeaguePreChallengeRspMsg& answer) {
    if (request.type() == SuperLeague::Qualifier) return playQualifier(visit, request.t_id(), answer);
    playOwnMatch(visit, request.t_id(), request.type() == SuperLeague::Cup, answer);
}

const Feature leagueChallenges([](Replies& on) {
    on.start([](Game&, Account&, wire::PVPLeaguePreInfoRspMsg& own) { own.set_challenge_times(qualifiersADay); });
    on.newDay(renewQualifiers);
    on.request(tellRivals);
    on.request(tellRanks);
    on.request(playLeagueMatch);
});

}  // namespace
}  // namespace korvale::server
