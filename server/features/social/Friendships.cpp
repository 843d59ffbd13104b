/*
 * Keeps a friend list for each account and pushes changes to the players concerned. A friendship
 * is two entries, one in either list, so befriend and unfriend run the same steps once for each
 * side. An entry holds a copied description of the other manager, which buddyOf fills in through
 * renewBuddy and later calls of renewBuddy refresh.
 */
#include "server/features/social/Friendships.h"

#include "data/social/FriendData.h"
#include "server/rivals/Managers.h"

#include <algorithm>
#include <utility>

namespace korvale::server {

Buddies& friendsOf(Game& game, Account& account) {
    return *game.part<wire::BuddyListRspMsg>(account).mutable_buddy_info();
}

// The pointer leads into the list itself, so changes made through it are kept. Don't use it after
// the entry has been removed.
wire::BuddyInfo* findBuddy(Buddies& buddies, std::int32_t id) {
    const auto at = std::ranges::find(buddies, id, &wire::BuddyInfo::buddy_id);
    return at == buddies.end() ? nullptr : &*at;
}

void removeBuddy(Buddies& buddies, std::int32_t id) {
    const auto at = std::ranges::find(buddies, id, &wire::BuddyInfo::buddy_id);
    if (at != buddies.end()) buddies.erase(at);
}

// Bots have no limit.
bool hasAllFriends(Game& game, Account& account) {
    return !account.isBot() && friendsOf(game, account).size() >= FriendData::maxFriends;
}

// The id must belong to an existing account, because the result of the lookup is used without a
// check.
void renewBuddy(Game& game, wire::BuddyInfo& info) {
    Account& account = *game.accounts.byId(info.buddy_id());
    Managers(game).describe(account).copyTo(info);
    info.set_is_online(account.isBot() || game.online(account));
}

wire::BuddyInfo buddyOf(Game& game, const Account& account) {
    wire::BuddyInfo info;
    info.set_buddy_id(account.id);
    info.set_is_accept(true);  // no pending gift
    renewBuddy(game, info);
    return info;
}

void befriend(Game& game, Account& one, Account& other) {
    // The first pass gives one the entry for other, the second the reverse. Neither the limit nor
    // an existing entry is checked here, so callers do that first.
    for (const auto& [own, added] : {std::pair(&one, &other), std::pair(&other, &one)}) {
        wire::BuddyPushRspMsg push;
        *push.mutable_buddy_info() = buddyOf(game, *added);
        *friendsOf(game, *own).Add() = push.buddy_info();
        // Settles an open application from the new friend; without one, nothing changes.
        removeBuddy(*game.part<wire::BuddyApplyListRspMsg>(*own).mutable_buddy_info(), added->id);
        game.push(*own, push);
    }
}

void unfriend(Game& game, Account& one, Account& other) {
    for (const auto& [own, gone] : {std::pair(&one, &other), std::pair(&other, &one)}) {
        removeBuddy(friendsOf(game, *own), gone->id);
        wire::BuddyRemovePushMsg push;
        push.set_target_id(gone->id);
        game.push(*own, push);
    }
}

void giveEnergy(Game& game, const Account& from, Account& to) {
    wire::BuddyInfo* entry = findBuddy(friendsOf(game, to), from.id);
    if (!entry) return;
    // False marks a gift as waiting, the opposite of what buddyOf sets for a new entry.
    entry->set_is_accept(false);
    wire::BuddySendEnergyPushMsg push;
    push.set_send_user_id(from.id);
    game.push(to, push);
}

}  // namespace korvale::server
