#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace rt {

// The longest number at the start of a text: leading blanks, a sign, digits or 0x hex; the rest is ignored.
// "12.9" gives 12, "abc" nothing; what lies outside 32 bits wraps.
std::optional<std::int32_t> parseIntPrefix(std::string_view text);
std::optional<double> parseDoublePrefix(std::string_view text);

// The whole text as a number (blanks around it allowed), or nothing.
std::optional<std::int64_t> parseInt(std::string_view text);
std::optional<double> parseDouble(std::string_view text);

// Cuts toward zero and wraps to 32 bits; what is no number gives 0.
std::int32_t wrapInt(double value);

// Cuts toward zero, and to the largest or smallest there is; what is no number gives 0. For whatever is worked out from
// the numbers of servers and tables.
std::int32_t saturateToInt(double value);
inline std::int32_t saturatingAdd(std::int32_t a, std::int32_t b) {
    return saturateToInt(double(a) + double(b));
}

// The shortest decimal text that reads back as the same number: 3, 0.1, 1e+21.
std::string shortest(double value);

// A colour as "#RRGGBB", "0xRRGGBB" or with fewer digits, read as a number: "#ff" is 0x0000FF.
std::optional<std::uint32_t> colourValue(std::string_view text);

}  // namespace rt
