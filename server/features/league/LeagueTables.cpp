#include "server/features/Feature.h"
#include "server/rivals/Season.h"

#include <algorithm>
#include <functional>

// The tables of the own competition, and who scores and prepares most there.
namespace korvale::server {
namespace {

void tellTables(Visit& visit, const wire::PVPLeagueScoreRankReqMsg&, wire::PVPLeagueScoreRankRspMsg& answer) {
    const Season season(visit.game);
    const kept::Entrant* club = season.playing(visit.account);
    if (!club) return;
    const std::int32_t competition = season.competitionOf(*club);
    const std::int32_t groups = SuperLeague::isNational(competition) ? SuperLeague::halves : SuperLeague::groups;
    for (std::int32_t group = 0; group < groups; ++group)
        for (const Standing& place : season.table(club->division(), competition, group)) {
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
            row.set_jobs(club->division());
            row.set_league_type(competition);
            row.set_team_id(group);
        }
}

void tellScorers(Visit& visit, const wire::PVPLeaguePlayerRankReqMsg&, wire::PVPLeaguePlayerRankRspMsg& answer) {
    constexpr std::size_t shown = 20;
    const Season season(visit.game);
    const kept::Entrant* club = season.playing(visit.account);
    if (!club) return;
    const std::int32_t competition = Season::scorersOf(season.competitionOf(*club));
    const auto rank = [&](auto number, auto* players) {
        std::vector<const kept::Scorer*> best;
        for (const kept::Scorer& scorer : season.state().scorers())
            if (scorer.division() == club->division() && scorer.competition() == competition &&
                std::invoke(number, scorer) > 0)
                best.push_back(&scorer);
        std::ranges::stable_sort(best, std::greater{}, number);
        for (std::size_t i = 0; i < std::min(best.size(), shown); ++i) {
            wire::PVPPlayer& player = *players->Add();
            player.set_src_id(best[i]->player());
            player.set_kicks(std::invoke(number, *best[i]));
            player.set_team(season.find(best[i]->team())->team().name());
            player.set_rank(std::int32_t(i) + 1);
        }
    };
    rank(&kept::Scorer::goals, answer.mutable_shoot_players());
    rank(&kept::Scorer::assists, answer.mutable_assits_players());
}

const Feature leagueTables([](Replies& on) {
    on.request(tellTables);
    on.request(tellScorers);
});

}  // namespace
}  // namespace korvale::server
