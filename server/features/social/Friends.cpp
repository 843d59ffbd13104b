#include "server/features/Feature.h"
#include "server/rivals/Managers.h"

#include "social.pb.h"

#include <algorithm>

// Friends: applications, presence and gifts of energy. The computer's managers accept everybody and give back.
namespace korvale::server {
namespace {

constexpr int mostFriends = 30, recommended = 8, accept = 1;
constexpr std::int32_t gift = 2;

using Buddies = google::protobuf::RepeatedPtrField<wire::BuddyInfo>;

Buddies& friendsOf(Game& game, Account& account) {
    return *game.part<wire::BuddyListRspMsg>(account).mutable_buddy_info();
}
Buddies& applicantsOf(Game& game, Account& account) {
    return *game.part<wire::BuddyApplyListRspMsg>(account).mutable_buddy_info();
}

wire::BuddyInfo* find(Buddies& buddies, std::int32_t id) {
    const auto at = std::ranges::find(buddies, id, &wire::BuddyInfo::buddy_id);
    return at == buddies.end() ? nullptr : &*at;
}

void remove(Buddies& buddies, std::int32_t id) {
    const auto at = std::ranges::find(buddies, id, &wire::BuddyInfo::buddy_id);
    if (at != buddies.end()) buddies.erase(at);
}

// Brings up to date what others see of an account; gifts stay as they are.
void describe(Game& game, wire::BuddyInfo& info) {
    Account& account = *game.accounts.byId(info.buddy_id());
    Managers(game).describe(account).describeIn(info);
    info.set_is_online(account.computer() || game.online(account));
}

wire::BuddyInfo describe(Game& game, const Account& account) {
    wire::BuddyInfo info;
    info.set_buddy_id(account.id);
    info.set_is_accept(true);  // no gift waits
    describe(game, info);
    return info;
}

Account& target(Visit& visit, std::int32_t id) {
    Account* account = visit.game.accounts.byId(id);
    if (!account) throw Refusal{errors::NoSuchUser};
    return *account;
}

void befriend(Game& game, Account& one, Account& other) {
    for (const auto& [own, added] : {std::pair(&one, &other), std::pair(&other, &one)}) {
        wire::BuddyPushRspMsg news;
        *news.mutable_buddy_info() = describe(game, *added);
        *friendsOf(game, *own).Add() = news.buddy_info();
        game.push(*own, news);
    }
}

void give(Game& game, const Account& from, Account& to) {
    wire::BuddyInfo* entry = find(friendsOf(game, to), from.id);
    if (!entry) return;
    entry->set_is_accept(false);
    wire::BuddySendEnergyPushMsg news;
    news.set_send_user_id(from.id);
    game.push(to, news);
}

// The computer's managers are friends with everybody.
bool isFull(Game& game, Account& account) {
    return !account.computer() && friendsOf(game, account).size() >= mostFriends;
}

void apply(Visit& visit, Account& other) {
    Buddies& friends = friendsOf(visit.game, visit.account);
    if (other.id == visit.account.id) throw Refusal{errors::OwnFriend};
    if (find(friends, other.id)) throw Refusal{errors::FriendAlready};
    if (isFull(visit.game, visit.account) || isFull(visit.game, other)) throw Refusal{errors::FriendsFull};
    if (other.computer()) {
        befriend(visit.game, visit.account, other);
        return give(visit.game, other, visit.account);
    }
    Buddies& applicants = applicantsOf(visit.game, other);
    remove(applicants, visit.account.id);
    wire::BuddyApplyPushMsg news;
    *news.mutable_buddy_info() = describe(visit.game, visit.account);
    *applicants.Add() = news.buddy_info();
    visit.game.push(other, news);
}

const Feature friends([](Replies& on) {
    on.presence([](Game& game, Account& account, bool online) {
        wire::BuddyOnlieStatusRspMsg news;
        news.set_target_id(account.id);
        news.set_is_online(online);
        for (const wire::BuddyInfo& info : friendsOf(game, account))
            game.push(*game.accounts.byId(info.buddy_id()), news);
    });
    on.start([](Game& game, Account& account, wire::BuddyApplyListRspMsg& list) {
        if (account.computer()) return;
        for (const int n : {7, 19})  // two who have heard of the new manager
            *list.add_buddy_info() = describe(game, *game.accounts.byId((account.id + n) % computers + 1));
    });
    on.newDay([](Game& game, Account& account) {
        for (wire::BuddyInfo& info : friendsOf(game, account)) info.set_is_send(false);
    });

    on.request([](Visit& visit, const wire::BuddyListReqMsg&, wire::BuddyListRspMsg& answer) {
        for (wire::BuddyInfo& info : friendsOf(visit.game, visit.account)) describe(visit.game, info);
        answer = visit.part<wire::BuddyListRspMsg>();
    });
    on.request([](Visit& visit, const wire::BuddyApplyListReqMsg&, wire::BuddyApplyListRspMsg& answer) {
        answer = visit.part<wire::BuddyApplyListRspMsg>();
    });
    on.request([](Visit& visit, const wire::BuddyRecommendReqMsg&, wire::BuddyRecommendRspMsg& answer) {
        const auto stranger = [&](const Account& other) {
            return !find(friendsOf(visit.game, visit.account), other.id);
        };
        for (const Manager& other : Managers(visit.game).around(visit.account, recommended, stranger))
            *answer.add_buddy_info() = describe(visit.game, *other.account);
    });
    on.request([](Visit& visit, const wire::BuddyFindReqMsg& request, wire::BuddyFindRspMsg& answer) {
        for (const auto& [id, account] : visit.game.accounts.all())
            if (visit.game.part<wire::EnterGameRspMsg>(*account).user().nickname() == request.name()) {
                *answer.mutable_buddy_info() = describe(visit.game, *account);
                return;
            }
        throw Refusal{errors::NoSuchUser};
    });
    on.request([](Visit& visit, const wire::BuddyAddReqMsg& request, wire::BuddyAddRspMsg&) {
        apply(visit, target(visit, request.target_id()));
    });
    on.request([](Visit& visit, const wire::BuddyAffirmHandleReqMsg& request, wire::BuddyAffirmHandleRspMsg& answer) {
        Buddies& applicants = applicantsOf(visit.game, visit.account);
        *answer.mutable_target_id() = request.target_id();
        for (const std::int32_t id : request.target_id()) {
            if (!find(applicants, id)) continue;
            remove(applicants, id);
            Buddies& friends = friendsOf(visit.game, visit.account);
            if (request.handle_type() != accept || find(friends, id)) continue;
            Account& applicant = target(visit, id);
            if (isFull(visit.game, visit.account) || isFull(visit.game, applicant))
                answer.set_err_code(errors::FriendsFull);  // the applications are gone all the same
            else
                befriend(visit.game, visit.account, applicant);
        }
    });
    on.request([](Visit& visit, const wire::BuddyRemoveReqMsg& request, wire::BuddyRemoveRspMsg&) {
        Account& other = target(visit, request.target_id());
        for (const auto& [own, removed] : {std::pair(&visit.account, &other), std::pair(&other, &visit.account)}) {
            remove(friendsOf(visit.game, *own), removed->id);
            wire::BuddyRemovePushMsg news;
            news.set_target_id(removed->id);
            visit.game.push(*own, news);
        }
    });

    on.request([](Visit& visit, const wire::BuddySendEnergyReqMsg& request, wire::BuddySendEnergyRspMsg&) {
        for (const std::int32_t id : request.target_ids()) {
            wire::BuddyInfo* info = find(friendsOf(visit.game, visit.account), id);
            if (!info) throw Refusal{errors::NoSuchUser};
            if (info->is_send()) throw Refusal{errors::GivenAlready};
            info->set_is_send(true);
        }
        for (const std::int32_t id : request.target_ids()) {  // nobody gets anything from a refused request
            Account& other = target(visit, id);
            give(visit.game, visit.account, other);
            if (other.computer()) give(visit.game, other, visit.account);
        }
    });
    on.request([](Visit& visit, const wire::BuddyAcceptEnergyReqMsg& request, wire::BuddyAcceptEnergyRspMsg&) {
        for (const std::int32_t id : request.target_ids()) {
            wire::BuddyInfo* info = find(friendsOf(visit.game, visit.account), id);
            if (!info || info->is_accept()) throw Refusal{errors::TakenAlready};
            info->set_is_accept(true);
        }
        Belongings(visit).gain(std::vector{GoodsInfo(goods::Energy, std::uint32_t(gift * request.target_ids_size()))},
                               ObtainSource::BUDDY_ENERGY);
    });
});

}  // namespace
}  // namespace korvale::server
