#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// Reads the longest number at the start of a text: leading blanks, a sign, digits or 0x hex. The rest is ignored:
// "12.9" gives 12, "abc" nothing. Integers outside 32 bits wrap.
std::optional<std::int32_t> parseIntPrefix(std::string_view text);
std::optional<double> parseDoublePrefix(std::string_view text);

// Reads the whole text as a number, ignoring blanks around it. Empty if it isn't a number.
std::optional<std::int64_t> parseInt(std::string_view text);
std::optional<double> parseDouble(std::string_view text);

// Truncates toward zero and wraps to 32 bits. NaN and infinity give 0.
std::int32_t wrapInt(double value);

// Truncates toward zero and clamps to the 32-bit range; NaN gives 0. Use it for results computed from the numbers of
// servers and tables.
std::int32_t saturateToInt(double value);
inline std::int32_t saturatingAdd(std::int32_t a, std::int32_t b) {
    return saturateToInt(double(a) + double(b));
}

// The shortest decimal text that parses to the same number: 3, 0.1, 1e+21.
std::string shortest(double value);

// Reads a colour written as "#RRGGBB" or "0xRRGGBB". Shorter ones are plain hex numbers: "#ff" is 0x0000FF.
std::optional<std::uint32_t> colourValue(std::string_view text);

}  // namespace rt
