#pragma once

#include "data/squad/PlayerInfo.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace korvale {

// A slot on the bench, as displayed.
struct BenchSlotData {
    std::size_t index = 0;
    PlayerPtr player{};
    std::int32_t openLevel = 0;        // manager level that unlocks it; 0: unlocked
    std::optional<double> vitality{};  // 0 to 1, only in the super league

    friend bool operator==(const BenchSlotData&, const BenchSlotData&) = default;
};

// Keeps the order of the bench stable while its screen is open: a new player takes the slot that was tapped, and the
// others stay in theirs.
class BenchSlots {
public:
    static constexpr std::size_t count = 8;

    void prefer(std::size_t slot) { preferred_ = slot; }
    void take(const std::vector<PlayerPtr>& bench);

    std::vector<BenchSlotData> slots(std::int32_t managerLevel, bool superLeague) const;

private:
    std::array<PlayerPtr, count> players_;
    std::size_t preferred_ = 0;
};

}  // namespace korvale
