#include "server/features/Feature.h"

#include "match.pb.h"

namespace korvale::server {
namespace {

// The token has been checked by then.
const Feature logIn([](HandlerRegistry& on) {
    on.request([](RequestContext& visit, const wire::LoginReqMsg&, wire::LoginRspMsg& answer) {
        answer.set_sys_time(visit.game.now());
        answer.set_newbie_step(visit.part<wire::EnterGameRspMsg>().user().newbie_step());
        visit.push(visit.part<wire::LeagueClubListRspMsg>());
    });
});

}  // namespace
}  // namespace korvale::server
