#pragma once

#include "data/Goods.h"
#include "data/user/ServerClock.h"

#include <cstdint>
#include <optional>

// The rules of endorsements, shared by client and server. Talks with other managers win pieces of contracts; sponsors
// hire stars for some hours.
namespace korvale {

inline constexpr std::int32_t talkStamina = 2;   // per talk
inline constexpr std::int32_t safetyPrice = 20;  // diamonds for a period without talks against the player

enum SponsorState : std::int32_t { SponsorOpen, SponsorFree, SponsorRunning, SponsorOver, SponsorLocked };
enum class RewardTime : std::int32_t { AtTheEnd = 1, Early };

inline constexpr std::int32_t starQuality = quality::golden;  // the lowest quality that sponsors accept
inline constexpr std::int32_t contractsADay = 15;
inline constexpr std::int64_t contractStep = 4 * ServerClock::hour;  // a contract lasts one, two or three of these

// The diamonds for ending a contract early, which rise with each contract signed today. Nothing if no contract has this
// length.
inline std::optional<std::int32_t> earlyEndCost(std::int64_t length, std::int64_t left, std::int32_t contractsLeft) {
    constexpr std::int64_t hourly[] = {90, 130, 210};  // by the length of the contract
    if (length <= 0 || length % contractStep != 0 || length > std::ssize(hourly) * contractStep) return {};
    const std::int64_t hours = left <= 0 ? 0 : (left + ServerClock::hour - 1) / ServerClock::hour;
    const std::int64_t signedToday = contractsADay - contractsLeft;
    return std::int32_t(hourly[length / contractStep - 1] * hours * (5 + signedToday) / 5);
}

}  // namespace korvale
