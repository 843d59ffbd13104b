/*
 * Maps the outcome of a celebration, such as a quality or a failure, to the colours and effects of
 * the stage. The factory functions fill in what differs from the defaults of the struct, and
 * pale() later derives lighter tints from the chosen colour.
 */
#include "ui/celebration/CelebrationLight.h"

#include "data/Goods.h"
#include "data/ThemeColour.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {
constexpr int fewPapers = 34, manyPapers = 56;
constexpr std::uint32_t turfRibbon = 0x0B6B45, darkRibbon = 0x1C2731;
constexpr struct {
    std::uint32_t colour, deep;
} qualities[]{{themeColour("q0"), themeColour("q0.deep")}, {themeColour("q1"), themeColour("q1.deep")},
              {themeColour("q2"), themeColour("q2.deep")}, {themeColour("q3"), themeColour("q3.deep")},
              {themeColour("q4"), themeColour("q4.deep")}, {themeColour("q5"), themeColour("q5.deep")},
              {themeColour("q6"), themeColour("q6.deep")}};
}  // namespace

CelebrationLight CelebrationLight::turf() {
    return {.colour = themeColour("turf"), .deep = turfRibbon};
}

CelebrationLight CelebrationLight::quality(int of) {
    using namespace korvale::quality;
    // Clamping keeps the index within the table: 0 is treated as 1, and values above `evolved` as
    // `evolved`.
    of = std::clamp(of, 1, evolved);
    return {.colour = qualities[of].colour,
            .deep = qualities[of].deep,
            .lamps = std::min(of, golden),
            .rays = of != evolved,
            .confetti = of < golden ? fewPapers : manyPapers};
}

CelebrationLight CelebrationLight::failure() {
    return {.colour = themeColour("text3"), .deep = darkRibbon, .rays = false, .dim = true};
}

std::uint32_t CelebrationLight::pale(float white) const {
    if (dim) return colour;
    std::uint32_t mixed = 0;
    // Mixes the channels separately: with `white` at 0.72, a part of 100 becomes 211.6, rounded to
    // 212.
    for (int shift = 0; shift < 24; shift += 8) {
        const auto part = float(colour >> shift & 255);
        mixed |= std::uint32_t(std::lround(std::lerp(part, 255.f, white))) << shift;
    }
    return mixed;
}

}  // namespace korvale
