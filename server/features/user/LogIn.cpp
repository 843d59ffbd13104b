#include "server/features/Feature.h"

#include "match.pb.h"

namespace korvale::server {
namespace {

// Game::receive() has checked the token.
const Feature logIn([](HandlerRegistry& on) {
    on.request([](RequestContext& context, const wire::LoginReqMsg&, wire::LoginRspMsg& answer) {
        answer.set_sys_time(context.game.now());
        answer.set_newbie_step(context.part<wire::EnterGameRspMsg>().user().newbie_step());
        context.push(context.part<wire::LeagueClubListRspMsg>());
    });
});

}  // namespace
}  // namespace korvale::server
