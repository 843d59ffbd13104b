/*
 * Answers two requests with standings and player rankings, both for a competition that the asking
 * club plays in. Each handler asks Season for the account's entrant, picks a competition number
 * for it, and copies what Season returns into the answer. A manager without an entrant gets an
 * empty answer, not a refusal. Nothing here changes the season.
 */
#include "server/features/Feature.h"
#include "server/rivals/Season.h"

// The tables of the account's competition, and its top scorers and assistants.
namespace korvale::server {
namespace {

void sendTable(const Season& season, const kept::Entrant& club, std::int32_t competition,
               wire::PVPLeagueScoreRankRspMsg& answer) {
    // A league is split into halves and a cup into groups, so the number of tables depends on the
    // competition. Rows of all groups go into one flat list, and team_id tells them apart.
    const std::int32_t groups = SuperLeague::isNational(competition) ? SuperLeague::halves : SuperLeague::groups;
    for (std::int32_t group = 0; group < groups; ++group)
        for (const Standing& place : season.table(club.division(), competition, group)) {
            wire::TeamScore& row = *answer.add_teams();
            row.set_rank(place.rank);
            row.set_name(place.club->team().name());
            row.set_gp(place.played());
            row.set_win(place.won);
            row.set_draw(place.drawn);
            row.set_loss(place.lost);
            row.set_gs(place.scored);
            row.set_ga(place.against);
            row.set_point(place.points());
            for (const int result : place.recent) row.add_recent(result);
            row.set_jobs(club.division());
            row.set_league_type(competition);
            row.set_team_id(group);
        }
}

// For clubs in a cup, the final tables of their league follow the cup groups.
void sendTables(RequestContext& context, const wire::PVPLeagueScoreRankReqMsg&,
                wire::PVPLeagueScoreRankRspMsg& answer) {
    const Season season(context.game);
    const kept::Entrant* club = season.playing(context.account);
    if (!club) return;
    const std::int32_t competition = season.tableOf(*club);
    sendTable(season, *club, competition, answer);
    // Outside the cups tableOf gives the league itself, and this check keeps its rows from being
    // sent twice.
    if (competition != club->league()) sendTable(season, *club, club->league(), answer);
}

void sendScorers(RequestContext& context, const wire::PVPLeaguePlayerRankReqMsg& request,
                 wire::PVPLeaguePlayerRankRspMsg& answer) {
    constexpr int shown = 20;
    const Season season(context.game);
    const kept::Entrant* club = season.playing(context.account);
    if (!club) return;
    const std::int32_t competition =
        request.type() == SuperLeague::NationalScorers ? club->league() : season.tableOf(*club);
    // The getter passed as count serves twice: Season ranks by it, and the row shows its value.
    const auto rank = [&](Season::Count count, auto* players) {
        for (const kept::Scorer* best : season.bestOf(club->division(), competition, count)) {
            if (players->size() == shown) return;
            wire::PVPPlayer& player = *players->Add();
            player.set_src_id(best->player());
            player.set_kicks((best->*count)());
            player.set_team(season.find(best->team())->team().name());
            // The row has been added already, so the first player gets 1. Equal counts still get
            // different ranks.
            player.set_rank(players->size());
        }
    };
    rank(&kept::Scorer::goals, answer.mutable_shoot_players());
    rank(&kept::Scorer::assists, answer.mutable_assits_players());
}

const Feature leagueTables([](HandlerRegistry& on) {
    on.request(sendTables);
    on.request(sendScorers);
});

}  // namespace
}  // namespace korvale::server
