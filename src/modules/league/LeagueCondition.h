#pragma once

#include "data/squad/LineupInfo.h"

#include <string>

namespace korvale {

// The power of a super league line-up, and how much of it is lost by fatigue.
struct LeagueCondition {
    explicit LeagueCondition(const LineupInfo& lineup);

    std::int32_t power, lost;
    double freshness;  // average of the eleven, 0 to 1

    std::string description() const;  // markup: "充沛"
};

}  // namespace korvale
