/*
 * Builds a report for each club owned by a human and stores it with that account. keepHonours
 * passes one report through three checks in turn, and each fills its own part only if the club
 * earned it. A report that is still empty afterwards is dropped.
 */
#include "server/rivals/Season.h"

#include <algorithm>

// Season reports for players: a top rank in the league, the best scorer and the best assistant, and a cup final.
namespace korvale::server {
namespace {

using Report = wire::PVPLeagueResultInfoRspMsg;

void fillHonour(auto& honour, const kept::Entrant& club, std::int32_t rank, std::int32_t competition) {
    honour.set_ranking(rank);
    honour.set_team_id(club.half());
    honour.set_job(club.division());
    honour.set_league_type(competition);
}

void reportLeague(const Season& season, const kept::Entrant& club, Report& report) {
    constexpr int reported = 4;
    const auto table = season.table(club.division(), club.league(), club.half());
    // The search compares addresses, so club has to be the entry inside the season's state and not
    // a copy: table() stores pointers to those entries.
    const int rank = std::ranges::find(table, &club, &Standing::club)->rank;
    if (rank <= reported) fillHonour(*report.mutable_pvp_match_result(), club, rank, club.league());
}

void reportPlayers(const Season& season, const kept::Entrant& club, Report& report) {
    const auto addBest = [&](Season::Count count, auto honour) {
        const auto best = season.bestOf(club.division(), club.league(), count);
        // This test must precede the mutable accessor, which would create the sub-message and make
        // the report non-empty. On equal tallies the scorer stored first wins, as bestOf sorts
        // stably.
        if (best.empty() || best.front()->team() != club.team().user_id()) return;
        fillHonour(*(report.*honour)(), club, 1, club.league());
        (report.*honour)()->set_pid(best.front()->player());
    };
    addBest(&kept::Scorer::goals, &Report::mutable_pvp_match_shoot_rank);
    addBest(&kept::Scorer::assists, &Report::mutable_pvp_match_assist_rank);
}

void reportFinal(const Season& season, const kept::Entrant& club, Report& report) {
    if (!SuperLeague::isFinal(club.stage())) return;
    for (const MatchView& own : season.matchesOf(club.team().user_id(), club.stage(), club.stage())) {
        // The lead is seen from the home side. A final lost 1-2 at home gives -100, so for the
        // away club false == false makes won true.
        const bool won = (Season::leadOf(*own.match) > 0) == own.home;
        fillHonour(*report.mutable_cup_match_result(), club, won ? 1 : 2, club.stage());
    }
}

}  // namespace

void Season::keepHonours() {
    for (const kept::Entrant& club : state_.entrants()) {
        Account& account = *game_.accounts.byId(club.team().user_id());
        if (account.isBot()) continue;
        Report report;
        reportLeague(*this, club, report);
        reportPlayers(*this, club, report);
        reportFinal(*this, club, report);
        if (report.ByteSizeLong() == 0) continue;
        report.set_err_code(0);
        *game_.part<kept::Honours>(account).add_reports() = std::move(report);
    }
}

}  // namespace korvale::server
