/*
 * Answers requests about the account's club, and changes its manifesto, roles and membership. A
 * change is made in the stored club message and written to the club's log; a new manifesto or role
 * is also pushed to the members. Dismissing and leaving both end in Clubs::leave, so what is
 * needed of the member afterwards is copied before that call.
 */
#include "data/club/UnionRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Limits.h"
#include "server/rules/Mail.h"

#include <algorithm>
#include <array>

// The account's club: information, roles and leaving.
namespace korvale::server {
namespace {

using UnionRules::RoleAction;

void sendClub(RequestContext& context, const wire::ClubInfoReqMsg&, wire::ClubInfoRspMsg& answer) {
    *answer.mutable_club_info() = Clubs(context).own();
    // Changes the copy in the answer only; the stored rank goes on counting from 0.
    answer.mutable_club_info()->set_rank(answer.club_info().rank() + 1);  // clients show it unchanged
}

void listMembers(RequestContext& context, const wire::ClubMemberListReqMsg&, wire::ClubMemberListRspMsg& answer) {
    Clubs clubs(context);
    *answer.mutable_club_members() = clubs.upToDate(clubs.members(clubs.own()));
}

void sendLog(RequestContext& context, const wire::ClubLogReqMsg&, wire::ClubLogRspMsg& answer) {
    answer = context.game.world<wire::ClubLogRspMsg>(Clubs(context).own().club_id());
}

void rankClubs(RequestContext& context, const wire::ClubRankListReqMsg&, wire::ClubRankListRspMsg& answer) {
    *answer.mutable_clubs() = Clubs(context).all();
}

void changeManifesto(RequestContext& context, const wire::ClubUpdateManifestoReqMsg& request) {
    Clubs clubs(context);
    wire::ClubMsg& club = clubs.own();
    // Deputies have no right to this, unlike deciding on applicants.
    if (clubs.self(club).job() != JOB_Leader) throw Refusal{errors::NoRight};
    requireText(request.manifesto(), UnionRules::maxManifestoLength);
    club.set_manifesto(request.manifesto());
    wire::ClubManifestoPushRspMsg push;
    push.set_manifesto(club.manifesto());
    clubs.broadcast(club, push);
    clubs.log(club, UnionLogInfo::NewManifesto, {clubs.self(club).user_name()});
}

void changeJobs(Clubs& clubs, wire::ClubMsg& club, RoleAction action, wire::ClubMemberMsg& self,
                wire::ClubMemberMsg& other) {
    // Counted before any job changes, so a club at the maximum gets no further deputy.
    // GiveDeputyship isn't limited, because the giver becomes a member in the same step.
    const auto deputies =
        std::ranges::count(clubs.members(club), std::int32_t(JOB_Deputy_Leader), &wire::ClubMemberMsg::job);
    if (action == RoleAction::MakeDeputy && deputies >= UnionRules::maxDeputies) throw Refusal{errors::VicesFull};
    other.set_job(action == RoleAction::GiveLeadership ? JOB_Leader
                  : action == RoleAction::MakeMember   ? JOB_Member
                                                       : JOB_Deputy_Leader);
    // The Give actions hand over the actor's own job; the Make actions leave the actor's job as it
    // is.
    if (action == RoleAction::GiveLeadership || action == RoleAction::GiveDeputyship) self.set_job(JOB_Member);
    clubs.rank();
    // Both entries are copied after the jobs are set, so that the push carries the new ones.
    wire::ClubMemberActionPushRspMsg push;
    push.set_is_out(false);
    *push.add_members() = other;
    *push.add_members() = self;
    clubs.broadcast(club, push);
}

// Removes a member from the club. Players who are offline get a mail, because they miss the push.
void dismiss(Game& game, Clubs& clubs, wire::ClubMsg& club, Account& member) {
    static constexpr MailTemplate notice{
        "联盟名单有变动",
        {"你已不在{}，看看别的联盟吧。攒下的个人贡献都还在。", "{}的名单里没有你了。个人贡献一点没少，换个联盟接着踢。",
         "{}和你分开了。个人贡献都在你手里，别的联盟正等人来。"}};
    // The club can still be used after this, because whoever dismisses a member remains in it.
    clubs.leave(club, member.id);
    if (!member.isBot() && !game.online(member)) sendMail(game, member, notice, club.club_name(), {});
}

void act(RequestContext& context, const wire::ClubRoleActionReqMsg& request) {
    // Indexed by role_id - 1, so the order has to follow the values of RoleAction: 4 picks entry
    // 3, MadeDeputy. The length also sets the highest role_id that is accepted.
    constexpr std::array logged{UnionLogInfo::NewLeader, UnionLogInfo::Dismissed, UnionLogInfo::DeputyshipGiven,
                                UnionLogInfo::MadeDeputy, UnionLogInfo::MadeMember};
    if (request.role_id() < 1 || request.role_id() > std::ssize(logged)) throw Refusal{errors::NoSuchThing};
    const auto action = RoleAction(request.role_id());
    Clubs clubs(context);
    wire::ClubMsg& club = clubs.own();
    wire::ClubMemberMsg &self = clubs.self(club), *other = clubs.member(club, request.user_id());
    // Members can't act on themselves. Comparing addresses is enough, since both entries come from
    // the same club's list.
    if (!other || other == &self) throw Refusal{errors::NoSuchUser};
    if (!UnionRules::mayAct(self.job(), action, other->job())) throw Refusal{errors::NoRight};
    // Copied, because dismiss takes away the entry that other points to, and the log is written
    // after it.
    const std::string by = self.user_name(), name = other->user_name();
    if (action == RoleAction::Dismiss) {
        dismiss(context.game, clubs, club, *context.game.accounts.byId(request.user_id()));
        // Here the dismissed member is named first and the actor second; the entries below have
        // them the other way round.
        return clubs.log(club, UnionLogInfo::Dismissed, {name, by});
    }
    changeJobs(clubs, club, action, self, *other);
    clubs.log(club, logged[std::size_t(request.role_id()) - 1], {by, name});
}

void leave(RequestContext& context, const wire::ClubOutReqMsg&) {
    Clubs clubs(context);
    wire::ClubMsg& club = clubs.own();
    // A copy, because the stored entry goes away in clubs.leave.
    const wire::ClubMemberMsg self = clubs.self(club);
    const bool last = clubs.members(club).size() == 1;
    // Leaders have to hand over the club first, unless they are alone in it. The last member's
    // leaving isn't logged, as no member remains to read it.
    if (self.job() == JOB_Leader && !last) throw Refusal{errors::NoRight};
    if (!last) clubs.log(club, UnionLogInfo::Left, {self.user_name()});
    clubs.leave(club, self.user_id());
}

const Feature club([](HandlerRegistry& on) {
    on.request(sendClub);
    on.request(listMembers);
    on.request(sendLog);
    on.request(rankClubs);
    on.request(changeManifesto);
    on.request(act);
    on.request(leave);
});

}  // namespace
}  // namespace korvale::server
