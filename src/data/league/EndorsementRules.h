#pragma once

#include "data/Goods.h"
#include "data/user/ServerClock.h"

#include <cstdint>
#include <optional>

// The rules of endorsements, as client and server know them: talks with other managers bring pieces of contracts,
// sponsors take stars for some hours.
namespace korvale {

inline constexpr std::int32_t talkStamina = 2;   // for one talk
inline constexpr std::int32_t safetyPrice = 20;  // diamonds, for some time without talks that others begin

enum SponsorState : std::int32_t { SponsorOpen, SponsorFree, SponsorRunning, SponsorOver, SponsorLocked };
enum class RewardTime : std::int32_t { AtTheEnd = 1, Early };

inline constexpr std::int32_t starQuality = quality::golden;  // of players whom sponsors take
inline constexpr std::int32_t contractsADay = 15;
inline constexpr std::int64_t contractStep = 4 * ServerClock::hour;  // contracts last one of these, two or three

// The diamonds that end a contract at once; they rise with each one signed today. Nothing for a length that no contract
// has.
inline std::optional<std::int32_t> earlyEndCost(std::int64_t length, std::int64_t left, std::int32_t contractsLeft) {
    constexpr std::int64_t hourly[] = {90, 130, 210};  // by the contract's length
    if (length <= 0 || length % contractStep != 0 || length > std::ssize(hourly) * contractStep) return {};
    const std::int64_t hours = left <= 0 ? 0 : (left + ServerClock::hour - 1) / ServerClock::hour;
    const std::int64_t signedToday = contractsADay - contractsLeft;
    return std::int32_t(hourly[length / contractStep - 1] * hours * (5 + signedToday) / 5);
}

}  // namespace korvale
