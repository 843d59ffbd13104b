#pragma once

#include "data/squad/PlayerInfo.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace korvale {

// The ways in which a player grows.
enum class GrowthStep { Level, Star, Stage, Evolve, Surmount };

// The rules of these steps: what each asks for, allows and brings.
namespace GrowthRules {

inline constexpr std::int32_t maxEvolve = 6;

struct Needs {
    std::int32_t starCards = 0, stageCards = 0;  // special items
    std::int32_t players = 0;                    // who are given away for it
    std::int32_t euro = 0;
    friend bool operator==(const Needs&, const Needs&) = default;
};

// The needs of the player's next step. A rise of his level costs what the chosen cards are worth.
Needs needs(GrowthStep step, const PlayerInfo& player);

// The reason why he can't take the step: the server's code, and words for him who asks. Without a code he can.
struct Obstacle {
    std::int32_t code = 0;
    std::string_view text{};
    explicit operator bool() const { return code != 0; }
};
Obstacle obstacle(GrowthStep step, const PlayerInfo& player);

// Whether a player or card may be given away for his step.
bool canBeGiven(GrowthStep step, const PlayerInfo& card, const PlayerInfo& player);
// The club's players and cards that can be, as they are listed.
std::vector<PlayerPtr> materials(GrowthStep step, const PlayerInfo& player);

std::int32_t expOf(std::span<const PlayerPtr> cards);  // what they bring, and cost in euro

// The player after the step; `exp` counts for his level alone.
PlayerInfo grown(GrowthStep step, PlayerInfo player, std::int32_t exp = 0);

}  // namespace GrowthRules
}  // namespace korvale
