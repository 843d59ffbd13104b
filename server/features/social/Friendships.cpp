#include "server/features/social/Friendships.h"

#include "data/social/FriendData.h"
#include "server/rivals/Managers.h"

#include <algorithm>
#include <utility>

namespace korvale::server {

Buddies& friendsOf(Game& game, Account& account) {
    return *game.part<wire::BuddyListRspMsg>(account).mutable_buddy_info();
}

wire::BuddyInfo* findBuddy(Buddies& buddies, std::int32_t id) {
    const auto at = std::ranges::find(buddies, id, &wire::BuddyInfo::buddy_id);
    return at == buddies.end() ? nullptr : &*at;
}

void removeBuddy(Buddies& buddies, std::int32_t id) {
    const auto at = std::ranges::find(buddies, id, &wire::BuddyInfo::buddy_id);
    if (at != buddies.end()) buddies.erase(at);
}

// The computer's managers are friends with everybody.
bool hasAllFriends(Game& game, Account& account) {
    return !account.isBot() && friendsOf(game, account).size() >= FriendData::maxFriends;
}

void renewBuddy(Game& game, wire::BuddyInfo& info) {
    Account& account = *game.accounts.byId(info.buddy_id());
    Managers(game).describe(account).copyTo(info);
    info.set_is_online(account.isBot() || game.online(account));
}

wire::BuddyInfo buddyOf(Game& game, const Account& account) {
    wire::BuddyInfo info;
    info.set_buddy_id(account.id);
    info.set_is_accept(true);  // no gift waits
    renewBuddy(game, info);
    return info;
}

void befriend(Game& game, Account& one, Account& other) {
    for (const auto& [own, added] : {std::pair(&one, &other), std::pair(&other, &one)}) {
        wire::BuddyPushRspMsg news;
        *news.mutable_buddy_info() = buddyOf(game, *added);
        *friendsOf(game, *own).Add() = news.buddy_info();
        removeBuddy(*game.part<wire::BuddyApplyListRspMsg>(*own).mutable_buddy_info(), added->id);
        game.push(*own, news);
    }
}

void unfriend(Game& game, Account& one, Account& other) {
    for (const auto& [own, gone] : {std::pair(&one, &other), std::pair(&other, &one)}) {
        removeBuddy(friendsOf(game, *own), gone->id);
        wire::BuddyRemovePushMsg news;
        news.set_target_id(gone->id);
        game.push(*own, news);
    }
}

void giveEnergy(Game& game, const Account& from, Account& to) {
    wire::BuddyInfo* entry = findBuddy(friendsOf(game, to), from.id);
    if (!entry) return;
    entry->set_is_accept(false);
    wire::BuddySendEnergyPushMsg news;
    news.set_send_user_id(from.id);
    game.push(to, news);
}

}  // namespace korvale::server
