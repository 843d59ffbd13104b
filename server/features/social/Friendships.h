#pragma once

#include "server/world/Game.h"

#include "social.pb.h"

#include <cstdint>

// Changes to friend lists, with the messages to both sides.
namespace korvale::server {

using Buddies = google::protobuf::RepeatedPtrField<wire::BuddyInfo>;

Buddies& friendsOf(Game& game, Account& account);
wire::BuddyInfo* findBuddy(Buddies& buddies, std::int32_t id);  // null: not in the list
void removeBuddy(Buddies& buddies, std::int32_t id);
bool hasAllFriends(Game& game, Account& account);  // whether the friend list is full

// buddyOf() creates a list entry; renewBuddy() updates one, except for its gifts.
wire::BuddyInfo buddyOf(Game& game, const Account& account);
void renewBuddy(Game& game, wire::BuddyInfo& info);

void befriend(Game& game, Account& one, Account& other);
void unfriend(Game& game, Account& one, Account& other);

void giveEnergy(Game& game, const Account& from, Account& to);

}  // namespace korvale::server
