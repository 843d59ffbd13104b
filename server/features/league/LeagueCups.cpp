/*
 * Answers requests about the champions league and cup, and lets a club draw its group. Each
 * handler builds a Season from the game and reads fixtures and entrants through it. The club's
 * stage decides what it may see: stage 0 is left out of the draw and refused a group, and only a
 * knock-out stage opens the view of a tie. Group and tie views share one conversion of a match,
 * while the list of all ties is put together leg by leg from the fixtures.
 */
#include "server/features/Feature.h"
#include "server/rivals/Season.h"

#include <algorithm>
#include <array>
#include <map>

// Champions league and cup: the draw, the account's group, and the knock-out ties.
namespace korvale::server {
namespace {

using namespace SuperLeague;

void sendDraw(RequestContext& context, const wire::PVPLeagueDrawResultReqMsg&,
              wire::PVPLeagueDrawResultRspMsg& answer) {
    const Season season(context.game);
    // The draw lasts until the time of the first group day. Both pairs of times in the answer
    // carry this one span.
    const std::int64_t start = season.timeOf(Season::drawDay), end = season.timeOf(Season::firstGroupDay);
    answer.set_job_draw_start_time(start);
    answer.set_job_draw_end_time(end);
    answer.set_half_job_draw_start_time(start);
    answer.set_half_job_draw_end_time(end);
    for (const kept::Entrant& club : season.state().entrants()) {
        if (club.stage() == 0) continue;
        wire::TeamDraw& team = *answer.add_teams();
        team.set_id(club.team().user_id());
        team.set_icon(club.team().icon());
        team.set_name(club.team().name());
        team.set_group(club.group());
        team.set_jobs(club.division());
        team.set_league_type(club.stage());
    }
}

void drawGroup(RequestContext& context, const wire::PVPLeagueDrawReqMsg&, wire::PVPLeagueDrawRspMsg& answer) {
    Season season(context.game);
    kept::Entrant& club = season.clubOf(context.account);
    // Checked before anything is drawn. The season and the club are not const here, because draw
    // is given the entrant itself.
    if (season.phase() != LeaguePhase::Draw || club.stage() == 0) throw Refusal{errors::NotOpenYet};
    answer.set_id(context.account.id);
    answer.set_group(season.draw(club));
}

// Left is the asking club wherever the match is played, since the view has the goals already
// turned to its side. The club must be the one for which the view was made, or names and goals
// would not belong together.
wire::TeamCup cupMatch(const kept::Entrant& club, const MatchView& own) {
    wire::TeamCup match;
    match.set_left_icon(club.team().icon());
    match.set_left_fight(club.team().fight());
    match.set_left_name(club.team().name());
    match.set_right_icon(own.other->team().icon());
    match.set_right_fight(own.other->team().fight());
    match.set_right_name(own.other->team().name());
    match.set_right_id(own.other->team().user_id());
    match.set_is_home(own.home);
    match.set_left_goal(own.goals());
    match.set_right_goal(own.against());
    match.set_time(own.match->time());
    return match;
}

void sendGroup(RequestContext& context, const wire::PVPLeagueCupTeamReqMsg&, wire::PVPLeagueCupTeamRspMsg& answer) {
    const Season season(context.game);
    const kept::Entrant& club = season.clubOf(context.account);
    if (club.stage() == 0) throw Refusal{errors::NotOpenYet};
    // The rows point to the entrants, so the club is looked up by address. It has to be the
    // reference from clubOf, as a copy would not be found.
    const auto table = season.table(club.division(), season.tableOf(club), club.group());
    // If the club has no row, the place and the counts stay unset and the matches are still sent.
    if (const auto place = std::ranges::find(table, &club, &Standing::club); place != table.end()) {
        answer.set_rank(place->rank);
        answer.set_win(place->won);
        answer.set_draw(place->drawn);
        answer.set_loss(place->lost);
    }
    int left = 0;
    // The last two arguments are the first and last competition wanted, so this covers the groups
    // of either contest.
    for (const MatchView& own : season.matchesOf(context.account.id, ChampionsGroups, CupGroups)) {
        *answer.add_home() = cupMatch(club, own);
        // Adds 1 for a match of the current day that is still to be played, otherwise 0.
        left += !own.match->played() && own.match->day() == season.state().day();
    }
    answer.set_chance(left);
    answer.set_self_date(club.rested());
    for (const int result : season.formOf(context.account.id)) answer.add_recent(result);
}

void sendTie(RequestContext& context, const wire::PVPLeagueCupReqMsg&, wire::PVPLeagueCupRspMsg& answer) {
    constexpr std::int32_t last16 = 2;  // the client's number for this round
    const Season season(context.game);
    const kept::Entrant& club = season.clubOf(context.account);
    if (!isKnockOut(club.stage())) throw Refusal{errors::NotOpenYet};
    const auto legs = season.matchesOf(context.account.id, club.stage(), club.stage());
    for (const MatchView& own : legs) *answer.add_home() = cupMatch(club, own);
    // A round number of 0 is sent as 2, and 1 as 3.
    answer.set_round(last16 + tiesRound(club.stage()));
    for (const int result : season.formOf(context.account.id)) answer.add_recent_self(result);
    // Without a match there is no opponent whose form could be sent, and front() needs at least
    // one leg. With two legs the first is enough, as both have the same opponent.
    if (legs.empty()) return;
    for (const int result : season.formOf(legs.front().other->team().user_id())) answer.add_recent_target(result);
}

// Fixes which club is self for the whole record: the home club of the first leg found. addLeg
// compares the later leg with it.
void beginTie(wire::LeagueCupRecord& tie, const Season& season, const kept::Fixture& match) {
    const wire::TeamBase &home = season.find(match.home())->team(), &away = season.find(match.away())->team();
    tie.set_self_id(home.user_id());
    tie.set_target_id(away.user_id());
    tie.set_self_icon(home.icon());
    tie.set_target_icon(away.icon());
    tie.set_self_name(home.name());
    tie.set_target_name(away.name());
    // Within a division and round the group number identifies the tie, so it serves as the match
    // id too.
    tie.set_match_id(match.group());
    tie.set_jobs(match.division());
    tie.set_league_type(match.competition());
    tie.set_team_id(match.group());
}

// The second leg is played at the other club, so its goals change sides. A 2:1 followed by a 0:3
// there gives self 2 + 3 = 5 and the target 1 + 0 = 1.
void addLeg(wire::LeagueCupRecord& tie, const kept::Fixture& match) {
    const bool same = tie.self_id() == match.home();
    tie.set_self_goal(tie.self_goal() + (same ? match.home_goals() : match.away_goals()));
    tie.set_right_goal(tie.right_goal() + (same ? match.away_goals() : match.home_goals()));
    // Unlike the goals, penalties and battle id are overwritten, so those of the last leg added
    // remain. The legs must therefore come in the order of play.
    tie.set_self_penalty(same ? match.home_penalties() : match.away_penalties());
    tie.set_target_penalty(same ? match.away_penalties() : match.home_penalties());
    tie.set_battle_id(match.battle_id());
    // The lead stays 0 outside a final and until the final has been played, which leaves both
    // ranks at 0.
    const int lead = isFinal(match.competition()) && match.played() ? Season::leadOf(match) : 0;
    tie.set_self_rank(lead == 0 ? 0 : lead > 0 ? 1 : 2);
    tie.set_target_rank(lead == 0 ? 0 : lead > 0 ? 2 : 1);
}

// One record for each tie, with the goals of both legs.
void listTies(RequestContext& context, const wire::PVPLeagueCupRecordReqMsg&, wire::PVPLeagueCupRecordRspMsg& answer) {
    const Season season(context.game);
    // Both legs of a tie share division, competition and group. The map serves only for finding
    // the record again; the answer keeps the order in which the ties turn up in the fixtures.
    std::map<std::array<std::int32_t, 3>, wire::LeagueCupRecord*> ties;
    for (const kept::Fixture& match : season.state().fixtures()) {
        if (!isKnockOut(match.competition())) continue;
        // A reference to the map's slot, null when the tie is met for the first time. The new
        // record is stored through it, and the next leg finds it there. Adding further records
        // does not move earlier ones, since a repeated message field holds pointers to its
        // elements.
        wire::LeagueCupRecord*& tie = ties[{match.division(), match.competition(), match.group()}];
        if (!tie) beginTie(*(tie = answer.add_records()), season, match);
        addLeg(*tie, match);
    }
}

const Feature leagueCups([](HandlerRegistry& on) {
    on.request(sendDraw);
    on.request(drawGroup);
    on.request(sendGroup);
    on.request(sendTie);
    on.request(listTies);
});

}  // namespace
}  // namespace korvale::server
