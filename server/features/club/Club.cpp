#include "data/club/UnionRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Limits.h"

#include <algorithm>
#include <array>

// The own club: what it tells its members, and what they do with each other.
namespace korvale::server {
namespace {

using UnionRules::RoleAction;

void tellClub(RequestContext& visit, const wire::ClubInfoReqMsg&, wire::ClubInfoRspMsg& answer) {
    *answer.mutable_club_info() = Clubs(visit).own();
    answer.mutable_club_info()->set_rank(answer.club_info().rank() + 1);  // shown as it is
}

void listMembers(RequestContext& visit, const wire::ClubMemberListReqMsg&, wire::ClubMemberListRspMsg& answer) {
    Clubs clubs(visit);
    *answer.mutable_club_members() = clubs.upToDate(clubs.members(clubs.own()));
}

void tellLog(RequestContext& visit, const wire::ClubLogReqMsg&, wire::ClubLogRspMsg& answer) {
    answer = visit.game.world<wire::ClubLogRspMsg>(Clubs(visit).own().club_id());
}

void rankClubs(RequestContext& visit, const wire::ClubRankListReqMsg&, wire::ClubRankListRspMsg& answer) {
    *answer.mutable_clubs() = Clubs(visit).all();
}

void changeManifesto(RequestContext& visit, const wire::ClubUpdateManifestoReqMsg& request) {
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    if (clubs.self(club).job() != JOB_Leader) throw Refusal{errors::NoRight};
    requireText(request.manifesto(), UnionRules::maxManifestoLength);
    club.set_manifesto(request.manifesto());
    wire::ClubManifestoPushRspMsg news;
    news.set_manifesto(club.manifesto());
    clubs.broadcast(club, news);
    clubs.log(club, UnionLogInfo::NewManifesto, {clubs.self(club).user_name()});
}

void changeJobs(Clubs& clubs, wire::ClubMsg& club, RoleAction action, wire::ClubMemberMsg& self,
                wire::ClubMemberMsg& other) {
    const auto deputies =
        std::ranges::count(clubs.members(club), std::int32_t(JOB_Deputy_Leader), &wire::ClubMemberMsg::job);
    if (action == RoleAction::MakeDeputy && deputies >= UnionRules::maxDeputies) throw Refusal{errors::VicesFull};
    other.set_job(action == RoleAction::GiveLeadership ? JOB_Leader
                  : action == RoleAction::MakeMember   ? JOB_Member
                                                       : JOB_Deputy_Leader);
    if (action == RoleAction::GiveLeadership || action == RoleAction::GiveDeputyship) self.set_job(JOB_Member);
    clubs.rank();
    wire::ClubMemberActionPushRspMsg news;
    news.set_is_out(false);
    *news.add_members() = other;
    *news.add_members() = self;
    clubs.broadcast(club, news);
}

void act(RequestContext& visit, const wire::ClubRoleActionReqMsg& request) {
    constexpr std::array logged{UnionLogInfo::NewLeader, UnionLogInfo::Dismissed, UnionLogInfo::DeputyshipGiven,
                                UnionLogInfo::MadeDeputy, UnionLogInfo::MadeMember};
    if (request.role_id() < 1 || request.role_id() > std::ssize(logged)) throw Refusal{errors::NoSuchThing};
    const auto action = RoleAction(request.role_id());
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    wire::ClubMemberMsg &self = clubs.self(club), *other = clubs.member(club, request.user_id());
    if (!other || other == &self) throw Refusal{errors::NoSuchUser};
    if (!UnionRules::mayAct(self.job(), action, other->job())) throw Refusal{errors::NoRight};
    const std::string by = self.user_name(), name = other->user_name();
    if (action == RoleAction::Dismiss) {
        clubs.leave(club, request.user_id());
        return clubs.log(club, UnionLogInfo::Dismissed, {name, by});
    }
    changeJobs(clubs, club, action, self, *other);
    clubs.log(club, logged[std::size_t(request.role_id()) - 1], {by, name});
}

void leave(RequestContext& visit, const wire::ClubOutReqMsg&) {
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    const wire::ClubMemberMsg self = clubs.self(club);
    const bool last = clubs.members(club).size() == 1;
    if (self.job() == JOB_Leader && !last) throw Refusal{errors::NoRight};
    if (!last) clubs.log(club, UnionLogInfo::Left, {self.user_name()});
    clubs.leave(club, self.user_id());
}

const Feature club([](HandlerRegistry& on) {
    on.request(tellClub);
    on.request(listMembers);
    on.request(tellLog);
    on.request(rankClubs);
    on.request(changeManifesto);
    on.request(act);
    on.request(leave);
});

}  // namespace
}  // namespace korvale::server
