/*
 * Handles the ways into a club. Applying to a club led by a bot joins it at once through letIn.
 * Elsewhere the application is stored and pushed to the leader and deputies, until one of them
 * answers through decide. Consent leads to letIn as well, so both ways pass its check of the
 * member limit. Once an hour, sendApplicants lets bots apply by the same function as players.
 */
#include "data/club/UnionRules.h"
#include "server/features/Feature.h"
#include "server/rivals/Clubs.h"
#include "server/rivals/Managers.h"
#include "server/rules/Limits.h"
#include "server/rules/Notify.h"

#include <algorithm>

// Finding, founding and joining clubs.
namespace korvale::server {
namespace {

void listClubs(RequestContext& context, Clubs::List& answer, const std::string& part = {}) {
    Clubs clubs(context);
    for (const wire::ClubMsg& club : clubs.all()) {
        // Part of a name is enough, and upper and lower case differ. listAll passes no part, and
        // an empty one is found in every name.
        if (club.club_name().find(part) == std::string::npos) continue;
        // The mark depends on who asks, so it is set on the copy in the answer and not on the
        // stored club.
        wire::ClubMsg& entry = *answer.Add() = club;
        entry.set_is_apply(clubs.applicant(club, context.account.id) != nullptr);
    }
}

void listAll(RequestContext& context, const wire::ClubApplyListReqMsg&, wire::ClubApplyListRspMsg& answer) {
    listClubs(context, *answer.mutable_clubs());
}

void findByName(RequestContext& context, const wire::ClubFindReqMsg& request, wire::ClubFindRspMsg& answer) {
    listClubs(context, *answer.mutable_clubs(), request.name());
}

void found(RequestContext& context, const wire::ClubCreateReqMsg& request) {
    Clubs clubs(context);
    if (clubs.of(context.account)) throw Refusal{errors::InClub};
    requireName(request.name(), UnionRules::maxNameLength);
    requireText(request.manifesto(), UnionRules::maxManifestoLength);
    // Emblems are numbered from 0 to emblems - 1.
    if (request.icon() < 0 || request.icon() >= UnionRules::emblems) throw Refusal{errors::NoSuchThing};
    if (std::ranges::count(clubs.all(), request.name(), &wire::ClubMsg::club_name))
        throw Refusal{errors::ClubNameTaken};
    // Comes after the checks above, because nothing here would give the diamonds back.
    Inventory(context).pay(goods::Diamonds, UnionRules::foundingPrice);
    clubs.found(request.name(), request.manifesto(), request.icon(), context.account);
}

void letIn(Game& game, Clubs& clubs, wire::ClubMsg& club, Account& account) {
    // Needed for applicants too, as the club may have filled up since they applied.
    if (club.now_member() >= club.max_member()) throw Refusal{errors::ClubFull};
    clubs.join(club, account);
    wire::ClubApplyPassPushRspMsg push;
    push.set_club_id(club.club_id());
    notify(game, account, push);
}

// Clubs led by a bot accept all applicants at once.
void apply(RequestContext& context, std::int32_t clubId) {
    Clubs clubs(context);
    // The id has to belong to a club, as the result isn't checked. Both callers take it from a
    // club that they have just looked up.
    wire::ClubMsg& club = *clubs.find(clubId);
    if (clubs.chairman(club).isBot()) return letIn(context.game, clubs, club, context.account);
    if (club.now_member() >= club.max_member()) throw Refusal{errors::ClubFull};
    wire::ClubApplyMemberPushRspMsg push;
    *push.mutable_club_members() = clubs.describe(context.account);
    // An earlier application is dropped first, so applying twice leaves one entry, with the newer
    // data.
    Clubs::remove(clubs.applicants(club), context.account.id);
    *clubs.applicants(club).Add() = push.club_members();
    // Plain members get no push, because decide refuses them.
    for (const wire::ClubMemberMsg& member : clubs.members(club))
        if (member.job() != JOB_Member) context.game.push(*context.game.accounts.byId(member.user_id()), push);
}

void applyOrWithdraw(RequestContext& context, const wire::ClubApplyReqMsg& request) {
    Clubs clubs(context);
    wire::ClubMsg* club = clubs.find(request.club_id());
    if (!club) throw Refusal{errors::NoSuchClub};
    if (clubs.of(context.account)) throw Refusal{errors::InClub};
    // Any action type other than Apply counts as a withdrawal.
    if (request.action_type() == UnionRules::Apply)
        apply(context, club->club_id());
    else
        Clubs::remove(clubs.applicants(*club), context.account.id);
}

void listApplicants(RequestContext& context, const wire::ClubCheckApplyReqMsg&, wire::ClubCheckApplyRspMsg& answer) {
    Clubs clubs(context);
    *answer.mutable_applys() = clubs.upToDate(clubs.applicants(clubs.own()));
}

void decide(RequestContext& context, const wire::ClubApplyActionReqMsg& request) {
    Clubs clubs(context);
    wire::ClubMsg& club = clubs.own();
    if (clubs.self(club).job() == JOB_Member) throw Refusal{errors::NoRight};
    // The application can be gone by the time of the answer. The refusal tells whether the manager
    // is in a club now; if not, or if the id is unknown, it says Withdrawn.
    if (!clubs.applicant(club, request.user_id())) {
        const Account* manager = context.game.accounts.byId(request.user_id());
        throw Refusal{manager && clubs.of(*manager) ? errors::InOtherClub : errors::Withdrawn};
    }
    // Turning someone down only removes the entry; no message is sent from here.
    if (!request.is_consent()) return Clubs::remove(clubs.applicants(club), request.user_id());
    letIn(context.game, clubs, club, *context.game.accounts.byId(request.user_id()));
}

// Lets bots without a club apply to clubs that players have founded.
void sendApplicants(Game& game) {
    constexpr int maxApplicants = 3;
    // Applying changes the lists that the loop below reads, and it has to be done as the bot
    // itself. So the pairs are collected first, and apply looks up the club again by its id.
    std::vector<std::pair<std::int32_t, Account*>> interested;
    game.act(*game.accounts.byId(1), [&](RequestContext& context) {
        Clubs clubs(context);
        for (const wire::ClubMsg& club : clubs.all()) {
            // Skips clubs led by bots, clubs with 3 or more open applications, and full ones,
            // which apply would refuse. Applications of players count toward the 3 as well.
            if (clubs.chairman(club).isBot() || clubs.applicants(club).size() >= maxApplicants ||
                club.now_member() >= club.max_member())
                continue;
            // A bot that already waits for this club isn't picked again, so each run brings a new
            // applicant or none.
            const auto isFree = [&](Account& manager) {
                return manager.isBot() && !clubs.of(manager) && !clubs.applicant(club, manager.id);
            };
            for (const Manager& manager : Managers(game).similarInPower(clubs.chairman(club), 1, isFree))
                interested.emplace_back(club.club_id(), manager.account);
        }
    });
    for (const auto& [clubId, manager] : interested)
        game.act(*manager, [clubId](RequestContext& context) { apply(context, clubId); });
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
