/*
 * Answers the client's questions about its place and the sign-up lists, takes the sign-up itself,
 * and drives the season by daily timers. The first timer calls advance, the two later ones call
 * playDue, so rounds go on without a request from anyone. Handlers keep nothing between calls:
 * each builds a Season from the game, and listHalves reads back the entrants that signUp adds
 * there.
 */
#include "server/features/Feature.h"
#include "server/rivals/Qualifiers.h"
#include "server/rivals/Season.h"

// Sign-up for the super league, and the daily progress of its season.
namespace korvale::server {
namespace {

void sendPlace(RequestContext& context, const wire::CurrentLeagueInfoReqMsg&, wire::CurrentLeagueInfoRspMsg& answer) {
    Season(context.game).fillPlace(context.account, answer);
}

void listHalves(const Season& season, wire::PVPLeagueSignInfoRspMsg& answer) {
    using namespace SuperLeague;
    // The index packs three numbers, the half changing fastest. If there were 5 leagues of 2
    // halves, i = 13 would give type 1, league 1, half 1, and the loop below finds it again as (1
    // * 5 + 1) * 2 + 1 = 13. Both formulas must change together.
    for (std::int32_t i = 0; i < divisions * leagues * halves; ++i) {
        wire::LeagueInfoMsg& half = *answer.add_leagues();
        half.set_type(i / (leagues * halves));
        half.set_league_type(i / halves % leagues);
        half.set_team_type(i % halves);
    }
    // The halves are still sent between seasons, but without teams.
    if (season.phase() == LeaguePhase::Between) return;
    for (const kept::Entrant& club : season.state().entrants())
        *answer.mutable_leagues((club.division() * leagues + club.league()) * halves + club.half())->add_teams() =
            club.team();
}

// Between seasons, also returns the last winners and the time of the next sign-up.
void sendSignUp(RequestContext& context, const wire::PVPLeagueSignInfoReqMsg&, wire::PVPLeagueSignInfoRspMsg& answer) {
    const Season season(context.game);
    const bool over = season.phase() == LeaguePhase::Between;
    listHalves(season, answer);
    answer.set_start_time(season.timeOf(over ? Season::length : 0));
    // Between seasons, both times are moved on by one season's length.
    answer.set_end_time(season.timeOf(Season::firstRound + (over ? Season::length : 0)));
    answer.set_job_compition_name(over ? season.championOf(0, SuperLeague::Champions16) : "");
    answer.set_job_cup_name(over ? season.championOf(0, SuperLeague::Cup16) : "");
    answer.set_qualifiers_name(over ? qualifiers(context.game).begin()->name() : "");
}

void signUp(RequestContext& context, const wire::PVPLeagueSignReqMsg& request) {
    const auto isOneOf = [](std::int32_t number, std::int32_t count) { return number >= 0 && number < count; };
    const std::int32_t division = request.type(), league = request.league_type(), half = request.team_type();
    Season season(context.game);
    if (season.find(context.account.id)) throw Refusal{errors::SignedUp};
    if (season.phase() != LeaguePhase::SignUp) throw Refusal{errors::SignUpOver};
    // The numbers come from the client, so they're checked before they select a table.
    if (!isOneOf(division, SuperLeague::divisions) || !isOneOf(league, SuperLeague::leagues) ||
        !isOneOf(half, SuperLeague::halves))
        throw Refusal{errors::NoSuchThing};
    if (season.table(division, league, half).size() >= SuperLeague::halfRoom) throw Refusal{errors::GroupFull};
    season.enter(context.account, division, league, half);
}

const Feature leagueSignUp([](HandlerRegistry& on) {
    on.every(Recurrence::daily(0), [](Game& game) { Season(game).advance(); });
    on.every(Recurrence::daily(12), [](Game& game) { Season(game).playDue(); });
    on.every(Recurrence::daily(20), [](Game& game) { Season(game).playDue(); });
    on.request(sendPlace);
    on.request(sendSignUp);
    on.request(signUp);
});

}  // namespace
}  // namespace korvale::server
