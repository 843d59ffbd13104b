#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

namespace korvale {

// The data of a player that the line-up rules need.
struct LineupCandidate {
    std::int32_t srcID = 0;  // shared by copies of a player; only one copy can be in a line-up
    std::int32_t pos = 0;
    std::int32_t power = 0;
};

// The game's seven formations. The digits of an id are the numbers of defenders, midfielders and forwards. The eleven
// slots are ordered from the forwards to the goalkeeper.
struct FormationLayout {
    static constexpr std::int32_t CF = 1, CM = 2, CB = 3, GK = 4;  // position codes
    static constexpr std::size_t slotCount = 11;

    template <class T>
    using Slots = std::array<T, slotCount>;

    static const char* getPosLabel(std::int32_t code);  // "CF"; null for an unknown code
    static const char* getPosName(std::int32_t code);   // "前锋"

    static constexpr std::int32_t defaultFormation = 442;
    static constexpr std::array<std::int32_t, 7> getFormationIds() {
        return {defaultFormation, 451, 433, 343, 352, 541, 532};
    }
    static const Slots<std::int32_t>* getPositions(std::int32_t formID);  // null for an unknown formation
    static std::int32_t countPosition(std::int32_t formID, std::int32_t code);

    // Whether the players in `field` and `free` can fill all slots. Copies of bench players don't count.
    static bool canFillFormation(std::int32_t formID, std::span<const LineupCandidate> field,
                                 std::span<const LineupCandidate> free, std::span<const LineupCandidate> bench);

    // The strongest players for each slot, as indexes into `field` followed by `free`.
    // bestLineup replaces only the weaker players of the current line-up, and returns nothing if there are none.
    // newLineup fills another formation, and returns nothing if a slot can't be filled.
    using Lineup = std::optional<Slots<std::size_t>>;
    static Lineup bestLineup(std::int32_t formID, std::span<const LineupCandidate> field,
                             std::span<const LineupCandidate> free, std::span<const LineupCandidate> bench);
    static Lineup newLineup(std::int32_t formID, std::span<const LineupCandidate> field,
                            std::span<const LineupCandidate> free, std::span<const LineupCandidate> bench);
};

}  // namespace korvale
