#include "runtime/base/Utf8.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rivals/Managers.h"

#include <algorithm>

// Finding, founding, joining and running a club.
namespace korvale::server {
namespace {

constexpr std::int32_t foundingPrice = 300, emblems = 10, mostVices = 3;
constexpr std::size_t longestName = 6, longestManifesto = 25;
constexpr std::int32_t toApply = 1;

enum Role { HandOver = 1, Expel, PassVice, MakeVice, MakeMember };

std::string checked(const std::string& text, std::size_t longest) {
    if (text.find_first_not_of(' ') == std::string::npos || !rt::utf8::valid(text) || rt::utf8::length(text) > longest)
        throw Refusal{errors::NameUnfit};
    return text;
}

void list(Clubs& clubs, const Account& account, Clubs::List& answer, const std::string& part = {}) {
    for (const wire::ClubMsg& club : clubs.all()) {
        if (club.club_name().find(part) == std::string::npos) continue;
        wire::ClubMsg& entry = *answer.Add() = club;
        entry.set_is_apply(std::ranges::count(clubs.applicants(club), account.id, &wire::ClubMemberMsg::user_id) > 0);
    }
}

// Clubs of the computer take everybody at once.
void apply(Visit& visit, Clubs& clubs, wire::ClubMsg& club) {
    if (club.now_member() >= club.max_member()) throw Refusal{errors::ClubFull};
    if (clubs.chairman(club).computer()) {
        clubs.join(club, visit.account);
        wire::ClubApplyPassPushRspMsg news;
        news.set_club_id(club.club_id());
        return visit.push(std::move(news));
    }
    wire::ClubApplyMemberPushRspMsg news;
    *news.mutable_club_members() = clubs.describe(visit.account);
    Clubs::remove(clubs.applicants(club), visit.account.id);
    *clubs.applicants(club).Add() = news.club_members();
    for (const wire::ClubMemberMsg& member : clubs.members(club))
        if (member.job() != Member) visit.game.push(*visit.game.accounts.byId(member.user_id()), news);
}

void decide(Visit& visit, const wire::ClubApplyActionReqMsg& request) {
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    if (clubs.self(club).job() == Member) throw Refusal{errors::NoRight};
    auto& applicants = clubs.applicants(club);
    if (!std::ranges::count(applicants, request.user_id(), &wire::ClubMemberMsg::user_id))
        throw Refusal{errors::InOtherClub};
    if (!request.is_consent()) return Clubs::remove(applicants, request.user_id());
    if (club.now_member() >= club.max_member()) throw Refusal{errors::ClubFull};
    Account& account = *visit.game.accounts.byId(request.user_id());
    clubs.join(club, account);
    wire::ClubApplyPassPushRspMsg news;
    news.set_club_id(club.club_id());
    visit.game.push(account, news);
}

void act(Visit& visit, Role role, std::int32_t userId) {
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    wire::ClubMemberMsg &self = clubs.self(club), *other = clubs.member(club, userId);
    if (!other || other == &self) throw Refusal{errors::NoSuchUser};
    const bool chairman = self.job() == Chairman;
    const bool above = self.job() == Vice && other->job() == Member;
    const bool allowed = role == PassVice ? above : role == Expel ? chairman || above : chairman;
    if (!allowed) throw Refusal{errors::NoRight};

    const std::string by = self.user_name(), name = other->user_name();
    if (role == Expel) {
        clubs.leave(club, userId);
        return clubs.log(club, Expelled, {name, by});
    }
    if (role == MakeVice &&
        std::ranges::count(clubs.members(club), std::int32_t(Vice), &wire::ClubMemberMsg::job) >= mostVices)
        throw Refusal{errors::VicesFull};
    if (role == HandOver || role == PassVice) self.set_job(Member);
    other->set_job(role == HandOver ? Chairman : role == MakeMember ? Member : Vice);
    clubs.rank();
    wire::ClubMemberActionPushRspMsg news;
    news.set_is_out(false);
    *news.add_members() = *other;
    *news.add_members() = self;
    clubs.tell(club, news);
    constexpr ClubNews newsOfAction[] = {NewChairman, Expelled, VicePassedOn, NowVice, NowMember};
    clubs.log(club, newsOfAction[role - HandOver], {by, name});
}

// Managers without a club hear of those that players have founded.
void sendApplicants(Game& game) {
    constexpr int patience = 3;  // nobody joins a longer line
    std::vector<std::int32_t> wanted;
    game.act(*game.accounts.byId(1), [&](Visit& visit) {
        Clubs clubs(visit);
        for (const wire::ClubMsg& club : clubs.all())
            if (!clubs.chairman(club).computer() && clubs.applicants(club).size() < patience &&
                club.now_member() < club.max_member())
                wanted.push_back(club.club_id());
    });
    for (const std::int32_t id : wanted) {
        std::vector<Manager> free;
        game.act(*game.accounts.byId(1), [&](Visit& visit) {
            Clubs clubs(visit);
            const auto fits = [&](Account& manager) {
                return manager.computer() && !clubs.of(manager) &&
                       !std::ranges::count(clubs.applicants(*clubs.find(id)), manager.id,
                                           &wire::ClubMemberMsg::user_id);
            };
            free = Managers(game).around(clubs.chairman(*clubs.find(id)), 1, fits);
        });
        if (!free.empty())
            game.act(*free.front().account, [&](Visit& visit) {
                Clubs clubs(visit);
                apply(visit, clubs, *clubs.find(id));
            });
    }
}

const Feature club([](Replies& on) {
    on.every(Times::eachMinutes(60), sendApplicants);
    on.request([](Visit& visit, const wire::ClubInfoReqMsg&, wire::ClubInfoRspMsg& answer) {
        *answer.mutable_club_info() = Clubs(visit).own();
        answer.mutable_club_info()->set_rank(answer.club_info().rank() + 1);  // shown as it is
    });
    on.request([](Visit& visit, const wire::ClubMemberListReqMsg&, wire::ClubMemberListRspMsg& answer) {
        Clubs clubs(visit);
        *answer.mutable_club_members() = clubs.upToDate(clubs.members(clubs.own()));
    });
    on.request([](Visit& visit, const wire::ClubCheckApplyReqMsg&, wire::ClubCheckApplyRspMsg& answer) {
        Clubs clubs(visit);
        *answer.mutable_applys() = clubs.upToDate(clubs.applicants(clubs.own()));
    });
    on.request([](Visit& visit, const wire::ClubLogReqMsg&, wire::ClubLogRspMsg& answer) {
        answer = visit.game.part<wire::ClubLogRspMsg>(visit.game.accounts.world, Clubs(visit).own().club_id());
    });
    on.request([](Visit& visit, const wire::ClubRankListReqMsg&, wire::ClubRankListRspMsg& answer) {
        Clubs clubs(visit);
        *answer.mutable_clubs() = clubs.all();
    });
    on.request([](Visit& visit, const wire::ClubApplyListReqMsg&, wire::ClubApplyListRspMsg& answer) {
        Clubs clubs(visit);
        list(clubs, visit.account, *answer.mutable_clubs());
    });
    on.request([](Visit& visit, const wire::ClubFindReqMsg& request, wire::ClubFindRspMsg& answer) {
        Clubs clubs(visit);
        list(clubs, visit.account, *answer.mutable_clubs(), request.name());
    });

    on.request([](Visit& visit, const wire::ClubCreateReqMsg& request, wire::ClubCreateRspMsg&) {
        Clubs clubs(visit);
        if (clubs.of(visit.account)) throw Refusal{errors::InClub};
        const std::string name = checked(request.name(), longestName);
        const std::string manifesto = checked(request.manifesto(), longestManifesto);
        if (request.icon() < 0 || request.icon() >= emblems) throw Refusal{errors::NoSuchThing};
        if (std::ranges::count(clubs.all(), name, &wire::ClubMsg::club_name)) throw Refusal{errors::ClubNameTaken};
        Belongings(visit).pay(goods::Diamonds, foundingPrice);
        clubs.found(name, manifesto, request.icon(), visit.account);
    });
    on.request([](Visit& visit, const wire::ClubApplyReqMsg& request, wire::ClubApplyRspMsg&) {
        Clubs clubs(visit);
        wire::ClubMsg* club = clubs.find(request.club_id());
        if (!club) throw Refusal{errors::NoSuchClub};
        if (clubs.of(visit.account)) throw Refusal{errors::InClub};
        if (request.action_type() == toApply)
            apply(visit, clubs, *club);
        else
            Clubs::remove(clubs.applicants(*club), visit.account.id);
    });
    on.request([](Visit& visit, const wire::ClubOutReqMsg&, wire::ClubOutRspMsg&) {
        Clubs clubs(visit);
        wire::ClubMsg& club = clubs.own();
        const wire::ClubMemberMsg self = clubs.self(club);
        const bool last = clubs.members(club).size() == 1;
        if (self.job() == Chairman && !last) throw Refusal{errors::NoRight};
        if (!last) clubs.log(club, Left, {self.user_name()});
        clubs.leave(club, self.user_id());
    });

    on.request([](Visit& visit, const wire::ClubApplyActionReqMsg& request, wire::ClubApplyActionRspMsg&) {
        decide(visit, request);
    });
    on.request([](Visit& visit, const wire::ClubRoleActionReqMsg& request, wire::ClubRoleActionRspMsg&) {
        if (request.role_id() < HandOver || request.role_id() > MakeMember) throw Refusal{errors::NoSuchThing};
        act(visit, Role(request.role_id()), request.user_id());
    });
    on.request([](Visit& visit, const wire::ClubUpdateManifestoReqMsg& request, wire::ClubUpdateManifestoRspMsg&) {
        Clubs clubs(visit);
        wire::ClubMsg& club = clubs.own();
        if (clubs.self(club).job() != Chairman) throw Refusal{errors::NoRight};
        club.set_manifesto(checked(request.manifesto(), longestManifesto));
        wire::ClubManifestoPushRspMsg news;
        news.set_manifesto(club.manifesto());
        clubs.tell(club, news);
        clubs.log(club, NewManifesto, {clubs.self(club).user_name()});
    });
});

}  // namespace
}  // namespace korvale::server
