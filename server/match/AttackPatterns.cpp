/*
 * Holds the lists of attack patterns, one for each situation, and draws from them by weight.
 * draw() lowers the weight of kinds shown before, then mirrors and scatters a copy of the chosen
 * pattern. It changes no state itself: the history grows only through remember(), which has to be
 * called for each attack that should count.
 */
#include "server/match/AttackPatterns.h"

#include "server/match/Dice.h"

#include <algorithm>
#include <span>

namespace korvale::server::match {
namespace {

using enum Way;

// From the kick-off: wing cross, overlap, through ball, up-back-and-through, long shot, ball over the top, switch of
// play, cutting inside.
constexpr std::array<AttackPattern, 8> fromKickOff{{
    {{{{Feet, {-12, 6}}, {Feet, {5, 18}}, {Over, {29, 26}}, {Cross, {45, -2}}}}, 4, 0, 0.1f, true, false, 0.15f},
    {{{{Feet, {-12, 6}}, {Feet, {3, 20}}, {Run, {29, 28}}, {Cross, {45, 1}}}}, 4, 0, 0.1f, true, false, 0.15f},
    {{{{Feet, {-12, 5}}, {Feet, {4, -11}}, {Run, {38, 4}}}}, 3, 0, 0, false, false, 0.7f},
    {{{{Feet, {-12, -5}}, {Feet, {18, 2}}, {Feet, {10, -8}}, {Run, {38, 5}}}}, 4, 0, 0, false, false, 0.6f},
    {{{{Feet, {-12, 5}}, {Feet, {11, -12}}, {Carry, {27, -6}}}}, 3, 0, 0.035f, false, false, 0.2f},
    {{{{Feet, {-17, -6}}, {Over, {38, 9}}}}, 2, 0, 0, false, false, 0.6f},
    {{{{Feet, {-12, 8}}, {Feet, {-3, 22}}, {Over, {28, -25}}, {Carry, {37, -13}}}}, 4, 0, 0.08f, false, false, 0.4f},
    {{{{Feet, {-12, 5}}, {Feet, {4, 19}}, {Run, {26, 22}}, {Carry, {34, 13}}}}, 4, 0, 0.05f, false, false, 0.2f},
}};

// At most two waypoints each. The number after the waypoints must match how many are written, and
// the 0 after it is the kind, which draw() fills in. With nothing shown yet the weights add up to
// 2.01, so the first pattern has a chance of about 25%.
constexpr std::array<AttackPattern, 8> afterWinning{{
    {{{{Run, {38, 5}}}}, 1, 0, 0, false, false, 0.5f},
    {{{{Run, {27, 25}}, {Cross, {45, -2}}}}, 2, 0, 0.1f, true, false, 0.18f},
    {{{{Feet, {14, 22}}, {Cross, {45, 1}}}}, 2, 0, 0.1f, true, false, 0.1f},
    {{{{Feet, {16, -10}}, {Run, {38, 2}}}}, 2, 0, 0, false, false, 0.45f},
    {{{{Carry, {27, -5}}}}, 1, 0, 0.035f, false, false, 0.15f},
    {{{{Over, {38, -8}}}}, 1, 0, 0, false, false, 0.5f},
    {{{{Run, {25, 21}}, {Carry, {35, 11}}}}, 2, 0, 0.05f, false, false, 0.1f},
    {{{{Carry, {25, 4}}, {Carry, {39, 3}}}}, 2, 0, 0, false, false, 0.03f},
}};

// The pass or carry to the last waypoint loses the ball: in front of the own goal, under pressing, across the own half,
// in midfield, down the wing, with a long ball, by running into an opponent.
constexpr std::array<AttackPattern, 6> losing{{
    {{{{Feet, {-12, 6}}, {Feet, {-29, -8}}, {Feet, {-26, 12}}}}, 3, 0, 0, false, true, 1},
    {{{{Feet, {-20, 10}}, {Feet, {-25, -13}}}}, 2, 0, 0, false, false, 1},
    {{{{Feet, {-14, 6}}, {Feet, {-16, -11}}, {Feet, {-4, 5}}}}, 3, 0, 0, false, false, 1},
    {{{{Feet, {-14, 6}}, {Feet, {-22, 22}}, {Feet, {-10, 28}}}}, 3, 0, 0, false, false, 1},
    {{{{Feet, {-28, -6}}, {Over, {18, 8}}}}, 2, 0, 0, false, false, 2},
    {{{{Feet, {-18, 5}}, {Carry, {-7, -3}}}}, 2, 0, 0, false, false, 1},
}};

std::span<const AttackPattern> patternsFor(AttackStart moment) {
    if (moment == AttackStart::KickOff) return fromKickOff;
    if (moment == AttackStart::Won) return afterWinning;
    return losing;
}

// Must be greater than any index in the lists, or numbers of different situations would overlap.
constexpr int maxKinds = 16;

// Packs both into one number for the history: Losing with kind 3 gives 2 * 16 + 3 = 35, and 35 /
// 16 gives Losing back.
int numberOf(AttackStart moment, int kind) {
    return int(moment) * maxKinds + kind;
}

}  // namespace

AttackPattern AttackPatterns::draw(AttackStart moment, Dice& dice) const {
    const std::span<const AttackPattern> all = patternsFor(moment);
    // Limits each list to eight patterns.
    std::array<float, 8> weights{};
    float sum = 0;
    // The latest entry of the same situation, found from the back; entries of other situations may
    // be newer.
    const auto last =
        std::find_if(seen_.rbegin(), seen_.rend(), [&](int number) { return number / maxKinds == int(moment); });
    for (std::size_t i = 0; i < all.size(); ++i) {
        const auto at = std::find(seen_.rbegin(), seen_.rend(), numberOf(moment, int(i)));
        // Full weight if never shown, 0.15 if among the last two attacks of any situation,
        // otherwise 0.5. A through ball from the kick-off with weight 0.7 thus drops to 0.105
        // right after it was shown, and later rises to 0.35.
        weights[i] = at == seen_.rend() ? 1 : at - seen_.rbegin() < 2 ? 0.15f : 0.5f;
        // The same kind of turnover never happens twice in a row.
        if (moment == AttackStart::Losing && at != seen_.rend() && at == last) weights[i] = 0;
        weights[i] *= all[i].weight;
        sum += weights[i];
    }
    std::size_t kind = 0;
    // Walks through the weights until the drawn share is used up. With fresh turnovers the sum is
    // 7; a share of 0.5 leaves 3.5, three kinds take 1 each, and kind 3 is chosen. The bound keeps
    // the index in the list if rounding leaves a remainder.
    for (float left = dice.share() * sum; kind + 1 < all.size() && left >= weights[kind]; ++kind) left -= weights[kind];

    // A copy, as the changes below must not reach the constant list.
    AttackPattern pattern = all[kind];
    pattern.kind = std::int8_t(kind);
    pattern.lostBefore = lost_;
    // Patterns with a value of their own, such as the long shots with 0.035, keep it.
    if (pattern.shotFrom == 0) pattern.shotFrom = dice.between(0.13f, 0.38f);
    // Drawn once for all waypoints, so that a pattern changes wings as a whole and keeps its
    // shape.
    const float side = dice.chance(0.5f) ? 1.0f : -1.0f;
    for (Waypoint& waypoint : pattern.waypoints)
        waypoint.at = {waypoint.at.x + dice.about(2.5f), waypoint.at.z * side + dice.about(2.5f)};
    return pattern;
}

void AttackPatterns::remember(AttackStart moment, const AttackPattern& pattern, Vec end) {
    seen_.push_back(numberOf(moment, pattern.kind));
    // Mirrored in the same way as in AttackPattern::repeats(), so that a turnover on the other
    // wing counts as the same place.
    if (moment == AttackStart::Losing) lost_ = {end.x, std::abs(end.z)};
}

}  // namespace korvale::server::match
