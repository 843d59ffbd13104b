/*
 * Looks up another account by id and copies the public part of its game state into the answer:
 * name, icon, level and strength, the formation in use, the players in the lineup and the tactics.
 */
#include "server/Belongings.h"
#include "server/ErrorCodes.h"
#include "server/Replies.h"

// What a manager shows of himself to others.
namespace korvale::server {
namespace {

const Feature profile([](Replies& on) {
    on.request([](Visit& visit, const wire::FindTargetUserInfoReqMsg& request, wire::FindTargetUserInfoRspMsg& answer) {
        Account* account = visit.game.accounts.byId(request.user_id());
        if (!account) throw Refusal{kNoSuchUser};
        // The state of the account asked for, not the visitor's; the rest of the answer is read
        // from it.
        auto& state = visit.game.part<wire::EnterGameRspMsg>(*account);
        wire::UserInfoMsg& user = *answer.mutable_user_info();
        user.set_user_id(account->id);
        user.set_nickname(state.user().nickname());
        user.set_icon(state.user().icon());
        user.set_level(levelOf(state));
        user.set_fight(powerOf(state));
        user.mutable_form_info()->set_id(state.lineup().form_id());
        // The lineup names just the formation's id, so its level is looked up in format(); without
        // a match it stays unset.
        for (const wire::FormInfo& form : state.format())
            if (form.id() == state.lineup().form_id()) user.mutable_form_info()->set_lv(form.lv());
        for (const std::string& id : state.lineup().players()) {
            const wire::Player* own = findPlayer(state, id);
            // An id in the lineup without a matching player is skipped, so the answer can list
            // fewer players than the lineup names.
            if (!own) continue;
            wire::PlayerMsg& player = *user.add_online_players();
            player.set_id(own->id());
            player.set_srcid(own->srcid());
            player.set_star(own->star());
            player.set_exp(own->exp());
            player.set_stage(own->stage());
            player.set_evolve(own->evolve());
        }
        answer.mutable_user_tactics()->set_tactics_id(state.tactics_id());
        for (const wire::TacticsInfo& own : state.tactics_info()) {
            wire::TacticsInfoMsg& tactics = *answer.mutable_user_tactics()->add_tactics_info();
            tactics.set_id(own.id());
            tactics.set_lv(own.lv());
            tactics.set_mastery(own.mastery());
        }
    });
});

}  // namespace
}  // namespace korvale::server
