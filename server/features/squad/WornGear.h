#pragma once

#include "data/bags/EquipResultTips.h"

#include "account.pb.h"

#include <string>

// The gear of players: equipment and endorsement cards.
namespace korvale::server {

using Gear = EquipResultTips::Gear;
using GearList = google::protobuf::RepeatedPtrField<wire::AdditionInfo>;

// Worn gear stays in the bag; the player has a copy.
GearList& wornBy(wire::Player& player, Gear gear);
wire::AdditionInfo& pieceOf(wire::EnterGameRspMsg& state, Gear gear, const std::string& id);  // throws Refusal

}  // namespace korvale::server
