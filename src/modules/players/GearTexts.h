#pragma once

#include "data/squad/Outfits.h"
#include "ui/image/PictureSlot.h"

#include <string>
#include <vector>

namespace korvale {

// The value of a piece as text: "1.9%" for an endorsement card, "123" for equipment.
std::string gearValueText(Outfits::Kind kind, double value);

// The level caps of a piece at the manager's level.
GearCaps capsOf(const GearPiece& piece);
// The next manager level that raises this cap of the piece; 0: none.
std::int32_t nextRiseOf(const GearPiece& piece, std::int32_t GearCaps::*cap);

// The extra bonus of a piece for certain players.
struct GearBonus {
    ExclusiveKind kind;
    std::string whom, attributes;
    bool active;  // the wearer qualifies for it
};
std::vector<GearBonus> exclusiveBonuses(const GearPiece& piece, const PlayerInfo* wearer);

// Shows the large image of a piece.
void showOnBench(PictureSlot& place, const GearPiece& piece);

}  // namespace korvale
