#pragma once

#include <cstdint>

namespace korvale {

// The colours and effects of the celebration stage, which show the quality of what is celebrated.
struct CelebrationLight {
    std::uint32_t colour = 0, deep = 0;  // of the light; of the ribbon's background
    int lamps = 5;
    bool rays = true;
    int confetti = 0;  // pieces thrown when the best goods land
    bool dim = false;  // no glow, for failures

    static CelebrationLight turf();  // for goods without a quality
    // 1 to 5 light as many lamps; 6, for evolved players, lights five red ones without rays.
    static CelebrationLight quality(int of);
    static CelebrationLight failure();

    std::uint32_t pale(float white = 0.72f) const;  // `colour` mixed with this fraction of white; unchanged if `dim`
    friend bool operator==(const CelebrationLight&, const CelebrationLight&) = default;
};

}  // namespace korvale
