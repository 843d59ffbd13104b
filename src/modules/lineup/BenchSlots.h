#pragma once

#include "data/squad/PlayerInfo.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace korvale {

// A place on the bench as it is seen.
struct BenchSlotData {
    std::size_t index = 0;
    PlayerPtr player{};
    std::int32_t openLevel = 0;        // at which it opens; 0: it is open
    std::optional<double> vitality{};  // 0 to 1, in the super league

    friend bool operator==(const BenchSlotData&, const BenchSlotData&) = default;
};

// The seats of a bench while its screen is open: who comes takes the place that was tapped for him, and the others stay
// where they are.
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
