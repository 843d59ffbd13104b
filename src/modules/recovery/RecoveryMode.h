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
enum class RecoveryMode { RecyclePlayers, Retrain, RecycleGear, Rebirth };

// A player or a piece, whichever a tab is about.
struct RecoveryEntry {
    PlayerPtr player{};
    GearPiece piece{};

    const std::string& id() const { return player ? player->id : piece.id(); }
    CellLook look() const;
    std::string power() const;
};

namespace RecoveryRules {

constexpr bool takesPlayers(RecoveryMode work) {
    return work == RecoveryMode::RecyclePlayers || work == RecoveryMode::Retrain;
}
constexpr std::size_t most(RecoveryMode work) {  // at a time
    return work == RecoveryMode::RecyclePlayers || work == RecoveryMode::RecycleGear ? 4 : 1;
}

// The entries that can be chosen, the least valuable first.
std::vector<RecoveryEntry> candidates(RecoveryMode work);
// The goods that come back for all that was chosen.
std::vector<GoodsInfo> yield(RecoveryMode work, const std::vector<RecoveryEntry>& chosen);
std::int32_t price(RecoveryMode work, const RecoveryEntry& chosen);  // in diamonds

}  // namespace RecoveryRules
}  // namespace korvale
