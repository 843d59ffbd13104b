#pragma once

#include <cstdint>

namespace korvale {

// What the stage of joy shines in: how good a thing is can be told by it from afar.
struct CelebrationLight {
    std::uint32_t colour = 0, deep = 0;  // of the light, and of the ribbon's ground
    int lamps = 5;
    bool rays = true;
    int confetti = 0;  // bits that fly when the best thing lands
    bool dim = false;  // nothing glows: it was a failure

    static CelebrationLight turf();  // for what has no quality
    // 1 to 5: as many lamps. 6 is for the evolved: five red ones, and no rays, which on red are a flag of war.
    static CelebrationLight quality(int of);
    static CelebrationLight failure();

    std::uint32_t pale(float white = 0.72f) const;  // the colour, mixed with so much white, unless it is dim
    friend bool operator==(const CelebrationLight&, const CelebrationLight&) = default;
};

}  // namespace korvale
