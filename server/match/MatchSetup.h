#pragma once

#include "data/match/Measures.h"

#include <array>
#include <cstdint>
#include <ranges>

// The match simulation. It depends on nothing but the MatchSetup: no tables, accounts or sockets.
namespace korvale::server::match {

// Sides are array indices. `nobody` is neither a side nor a slot.
inline constexpr int homeSide = 0, awaySide = 1, nobody = -1;

constexpr int otherSide(int side) {
    return 1 - side;
}

// The slots of a side are consecutive, the goalkeeper's is the last one.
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

// The properties of a team that influence the simulation.
struct Team {
    int formation = 442;
    double strength = 1;  // against this opponent
    Attitude attitude = Attitude::Balanced;

    bool operator==(const Team&) const = default;
};
using Teams = std::array<Team, 2>;

// Everything that a match depends on.
struct MatchSetup {
    std::uint32_t seed = 0;
    Teams teams;

    bool operator==(const MatchSetup&) const = default;
};

}  // namespace korvale::server::match
