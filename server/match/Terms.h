#pragma once

#include <array>
#include <cstdint>

// The course of matches, worked out from their terms alone: no tables, no accounts, no sockets.
namespace korvale::server::match {

// Sides and their slots count the home side first: slots 0 to 10 are its own, 11 to 21 the other's, each in the
// order of its formation with the goalkeeper last.
inline constexpr int homeSide = 0, awaySide = 1, nobody = -1;
inline constexpr int teamSize = 11, menCount = 22;

constexpr int sideOf(int slot) {
    return slot / teamSize;
}

enum class Attitude : std::uint8_t { Balanced, Attacking, Defending };

struct Team {
    int formation = 442;
    double strength = 1;                     // against this very opponent
    Attitude attitude = Attitude::Balanced;  // counts in the score
    Attitude stance = attitude;              // shows where the lines stand

    bool operator==(const Team&) const = default;
};
using Teams = std::array<Team, 2>;

// All that a match depends on. Who changes his team at half-time changes the second half only.
struct Terms {
    std::uint32_t seed = 0;
    std::array<Teams, 2> halves;

    bool operator==(const Terms&) const = default;
};

}  // namespace korvale::server::match
