#include "data/social/FriendData.h"
#include "server/features/Feature.h"
#include "server/features/social/Friendships.h"
#include "server/rules/Limits.h"

// Energy that friends give each other, once a day. The computer's managers give back.
namespace korvale::server {
namespace {

constexpr std::int32_t gift = 2;

void give(RequestContext& visit, const wire::BuddySendEnergyReqMsg& request) {
    for (const std::int32_t id : request.target_ids()) {
        wire::BuddyInfo* info = findBuddy(friendsOf(visit.game, visit.account), id);
        if (!info) throw Refusal{errors::NoSuchUser};
        if (info->is_send()) throw Refusal{errors::GivenAlready};
        info->set_is_send(true);
        Account& other = *visit.game.accounts.byId(id);
        giveEnergy(visit.game, visit.account, other);
        if (other.isBot()) giveEnergy(visit.game, other, visit.account);
    }
}

// A day brings as much as from each friend once, however often friends are changed. What goes beyond that waits on.
void accept(RequestContext& visit, const wire::BuddyAcceptEnergyReqMsg& request) {
    DailyLimit limit(visit, "energy of friends");
    const std::int32_t room = FriendData::maxFriends - limit.used();
    if (room <= 0) throw Refusal{errors::FriendsEnergyTaken};
    std::int32_t taken = 0;
    for (const std::int32_t id : request.target_ids()) {
        wire::BuddyInfo* info = findBuddy(friendsOf(visit.game, visit.account), id);
        if (!info || info->is_accept()) throw Refusal{errors::TakenAlready};
        if (taken < room) {
            info->set_is_accept(true);
            ++taken;
        } else {
            wire::BuddySendEnergyPushMsg waits;  // the answer says that all are taken
            waits.set_send_user_id(id);
            visit.push(waits);
        }
    }
    limit.use(FriendData::maxFriends, taken);
    Inventory(visit).gain(goods::Energy, gift * taken, ObtainSource::BUDDY_ENERGY);
}

void beginDay(Game& game, Account& account) {
    for (wire::BuddyInfo& info : friendsOf(game, account)) info.set_is_send(false);
}

const Feature friendEnergy([](HandlerRegistry& on) {
    on.newDay(beginDay);
    on.request(give);
    on.request(accept);
});

}  // namespace
}  // namespace korvale::server
