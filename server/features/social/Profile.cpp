/*
 * Answers a request for another manager's profile by copying selected fields of that account's
 * stored state into the reply. describeTarget finds the account and reads its state once, then
 * lets the other functions fill the parts for user, tactics and club. Nothing in the account is
 * changed.
 */
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rivals/Managers.h"
#include "server/rules/Power.h"

// The public profile of a manager.
namespace korvale::server {
namespace {

void describeUser(const Account& account, const wire::EnterGameRspMsg& state, wire::UserInfoMsg& user) {
    user.set_user_id(account.id);
    user.set_nickname(state.user().nickname());
    user.set_icon(state.user().icon());
    user.set_level(levelOf(state));
    user.set_vip_lv(vipLevelOf(state));
    user.set_fight(powerOf(state));
    user.mutable_form_info()->set_id(state.lineup().form_id());
    // The line-up stores just the formation's id; its level stands in the list of formations. If
    // the id isn't in that list, the level stays unset.
    for (const wire::FormInfo& form : state.format())
        if (form.id() == state.lineup().form_id()) user.mutable_form_info()->set_lv(form.lv());
    // Players are added in line-up order. An id without a matching player is skipped, so the reply
    // can hold fewer players than the line-up has ids.
    for (const std::string& id : state.lineup().players())
        if (const wire::Player* player = findPlayer(state, id)) describePlayer(*player, *user.add_online_players());
}

void describeTactics(const wire::EnterGameRspMsg& state, wire::UserTacticsMsg& out) {
    out.set_tactics_id(state.tactics_id());
    for (const wire::TacticsInfo& own : state.tactics_info()) {
        wire::TacticsInfoMsg& tactics = *out.add_tactics_info();
        tactics.set_id(own.id());
        tactics.set_lv(own.lv());
        tactics.set_mastery(own.mastery());
    }
}

void describeClub(const wire::ClubMsg& club, wire::UserClubMsg& out) {
    // Ranks are stored from 0 and shown from 1: the club stored with rank 0 appears as number 1.
    out.set_rank(club.rank() + 1);
    out.set_club_id(club.club_id());
    out.set_club_name(club.club_name());
    out.set_icon(club.icon());
    out.set_creator_name(club.creator_name());
    out.set_manifesto(club.manifesto());
    out.set_max_member(club.max_member());
    out.set_now_member(club.now_member());
    out.set_active_count(club.active_count());
}

void describeTarget(RequestContext& context, const wire::FindTargetUserInfoReqMsg& request,
                    wire::FindTargetUserInfoRspMsg& answer) {
    Account* account = context.game.accounts.byId(request.user_id());
    // Has to come before the state is read, since the account is dereferenced there.
    if (!account) throw Refusal{errors::NoSuchUser};
    const auto& state = context.game.readPart<wire::EnterGameRspMsg>(*account);
    describeUser(*account, state, *answer.mutable_user_info());
    describeTactics(state, *answer.mutable_user_tactics());
    // A manager without a club gets a reply in which the club part isn't set at all.
    if (const wire::ClubMsg* club = Clubs(context).of(*account)) describeClub(*club, *answer.mutable_user_club());
}

const Feature profile([](HandlerRegistry& on) { on.request(describeTarget); });

}  // namespace
}  // namespace korvale::server
