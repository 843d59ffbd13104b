#pragma once

#include "data/squad/Outfits.h"
#include "data/squad/RecycleRules.h"
#include "ui/cells/CellLook.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The modes of the screen, one for each tab.
enum class RecoveryMode { RecyclePlayers, Retrain, RecycleGear, Rebirth };

// A player or a piece of gear, depending on the tab.
struct RecoveryEntry {
    PlayerPtr player{};
    GearPiece piece{};

    bool isEmpty() const { return !player && !piece; }
    const std::string& id() const { return player ? player->id : piece.id(); }
    std::int32_t quality() const { return player ? player->config.quality : piece.quality(); }
    CellLook look() const;
    std::string power() const;
};

namespace RecoveryRules {

constexpr bool takesPlayers(RecoveryMode mode) {
    return mode == RecoveryMode::RecyclePlayers || mode == RecoveryMode::Retrain;
}
constexpr std::size_t maxSelected(RecoveryMode mode) {  // selected at once
    return mode == RecoveryMode::RecyclePlayers || mode == RecoveryMode::RecycleGear ? 4 : 1;
}

// The entries that can be selected, the least valuable first.
std::vector<RecoveryEntry> candidates(RecoveryMode mode);
// The candidates without rare ones. Within a quality, players whom a team photo would then lack are the last.
std::vector<RecoveryEntry> commonCandidates(RecoveryMode mode);
// Returns the players who haven't joined their team photo, and of whom the club has no copy without these entries.
std::vector<PlayerPtr> missedInPhotos(const std::vector<RecoveryEntry>& leaving);
// The goods received for the selected entries.
std::vector<GoodsInfo> yield(RecoveryMode mode, const std::vector<RecoveryEntry>& chosen);
std::int32_t price(RecoveryMode mode, const RecoveryEntry& chosen);  // in diamonds

}  // namespace RecoveryRules
}  // namespace korvale
