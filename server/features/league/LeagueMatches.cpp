/*
 * Answers three requests about an account's season matches, reading them from a Season built for
 * each request. The season hands out matches as views from the account's side, so goals and
 * opponent are already the right way round when they are copied to the answer. The next match and
 * the league need the account's club, while the list of played matches can do without one and then
 * holds only the stored qualifiers.
 */
#include "server/features/Feature.h"
#include "server/rivals/Season.h"

#include <algorithm>

// The account's season matches: the next one, those of the league, and all played ones.
namespace korvale::server {
namespace {

void sendNextMatch(RequestContext& context, const wire::PVPLeagueCurrentMatchReqMsg&,
                   wire::PVPLeagueCurrentMatchRspMsg& answer) {
    const Season season(context.game);
    const kept::Entrant& club = season.clubOf(context.account);
    const std::vector<MatchView> matches = season.matchesOf(context.account.id);
    // Also keeps back() below valid: if there are matches and none is unplayed, at least one has
    // been played.
    if (matches.empty()) throw Refusal{errors::Fault};
    // Relies on matchesOf giving the matches in the order of play, so that the first unplayed one
    // is the next.
    const auto next = std::ranges::find_if(matches, [](const MatchView& own) { return !own.match->played(); });
    // When all matches are over, the last one played is sent again with its score.
    const MatchView own = next == matches.end() ? season.playedBy(context.account.id).back() : *next;
    const wire::TeamBase& other = own.other->team();
    answer.set_self_score(own.goals());
    answer.set_target_score(own.against());
    answer.set_self_fight(club.team().fight());
    answer.set_target_fight(other.fight());
    answer.set_self_name(club.team().name());
    answer.set_target_name(other.name());
    answer.set_self_icon(club.team().icon());
    answer.set_target_icon(other.icon());
    for (const int result : season.formOf(context.account.id)) answer.add_s_recent(result);
    for (const int result : season.formOf(other.user_id())) answer.add_t_recent(result);
    answer.set_type(own.home);
    answer.set_match_id(own.match->battle_id());
    answer.set_jobs(club.division());
    // These three describe the club's present competition and are not taken from the match above.
    answer.set_league_type(Season::competitionOf(club));
    answer.set_team_id(Season::groupOf(club, Season::competitionOf(club)));
}

wire::FiveInfo leagueMatch(const Season& season, const kept::Entrant& club, const MatchView& own) {
    // The values go to the client as they are: -1, 0 and 1. sendLeague counts the zeros, so Open
    // must stay 0.
    enum State { Played = -1, Open, ToCome };
    wire::FiveInfo match;
    match.set_self_icon(club.team().icon());
    match.set_self_fight(club.team().fight());
    match.set_self_name(club.team().name());
    match.set_target_icon(own.other->team().icon());
    match.set_target_fight(own.other->team().fight());
    match.set_target_name(own.other->team().name());
    match.set_target_id(own.other->team().user_id());
    // Days become rounds counted from 1: a match on firstRound gets 1, one three days later gets
    // 4.
    match.set_day(own.match->day() - Season::firstRound + 1);
    // Played is tested first, so a match of the current day stops being Open once it has a result.
    match.set_statu(own.match->played() ? Played : own.match->day() == season.state().day() ? Open : ToCome);
    match.set_self_goal(own.goals());
    match.set_target_goal(own.against());
    match.set_cooldown(own.match->time());
    return match;
}

void sendLeague(RequestContext& context, const wire::PVPLeagueFiveInfoReqMsg&, wire::PVPLeagueFiveInfoRspMsg& answer) {
    const Season season(context.game);
    const kept::Entrant& club = season.clubOf(context.account);
    const auto table = season.table(club.division(), club.league(), club.half());
    // Refers to a row inside the table, so the table must be kept in a variable for as long as the
    // row is used.
    const Standing& place = *std::ranges::find(table, &club, &Standing::club);
    answer.set_rank(place.rank);
    answer.set_win(place.won);
    answer.set_draw(place.drawn);
    answer.set_loss(place.lost);
    answer.set_jobs(club.division());
    answer.set_league_type(club.league());
    answer.set_team_id(club.half());
    answer.set_self_date(club.rested());
    // Stays at 1 before the first round and at the last match day once the league is over.
    answer.set_cur_day(std::clamp(season.state().day() - Season::firstRound + 1, 1, SuperLeague::matchDays));
    for (const int result : season.formOf(context.account.id)) answer.add_recent(result);
    // The national leagues have the numbers from 0 to leagues - 1.
    for (const MatchView& own : season.matchesOf(context.account.id, 0, SuperLeague::leagues - 1))
        *answer.add_teams() = leagueMatch(season, club, own);
    // Counts the Open matches, which are those that can be played on the current day. It reads the
    // answer, so it must come after the loop that fills it.
    answer.set_chance(std::int32_t(std::ranges::count(answer.teams(), 0, &wire::FiveInfo::statu)));
}

void listPlayed(RequestContext& context, const wire::PVPLeagueRecordReqMsg&, wire::PVPLeagueRecordRspMsg& answer) {
    const Season season(context.game);
    // The assignment replaces the whole answer, so it must come before the season's matches are
    // added. They go to the copy, and the stored list does not grow.
    answer = context.part<wire::PVPLeagueRecordRspMsg>();  // of the qualifiers
    const kept::Entrant* club = season.find(context.account.id);
    if (!club) return;
    // The season's matches follow the qualifiers and do not count towards the limit of stored
    // qualifiers.
    for (const MatchView& own : season.playedBy(context.account.id)) {
        wire::LeagueRecord& record = *answer.add_records();
        record.set_self_id(context.account.id);
        record.set_target_id(own.other->team().user_id());
        record.set_self_icon(club->team().icon());
        record.set_target_icon(own.other->team().icon());
        record.set_self_name(club->team().name());
        record.set_target_name(own.other->team().name());
        record.set_self_goal(own.goals());
        record.set_right_goal(own.against());
        record.set_is_home(own.home);
        record.set_battle_id(own.match->battle_id());
    }
}

const Feature leagueMatches([](HandlerRegistry& on) {
    on.request(sendNextMatch);
    on.request(sendLeague);
    on.request(listPlayed);
});

}  // namespace
}  // namespace korvale::server
