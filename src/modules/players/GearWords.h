#pragma once

#include "data/squad/Outfits.h"
#include "ui/image/PictureSlot.h"

#include <string>
#include <vector>

namespace korvale {

// The value of a piece: "1.9%" of a card, "123" of equipment.
std::string gearValueText(Outfits::Kind kind, double value);

// How far the manager's level lets a piece grow.
GearCaps capsOf(const GearPiece& piece);

// What a piece does on top for whom it is made for.
struct GearBonus {
    ExclusiveKind kind;
    std::string whom, attributes;
    bool active;  // for who wears it
};
std::vector<GearBonus> exclusiveBonuses(const GearPiece& piece, const PlayerInfo* wearer);

// The piece on the kit man's bench, as large as can be.
void showOnBench(PictureSlot& place, const GearPiece& piece);

}  // namespace korvale
