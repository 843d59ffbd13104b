#pragma once

#include "data/bags/EquipResultTips.h"
#include "server/world/RequestContext.h"

#include "account.pb.h"

#include <string>

// The pieces that players wear: equipment and endorsement cards.
namespace korvale::server {

using Gear = EquipResultTips::Gear;
using Pieces = google::protobuf::RepeatedPtrField<wire::AdditionInfo>;

// Worn pieces stay in the bag; the player has a copy.
Pieces& wornBy(wire::Player& player, Gear gear);
wire::AdditionInfo& pieceOf(wire::EnterGameRspMsg& state, Gear gear, const std::string& id);  // throws Refusal

}  // namespace korvale::server
