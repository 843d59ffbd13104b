#pragma once

#include "data/match/Measures.h"

#include <array>
#include <cstdint>
#include <ranges>

// The course of matches, worked out from their terms alone: no tables, no accounts, no sockets.
namespace korvale::server::match {

// Sides by which arrays are indexed; nobody is none of them, and no slot.
inline constexpr int homeSide = 0, awaySide = 1, nobody = -1;

constexpr int otherSide(int side) {
    return 1 - side;
}

// Slots of a side follow each other, the goalkeeper's last.
constexpr int sideOf(int slot) {
    return slot / teamSlots;
}
constexpr int keeperOf(int side) {
    return side * teamSlots + teamSlots - 1;
}
constexpr bool isKeeper(int slot) {
    return slot == keeperOf(sideOf(slot));
}
constexpr auto slotsOf(int side) {
    return std::views::iota(side * teamSlots, keeperOf(side) + 1);
}
constexpr auto fieldOf(int side) {  // all but the goalkeeper
    return std::views::iota(side * teamSlots, keeperOf(side));
}

enum class Attitude : std::uint8_t { Balanced, Attacking, Defending };

// A team as far as it counts for the course.
struct Team {
    int formation = 442;
    double strength = 1;                     // against this very opponent
    Attitude attitude = Attitude::Balanced;  // counts in the score
    Attitude stance = attitude;              // shows where the lines stand

    bool operator==(const Team&) const = default;
};
using Teams = std::array<Team, 2>;

// The terms of a match: all that it depends on. Who changes his team at half-time changes the second half only.
struct MatchSetup {
    std::uint32_t seed = 0;
    std::array<Teams, 2> halves;

    bool operator==(const MatchSetup&) const = default;
};

}  // namespace korvale::server::match
