#pragma once

#include "data/squad/Outfits.h"
#include "data/squad/RecycleRules.h"
#include "ui/cells/CellLook.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The work of each of the screen's four tabs.
enum class RecoveryWork { RecyclePlayers, Retrain, RecycleGear, Rebirth };

// A player or a piece, whichever a tab is about.
struct RecoveryEntry {
    PlayerPtr player{};
    GearPiece piece{};

    const std::string& id() const { return player ? player->id : piece.id(); }
    CellLook look() const;
    std::string power() const;
};

namespace RecoveryRules {

constexpr bool takesPlayers(RecoveryWork work) {
    return work == RecoveryWork::RecyclePlayers || work == RecoveryWork::Retrain;
}
constexpr std::size_t most(RecoveryWork work) {  // at a time
    return work == RecoveryWork::RecyclePlayers || work == RecoveryWork::RecycleGear ? 4 : 1;
}

// The entries that can be chosen, the least valuable first.
std::vector<RecoveryEntry> candidates(RecoveryWork work);
// The goods that come back for all that was chosen.
std::vector<GoodsInfo> yield(RecoveryWork work, const std::vector<RecoveryEntry>& chosen);
std::int32_t price(RecoveryWork work, const RecoveryEntry& chosen);  // in diamonds

}  // namespace RecoveryRules
}  // namespace korvale
