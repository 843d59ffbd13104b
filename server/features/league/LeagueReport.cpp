#include "server/features/Feature.h"
#include "server/rivals/Season.h"

// Season reports, each shown once. A report is deleted when the client asks for the next one or sends anything 5 s
// later, since the answer may get lost.
namespace korvale::server {
namespace {

constexpr std::int64_t confirmedAfter = 5'000;  // ms

void removeFirst(kept::Honours& honours) {
    honours.mutable_reports()->erase(honours.reports().begin());
    honours.clear_told_at();
}

void removeConfirmed(RequestContext& context, const google::protobuf::Message&, const google::protobuf::Message*) {
    const auto& honours = context.game.readPart<kept::Honours>(context.account);
    if (honours.has_told_at() && context.game.now() - honours.told_at() >= confirmedAfter)
        removeFirst(context.part<kept::Honours>());
}

void resetConfirmation(Game& game, Account& account, bool online) {
    if (online && game.readPart<kept::Honours>(account).has_told_at())
        game.part<kept::Honours>(account).clear_told_at();
}

void sendReport(RequestContext& context, const wire::PVPLeagueResultInfoReqMsg&,
                wire::PVPLeagueResultInfoRspMsg& answer) {
    auto& honours = context.part<kept::Honours>();
    if (honours.has_told_at()) removeFirst(honours);
    if (honours.reports().empty()) return;
    answer = honours.reports(0);
    honours.set_told_at(context.game.now());
    if (!answer.has_cup_match_result()) return;
    // The report makes clients assume that the club still plays in the final's competition.
    wire::CurrentLeagueInfoRspMsg place;
    Season(context.game).fillPlace(context.account, place);
    context.push(std::move(place));
}

const Feature leagueReport([](HandlerRegistry& on) {
    on.request(sendReport);
    on.before(removeConfirmed);
    on.presence(resetConfirmation);
});

}  // namespace
}  // namespace korvale::server
