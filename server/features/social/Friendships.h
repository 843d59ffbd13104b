#pragma once

#include "server/world/Game.h"

#include "social.pb.h"

#include <cstdint>

// Who is friends with whom, and how they tell each other.
namespace korvale::server {

using Buddies = google::protobuf::RepeatedPtrField<wire::BuddyInfo>;

Buddies& friendsOf(Game& game, Account& account);
wire::BuddyInfo* findBuddy(Buddies& buddies, std::int32_t id);  // null: there is none
void removeBuddy(Buddies& buddies, std::int32_t id);
bool hasAllFriends(Game& game, Account& account);  // as many as he can have

// An account as others see it. Gifts stay as they are in an entry that is brought up to date.
wire::BuddyInfo buddyOf(Game& game, const Account& account);
void renewBuddy(Game& game, wire::BuddyInfo& info);

void befriend(Game& game, Account& one, Account& other);
void unfriend(Game& game, Account& one, Account& other);

void giveEnergy(Game& game, const Account& from, Account& to);

}  // namespace korvale::server
