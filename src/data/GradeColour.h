/*
 * Maps a quality to one of the six theme colours q0 to q5, clamping others to the nearest end: -1
 * gives q0 and 9 gives q5.
 */
#pragma once

#include "data/ThemeColour.h"

#include <algorithm>
#include <array>
#include <cstdint>

namespace korvale {

// The colour of a quality's grade letter.
inline std::uint32_t gradeColour(std::int32_t quality) {
    constexpr std::array colours{themeColour("q0"), themeColour("q1"), themeColour("q2"),
                                 themeColour("q3"), themeColour("q4"), themeColour("q5")};
    return colours.at(std::size_t(std::clamp<std::int32_t>(quality, 0, colours.size() - 1)));
}

}  // namespace korvale
