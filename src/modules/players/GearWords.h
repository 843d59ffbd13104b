#pragma once

#include "data/squad/Outfits.h"

#include <cstdint>
#include <string>

namespace korvale {

// The value of a piece: "1.9%" of a card, "123" of equipment.
std::string gearValueText(Outfits::Kind kind, double value);

// How far the manager's level lets a piece grow.
GearCaps capsOf(const GearPiece& piece);

// The bonus of a piece for whom it is made for, as markup; what counts for its wearer is yellow.
std::string exclusiveText(const GearPiece& piece, const PlayerInfo* wearer);

}  // namespace korvale
