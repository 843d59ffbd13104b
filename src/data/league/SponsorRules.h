#pragma once

#include <cstdint>
#include <optional>

namespace korvale {

// The number of contracts with sponsors that may be signed each day.
inline constexpr std::int32_t contractsADay = 15;

// The diamonds that end a contract at once; they rise with each one signed today. Nothing for a length that no contract
// has.
inline std::optional<std::int32_t> earlyEndCost(std::int64_t length, std::int64_t left, std::int32_t contractsLeft) {
    constexpr std::int64_t hour = 3'600'000;
    const std::int64_t base = length == 12 * hour ? 210 : length == 8 * hour ? 130 : length == 4 * hour ? 90 : 0;
    if (base == 0) return {};
    const std::int64_t hours = left <= 0 ? 0 : (left + hour - 1) / hour, signedToday = contractsADay - contractsLeft;
    return std::int32_t(base * hours * (5 + signedToday) / 5);
}

}  // namespace korvale
