#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

namespace korvale {

// The steps of a new account on its way into the game.
struct NewbieStepEnum {
    static constexpr std::int32_t Nameless = 0;                                       // has neither name nor portrait
    static constexpr std::int32_t Plot = 10;                                          // has not founded its club
    static constexpr std::int32_t FirstHalf = 20, HalfReplace = 30, SecondHalf = 40;  // its first match
    static constexpr std::int32_t Scout = 50, ReplacePlayer = 60, FirstFight = 70, UpPlayerLv = 80, FightTwo = 90;
    static constexpr std::int32_t Done = 120;

    static constexpr std::int32_t foundingFund = 1150;  // diamonds, for a home, a first star and the rest

    // Those that the guide leads through, one after the other.
    static constexpr std::array road{Plot, FirstHalf, SecondHalf, Scout, ReplacePlayer, UpPlayerLv, FightTwo, Done};
    static constexpr std::int32_t after(std::int32_t step) {
        const auto next = std::ranges::upper_bound(road, step);
        return next == road.end() ? Done : *next;
    }
};

}  // namespace korvale
