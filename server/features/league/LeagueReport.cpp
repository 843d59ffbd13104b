#include "server/features/Feature.h"
#include "server/rivals/Season.h"

// The report of a season's honours, told once, however long its manager was away.
namespace korvale::server {
namespace {

void tellReport(Visit& visit, const wire::PVPLeagueResultInfoReqMsg&, wire::PVPLeagueResultInfoRspMsg& answer) {
    auto& reports = *visit.part<kept::Honours>().mutable_reports();
    if (reports.empty()) return;
    answer.Swap(&reports[0]);
    reports.erase(reports.begin());
    if (!answer.has_cup_match_result()) return;
    // Clients take the final's competition for the one in which the club plays.
    wire::CurrentLeagueInfoRspMsg place;
    Season(visit.game).tellPlace(visit.account, place);
    visit.push(std::move(place));
}

const Feature leagueReport([](Replies& on) { on.request(tellReport); });

}  // namespace
}  // namespace korvale::server
