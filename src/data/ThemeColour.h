#pragma once

#include <cstdint>
#include <string_view>
#include <utility>

namespace korvale {

inline constexpr std::pair<std::string_view, std::uint32_t> themeColours[]{
#include "ThemeColours.inc"
};

// Returns a colour of art/theme.xml by its name: themeColour("hi"). Unknown names don't compile.
consteval std::uint32_t themeColour(std::string_view name) {
    for (const auto& [known, rgb] : themeColours)
        if (known == name) return rgb;
    throw "the theme has no such colour";
}

// The colour of a sufficient count or an improvement, or of the opposite.
constexpr std::uint32_t verdictColour(bool good) {
    return good ? themeColour("ok") : themeColour("bad");
}

}  // namespace korvale
