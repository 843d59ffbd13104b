#pragma once

#include <cstdint>
#include <string_view>
#include <utility>

namespace korvale {

inline constexpr std::pair<std::string_view, std::uint32_t> themeColours[]{
#include "ThemeColours.inc"
};

// A colour by the name that skins know it by: themeColour("hi"). Those that art/theme.xml doesn't have don't compile.
consteval std::uint32_t themeColour(std::string_view name) {
    for (const auto& [known, rgb] : themeColours)
        if (known == name) return rgb;
    throw "the theme has no such colour";
}

// Of a count that suffices and a change for the better, or of the opposite.
constexpr std::uint32_t verdictColour(bool good) {
    return good ? themeColour("ok") : themeColour("bad");
}

}  // namespace korvale
