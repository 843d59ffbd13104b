#pragma once

#include "runtime/display/Colour.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

enum class Align { Left, Centre, Right };

// A thin outline that keeps text readable on pictures.
struct Glow {
    Colour colour{0x000000, 1};
    float width = 1.5f;
    friend bool operator==(const Glow&, const Glow&) = default;
};

struct TextStyle {
    std::string font{};  // a name in Fonts; unknown names give the first font
    float size = 20;
    Colour colour{0xFFFFFF, 1};
    bool bold = false;
    bool underline = false, strike = false;
    Align align = Align::Left;
    float lineHeight = 0;  // 0: the font's line height
    std::optional<Glow> glow{};
    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// Text with styles. A line feed ends a line; a run extends to the start of the next one.
struct StyledText {
    struct Run {
        std::size_t begin = 0;
        TextStyle style;
        std::string link;  // emitted when clicked; empty: no link
    };
    std::u32string letters;
    std::vector<Run> runs;  // never empty, the first one begins at 0

    StyledText(std::string_view text, const TextStyle& style);
    const Run& runAt(std::size_t letter) const;
    std::size_t endOf(const Run& run) const { return &run == &runs.back() ? letters.size() : (&run + 1)->begin; }
};

}  // namespace rt
