#include "server/features/Feature.h"
#include "server/rivals/Season.h"

// The report of a season's honours, told once, however long its manager was away. It is kept until his client has
// surely heard it: a connection may be lost with the answer.
namespace korvale::server {
namespace {

constexpr std::int64_t surelyHeard = 5'000;  // ms later, when the client still talks

void forgetFirst(kept::Honours& honours) {
    honours.mutable_reports()->erase(honours.reports().begin());
    honours.clear_told_at();
}

void forgetHeard(RequestContext& visit, const google::protobuf::Message&, const google::protobuf::Message*) {
    const auto& honours = visit.game.readPart<kept::Honours>(visit.account);
    if (honours.has_told_at() && visit.game.now() - honours.told_at() >= surelyHeard)
        forgetFirst(visit.part<kept::Honours>());
}

void beginAnew(Game& game, Account& account, bool online) {
    if (online && game.readPart<kept::Honours>(account).has_told_at())
        game.part<kept::Honours>(account).clear_told_at();
}

void tellReport(RequestContext& visit, const wire::PVPLeagueResultInfoReqMsg&,
                wire::PVPLeagueResultInfoRspMsg& answer) {
    auto& honours = visit.part<kept::Honours>();
    if (honours.has_told_at()) forgetFirst(honours);
    if (honours.reports().empty()) return;
    answer = honours.reports(0);
    honours.set_told_at(visit.game.now());
    if (!answer.has_cup_match_result()) return;
    // Clients take the final's competition for the one in which the club plays.
    wire::CurrentLeagueInfoRspMsg place;
    Season(visit.game).tellPlace(visit.account, place);
    visit.push(std::move(place));
}

const Feature leagueReport([](HandlerRegistry& on) {
    on.request(tellReport);
    on.before(forgetHeard);
    on.presence(beginAnew);
});

}  // namespace
}  // namespace korvale::server
