#pragma once

#include "data/squad/PlayerInfo.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace korvale {

// The kinds of player upgrades.
enum class GrowthStep { Level, Star, Stage, Evolve, Surmount };

// The costs, conditions and results of player upgrades.
namespace GrowthRules {

inline constexpr std::int32_t maxEvolve = 6;

struct Needs {
    std::int32_t starCards = 0, stageCards = 0;
    std::int32_t players = 0;  // used up as material
    std::int32_t euro = 0;
    friend bool operator==(const Needs&, const Needs&) = default;
};

// The costs of the player's next upgrade. A level-up costs as much euro as the chosen cards give experience.
Needs needs(GrowthStep step, const PlayerInfo& player);

// The reason why an upgrade isn't possible: the server's error code and a text for the user. Code 0: it is possible.
struct Obstacle {
    std::int32_t code = 0;
    std::string_view text{};
    explicit operator bool() const { return code != 0; }
};
Obstacle obstacle(GrowthStep step, const PlayerInfo& player);

// Whether a card can be used as material for the player's upgrade.
bool canBeGiven(GrowthStep step, const PlayerInfo& card, const PlayerInfo& player);
// All cards of the club that can be used as material, in the order of the screens.
std::vector<PlayerPtr> materials(GrowthStep step, const PlayerInfo& player);

std::int32_t expOf(std::span<const PlayerPtr> cards);  // the experience from these cards, and their cost in euro

// Returns the player after the upgrade. `exp` is only used for a level-up.
PlayerInfo grown(GrowthStep step, PlayerInfo player, std::int32_t exp = 0);

}  // namespace GrowthRules
}  // namespace korvale
