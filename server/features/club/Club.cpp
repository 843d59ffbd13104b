#include "runtime/base/Utf8.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rivals/Managers.h"

#include <algorithm>

// Finding, founding, joining and running a club.
namespace korvale::server {
namespace {

constexpr std::int32_t kFoundingPrice = 300, kEmblems = 10, kMostVices = 3;
constexpr std::size_t kLongestName = 6, kLongestManifesto = 25;
constexpr std::int32_t kApply = 1;

enum Role { kHandOver = 1, kExpel, kPassVice, kMakeVice, kMakeMember };

std::string checked(const std::string& text, std::size_t longest) {
    if (text.find_first_not_of(' ') == std::string::npos || !rt::utf8::valid(text) || rt::utf8::length(text) > longest)
        throw Refusal{kNameUnfit};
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
    if (club.now_member() >= club.max_member()) throw Refusal{kClubFull};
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
        if (member.job() != kMember) visit.game.push(*visit.game.accounts.byId(member.user_id()), news);
}

void decide(Visit& visit, const wire::ClubApplyActionReqMsg& request) {
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    if (clubs.self(club).job() == kMember) throw Refusal{kNoRight};
    auto& applicants = clubs.applicants(club);
    if (!std::ranges::count(applicants, request.user_id(), &wire::ClubMemberMsg::user_id)) throw Refusal{kInOtherClub};
    if (!request.is_consent()) return Clubs::remove(applicants, request.user_id());
    if (club.now_member() >= club.max_member()) throw Refusal{kClubFull};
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
    if (!other || other == &self) throw Refusal{kNoSuchUser};
    const bool chairman = self.job() == kChairman;
    const bool above = self.job() == kVice && other->job() == kMember;
    const bool allowed = role == kPassVice ? above : role == kExpel ? chairman || above : chairman;
    if (!allowed) throw Refusal{kNoRight};

    const std::string by = self.user_name(), name = other->user_name();
    if (role == kExpel) {
        clubs.leave(club, userId);
        return clubs.log(club, kExpelled, {name, by});
    }
    if (role == kMakeVice &&
        std::ranges::count(clubs.members(club), std::int32_t(kVice), &wire::ClubMemberMsg::job) >= kMostVices)
        throw Refusal{kVicesFull};
    if (role == kHandOver || role == kPassVice) self.set_job(kMember);
    other->set_job(role == kHandOver ? kChairman : role == kMakeMember ? kMember : kVice);
    clubs.rank();
    wire::ClubMemberActionPushRspMsg news;
    news.set_is_out(false);
    *news.add_members() = *other;
    *news.add_members() = self;
    clubs.tell(club, news);
    constexpr ClubNews kNews[] = {kNewChairman, kExpelled, kVicePassedOn, kNowVice, kNowMember};
    clubs.log(club, kNews[role - kHandOver], {by, name});
}

// Managers without a club hear of those that players have founded.
void sendApplicants(Game& game) {
    constexpr int kPatience = 3;  // nobody joins a longer line
    std::vector<std::int32_t> wanted;
    game.act(*game.accounts.byId(1), [&](Visit& visit) {
        Clubs clubs(visit);
        for (const wire::ClubMsg& club : clubs.all())
            if (!clubs.chairman(club).computer() && clubs.applicants(club).size() < kPatience &&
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
        if (clubs.of(visit.account)) throw Refusal{kInClub};
        const std::string name = checked(request.name(), kLongestName);
        const std::string manifesto = checked(request.manifesto(), kLongestManifesto);
        if (request.icon() < 0 || request.icon() >= kEmblems) throw Refusal{kNoSuchThing};
        if (std::ranges::count(clubs.all(), name, &wire::ClubMsg::club_name)) throw Refusal{kClubNameTaken};
        Belongings(visit).pay(goods::Diamonds, kFoundingPrice);
        clubs.found(name, manifesto, request.icon(), visit.account);
    });
    on.request([](Visit& visit, const wire::ClubApplyReqMsg& request, wire::ClubApplyRspMsg&) {
        Clubs clubs(visit);
        wire::ClubMsg* club = clubs.find(request.club_id());
        if (!club) throw Refusal{kNoSuchClub};
        if (clubs.of(visit.account)) throw Refusal{kInClub};
        if (request.action_type() == kApply)
            apply(visit, clubs, *club);
        else
            Clubs::remove(clubs.applicants(*club), visit.account.id);
    });
    on.request([](Visit& visit, const wire::ClubOutReqMsg&, wire::ClubOutRspMsg&) {
        Clubs clubs(visit);
        wire::ClubMsg& club = clubs.own();
        const wire::ClubMemberMsg self = clubs.self(club);
        const bool last = clubs.members(club).size() == 1;
        if (self.job() == kChairman && !last) throw Refusal{kNoRight};
        if (!last) clubs.log(club, kLeft, {self.user_name()});
        clubs.leave(club, self.user_id());
    });

    on.request([](Visit& visit, const wire::ClubApplyActionReqMsg& request, wire::ClubApplyActionRspMsg&) {
        decide(visit, request);
    });
    on.request([](Visit& visit, const wire::ClubRoleActionReqMsg& request, wire::ClubRoleActionRspMsg&) {
        if (request.role_id() < kHandOver || request.role_id() > kMakeMember) throw Refusal{kNoSuchThing};
        act(visit, Role(request.role_id()), request.user_id());
    });
    on.request([](Visit& visit, const wire::ClubUpdateManifestoReqMsg& request, wire::ClubUpdateManifestoRspMsg&) {
        Clubs clubs(visit);
        wire::ClubMsg& club = clubs.own();
        if (clubs.self(club).job() != kChairman) throw Refusal{kNoRight};
        club.set_manifesto(checked(request.manifesto(), kLongestManifesto));
        wire::ClubManifestoPushRspMsg news;
        news.set_manifesto(club.manifesto());
        clubs.tell(club, news);
        clubs.log(club, kNewManifesto, {clubs.self(club).user_name()});
    });
});

}  // namespace
}  // namespace korvale::server
