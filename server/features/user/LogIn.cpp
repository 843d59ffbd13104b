/*
 * Answers a client's login and its entry into the game. Login gives the time and tutorial step and
 * pushes the league's clubs; entry sends the account's whole state.
 */
#include "data/Functions.h"
#include "server/features/Feature.h"
#include "server/rivals/Season.h"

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
    // The main screen announces the super league's sign-up.
    on.request([](RequestContext& context, const wire::EnterGameReqMsg&, wire::EnterGameRspMsg& answer) {
        // A copy, so the season's phase below goes to the client without being stored in the
        // account's state.
        answer = context.part<wire::EnterGameRspMsg>();
        if (levelOf(answer) >= ModuleOpenConfig::instance().getOpenLevel(functions::superLeague))
            answer.set_match_step(std::int32_t(Season(context.game).phase()));
    });
});

}  // namespace
}  // namespace korvale::server
