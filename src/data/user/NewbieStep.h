#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace korvale {

// The steps of the guide for new accounts.
struct NewbieStepEnum {
    static constexpr std::int32_t Nameless = 0;  // the account has neither a name nor a portrait
    static constexpr std::int32_t Plot = 10;     // the club isn't founded yet
    static constexpr std::int32_t FirstHalf = 20, HalfReplace = 30, SecondHalf = 40;  // the first match
    static constexpr std::int32_t Scout = 50, ReplacePlayer = 60, FirstFight = 70, UpPlayerLv = 80, FightTwo = 90;
    static constexpr std::int32_t Done = 120;

    static constexpr std::int32_t foundingFund = 1150;  // diamonds, spent in the founding scene

    // The steps in the order of the guide.
    static constexpr std::array road{Plot, FirstHalf, SecondHalf, Scout, ReplacePlayer, UpPlayerLv, FightTwo, Done};
    static constexpr std::int32_t after(std::int32_t step) {
        const auto next = std::ranges::upper_bound(road, step);
        return next == road.end() ? Done : *next;
    }
};

}  // namespace korvale
