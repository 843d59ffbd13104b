#pragma once

#include "data/bags/Gear.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/SmallTables.h"
#include "ui/cells/CellLook.h"

#include <memory>
#include <string>
#include <vector>

namespace korvale {

// An entry of the bag: a player, a piece of equipment or an endorsement card by itself, or a kind of things with their
// number.
struct BagEntry {
    std::string id;
    GoodsInfo goods;  // as it is sold
    PlayerPtr player{};
    std::shared_ptr<PlayerEquipInfo> equip{};
    std::shared_ptr<AdCardItemInfo> card{};

    CellLook look() const;
    std::string name() const;
    std::string qualityName() const;              // "D" to "S", "SS" for evolved players
    std::string heldText() const;                 // "拥有 52", or the level
    std::string describe() const;                 // markup; nothing for what is told by its values
    std::vector<AttributeGrowth> growth() const;  // of what players wear
    std::int32_t quality() const;
    std::int32_t price() const;  // of one; 0: nobody buys it

    static constexpr std::int32_t rare = quality::purple;  // the quality from which a sale is asked about
};

// The entries of a pocket of the bag, in its order.
std::vector<BagEntry> bagEntries(BagKind kind);

// The common ones of what may be sold together, and those rare ones that were chosen by hand.
std::vector<int> commonSelection(const std::vector<BagEntry>& entries, const std::vector<int>& selected, bool common);

}  // namespace korvale
