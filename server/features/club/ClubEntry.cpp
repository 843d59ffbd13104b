#include "data/club/UnionRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rivals/Managers.h"
#include "server/rules/Limits.h"
#include "server/rules/Tell.h"

#include <algorithm>

// The ways into a club: to find or found one, to apply, and to be let in.
namespace korvale::server {
namespace {

void listClubs(RequestContext& visit, Clubs::List& answer, const std::string& part = {}) {
    Clubs clubs(visit);
    for (const wire::ClubMsg& club : clubs.all()) {
        if (club.club_name().find(part) == std::string::npos) continue;
        wire::ClubMsg& entry = *answer.Add() = club;
        entry.set_is_apply(clubs.applicant(club, visit.account.id) != nullptr);
    }
}

void listAll(RequestContext& visit, const wire::ClubApplyListReqMsg&, wire::ClubApplyListRspMsg& answer) {
    listClubs(visit, *answer.mutable_clubs());
}

void findByName(RequestContext& visit, const wire::ClubFindReqMsg& request, wire::ClubFindRspMsg& answer) {
    listClubs(visit, *answer.mutable_clubs(), request.name());
}

void found(RequestContext& visit, const wire::ClubCreateReqMsg& request) {
    Clubs clubs(visit);
    if (clubs.of(visit.account)) throw Refusal{errors::InClub};
    requireName(request.name(), UnionRules::maxNameLength);
    requireText(request.manifesto(), UnionRules::maxManifestoLength);
    if (request.icon() < 0 || request.icon() >= UnionRules::emblems) throw Refusal{errors::NoSuchThing};
    if (std::ranges::count(clubs.all(), request.name(), &wire::ClubMsg::club_name))
        throw Refusal{errors::ClubNameTaken};
    Inventory(visit).pay(goods::Diamonds, UnionRules::foundingPrice);
    clubs.found(request.name(), request.manifesto(), request.icon(), visit.account);
}

void letIn(Game& game, Clubs& clubs, wire::ClubMsg& club, Account& account) {
    if (club.now_member() >= club.max_member()) throw Refusal{errors::ClubFull};
    clubs.join(club, account);
    wire::ClubApplyPassPushRspMsg news;
    news.set_club_id(club.club_id());
    tell(game, account, news);
}

// Clubs of the computer take everybody at once.
void apply(RequestContext& visit, std::int32_t clubId) {
    Clubs clubs(visit);
    wire::ClubMsg& club = *clubs.find(clubId);
    if (clubs.chairman(club).isBot()) return letIn(visit.game, clubs, club, visit.account);
    if (club.now_member() >= club.max_member()) throw Refusal{errors::ClubFull};
    wire::ClubApplyMemberPushRspMsg news;
    *news.mutable_club_members() = clubs.describe(visit.account);
    Clubs::remove(clubs.applicants(club), visit.account.id);
    *clubs.applicants(club).Add() = news.club_members();
    for (const wire::ClubMemberMsg& member : clubs.members(club))
        if (member.job() != JOB_Member) visit.game.push(*visit.game.accounts.byId(member.user_id()), news);
}

void applyOrWithdraw(RequestContext& visit, const wire::ClubApplyReqMsg& request) {
    Clubs clubs(visit);
    wire::ClubMsg* club = clubs.find(request.club_id());
    if (!club) throw Refusal{errors::NoSuchClub};
    if (clubs.of(visit.account)) throw Refusal{errors::InClub};
    if (request.action_type() == UnionRules::Apply)
        apply(visit, club->club_id());
    else
        Clubs::remove(clubs.applicants(*club), visit.account.id);
}

void listApplicants(RequestContext& visit, const wire::ClubCheckApplyReqMsg&, wire::ClubCheckApplyRspMsg& answer) {
    Clubs clubs(visit);
    *answer.mutable_applys() = clubs.upToDate(clubs.applicants(clubs.own()));
}

void decide(RequestContext& visit, const wire::ClubApplyActionReqMsg& request) {
    Clubs clubs(visit);
    wire::ClubMsg& club = clubs.own();
    if (clubs.self(club).job() == JOB_Member) throw Refusal{errors::NoRight};
    if (!clubs.applicant(club, request.user_id())) {
        const Account* manager = visit.game.accounts.byId(request.user_id());
        throw Refusal{manager && clubs.of(*manager) ? errors::InOtherClub : errors::Withdrawn};
    }
    if (!request.is_consent()) return Clubs::remove(clubs.applicants(club), request.user_id());
    letIn(visit.game, clubs, club, *visit.game.accounts.byId(request.user_id()));
}

// Managers without a club hear of those that players have founded.
void sendApplicants(Game& game) {
    constexpr int patience = 3;  // nobody joins a longer line
    std::vector<std::pair<std::int32_t, Account*>> interested;
    game.act(*game.accounts.byId(1), [&](RequestContext& visit) {
        Clubs clubs(visit);
        for (const wire::ClubMsg& club : clubs.all()) {
            if (clubs.chairman(club).isBot() || clubs.applicants(club).size() >= patience ||
                club.now_member() >= club.max_member())
                continue;
            const auto isFree = [&](Account& manager) {
                return manager.isBot() && !clubs.of(manager) && !clubs.applicant(club, manager.id);
            };
            for (const Manager& manager : Managers(game).similarInPower(clubs.chairman(club), 1, isFree))
                interested.emplace_back(club.club_id(), manager.account);
        }
    });
    for (const auto& [clubId, manager] : interested)
        game.act(*manager, [clubId](RequestContext& visit) { apply(visit, clubId); });
}

const Feature clubEntry([](HandlerRegistry& on) {
    on.request(listAll);
    on.request(findByName);
    on.request(found);
    on.request(applyOrWithdraw);
    on.request(listApplicants);
    on.request(decide);
    on.every(Recurrence::eachMinutes(60), sendApplicants);
});

}  // namespace
}  // namespace korvale::server
