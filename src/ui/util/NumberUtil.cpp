/*
 * Formats numbers for display, with large ones shortened to units of 10,000 (万) or 100,000,000
 * (亿).
 */
#include "ui/util/NumberUtil.h"

#include "runtime/base/Numbers.h"

#include <fmt/format.h>

#include <array>
#include <cstdlib>

namespace korvale {

std::string NumberUtil::formatWan(std::int64_t number, std::string_view unit) {
    constexpr std::int64_t wan = 10'000;
    if (std::abs(number) < wan) return std::to_string(number);
    // The sign comes from the whole part alone, so the decimal is taken from the absolute value:
    // -12345 gives -1 and 2, "-1.2万".
    const std::int64_t tenth = std::abs(number) / (wan / 10) % 10;
    return tenth == 0 ? fmt::format("{}{}", number / wan, unit) : fmt::format("{}.{}{}", number / wan, tenth, unit);
}

std::string NumberUtil::formatMoney(std::uint32_t amount) {
    constexpr std::uint32_t wan = 10'000;
    if (amount < 1000 * wan) return std::to_string(amount);
    if (amount < wan * wan) return formatWan(amount);
    // From 100 million on, the rest below 10,000 is taken off so that no decimal appears.
    if (amount < 10 * wan * wan) return formatWan(amount - amount % wan);
    // Divides by 10,000 here and once more in formatWan(): 1250000000 becomes 125000, then
    // "12.5亿".
    return formatWan(amount / wan, "亿");
}

std::string NumberUtil::chineseDigit(int digit) {
    constexpr std::array digits{"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    return digit >= 0 && digit < int(digits.size()) ? digits[std::size_t(digit)] : "";
}

std::string NumberUtil::toFixed(double number, int decimals) {
    return fmt::format("{:.{}f}", number, decimals);
}

std::string NumberUtil::signedText(double number) {
    return (number > 0 ? "+" : "") + rt::shortest(number);
}

}  // namespace korvale
