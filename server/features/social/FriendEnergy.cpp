#include "data/social/FriendData.h"
#include "server/features/Feature.h"
#include "server/features/social/Friendships.h"
#include "server/rules/Limits.h"

// Energy that friends give each other, once a day. The computer's managers give back.
namespace korvale::server {
namespace {

constexpr std::int32_t gift = 2;

void give(Visit& visit, const wire::BuddySendEnergyReqMsg& request) {
    for (const std::int32_t id : request.target_ids()) {
        wire::BuddyInfo* info = findBuddy(friendsOf(visit.game, visit.account), id);
        if (!info) throw Refusal{errors::NoSuchUser};
        if (info->is_send()) throw Refusal{errors::GivenAlready};
        info->set_is_send(true);
        Account& other = *visit.game.accounts.byId(id);
        giveEnergy(visit.game, visit.account, other);
        if (other.computer()) giveEnergy(visit.game, other, visit.account);
    }
}

void accept(Visit& visit, const wire::BuddyAcceptEnergyReqMsg& request) {
    for (const std::int32_t id : request.target_ids()) {
        wire::BuddyInfo* info = findBuddy(friendsOf(visit.game, visit.account), id);
        if (!info || info->is_accept()) throw Refusal{errors::TakenAlready};
        info->set_is_accept(true);
    }
    // As much as from each friend once, however often friends are changed.
    DailyLimit(visit, "energy of friends")
        .use(FriendData::mostFriends, request.target_ids_size(), errors::FriendsEnergyTaken);
    Belongings(visit).gain(goods::Energy, gift * request.target_ids_size(), ObtainSource::BUDDY_ENERGY);
}

void beginDay(Game& game, Account& account) {
    for (wire::BuddyInfo& info : friendsOf(game, account)) info.set_is_send(false);
}

const Feature friendEnergy([](Replies& on) {
    on.newDay(beginDay);
    on.request(give);
    on.request(accept);
});

}  // namespace
}  // namespace korvale::server
