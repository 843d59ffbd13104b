#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

namespace korvale {

// A player as the rules of line-ups see him.
struct LineupCandidate {
    std::int32_t srcID = 0;  // copies of one player share it; a line-up holds only one of them
    std::int32_t pos = 0;
    std::int32_t power = 0;
};

// The game's seven formations. An id is the numbers of defenders, midfielders and forwards; the eleven slots run
// from the forwards to the goalkeeper.
struct FormationLayout {
    static constexpr std::int32_t CF = 1, CM = 2, CB = 3, GK = 4;  // position codes
    static constexpr std::size_t slotCount = 11;

    template <class T>
    using Slots = std::array<T, slotCount>;

    static const char* getPosLabel(std::int32_t code);  // "CF"; null for no position
    static const char* getPosName(std::int32_t code);   // "前锋"

    static constexpr std::int32_t defaultFormation = 442;
    static constexpr std::array<std::int32_t, 7> getFormationIds() {
        return {defaultFormation, 451, 433, 343, 352, 541, 532};
    }
    static const Slots<std::int32_t>* getPositions(std::int32_t formID);  // null for an unknown formation
    static std::int32_t countPosition(std::int32_t formID, std::int32_t code);

    // Whether field players and free ones together can take every slot.
    static bool canFillFormation(std::int32_t formID, std::span<const LineupCandidate> field,
                                 std::span<const LineupCandidate> bench, std::span<const LineupCandidate> free);

    // The strongest players for each slot, as indexes into `field` followed by `free`.
    // bestLineup keeps the slots of the present line-up and gives nothing when it can't be bettered;
    // newLineup fills another formation and gives nothing when a slot would stay empty.
    using Lineup = std::optional<Slots<std::size_t>>;
    static Lineup bestLineup(std::int32_t formID, std::span<const LineupCandidate> field,
                             std::span<const LineupCandidate> free, std::span<const LineupCandidate> bench);
    static Lineup newLineup(std::int32_t formID, std::span<const LineupCandidate> field,
                            std::span<const LineupCandidate> free, std::span<const LineupCandidate> bench);
};

}  // namespace korvale
