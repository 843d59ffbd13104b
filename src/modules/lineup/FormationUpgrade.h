#pragma once

#include <array>
#include <cstdint>
#include <string>

namespace korvale {

// Display texts of a formation's effects at a level and at the next one.
struct FormationTexts {
    FormationTexts(std::int32_t formID, std::int32_t level);

    struct Change {
        std::string now, next;
    };
    Change name;
    std::array<Change, 3> additions;  // three attributes each, the smallest addition first
    struct Target {
        std::int32_t formID = 0;  // 0: none
        std::string name;
        Change loses;
    };
    std::array<Target, 2> targets;  // the formations that it counters
};

}  // namespace korvale
