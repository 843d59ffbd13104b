#pragma once

#include "data/bags/Gear.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/SmallTables.h"
#include "ui/cells/CellLook.h"

#include <memory>
#include <string>
#include <vector>

namespace korvale {

// An entry of the bag: a single player, piece of equipment or endorsement card, or a stack of equal items.
struct BagEntry {
    std::string id;
    GoodsInfo goods;  // as sent to the server for a sale
    PlayerPtr player{};
    std::shared_ptr<PlayerEquipInfo> equip{};
    std::shared_ptr<AdCardItemInfo> card{};

    CellLook look() const;
    std::string name() const;
    std::string qualityName() const;              // "D" to "S", "SS" for evolved players
    std::string heldText() const;                 // "拥有 52", or the level
    std::string describe() const;                 // markup; empty for entries whose values are shown instead
    std::vector<AttributeGrowth> growth() const;  // of gear
    std::int32_t quality() const;
    std::int32_t price() const;  // of one piece; 0: can't be sold
    bool isUpgraded() const;     // a trained player, or strengthened or refined gear

    static constexpr std::int32_t rare = quality::purple;  // lowest quality that needs a confirmation before a sale
};

// The entries of a tab of the bag, sorted.
std::vector<BagEntry> bagEntries(BagKind kind);

// Returns all common entries if `common` is set, and the rare ones from `selected`.
std::vector<int> commonSelection(const std::vector<BagEntry>& entries, const std::vector<int>& selected, bool common);

}  // namespace korvale
