#pragma once

#include "data/squad/LineupInfo.h"

#include <string>

namespace korvale {

// The power of a line-up of the super league, and how much of it the players lack because they are tired.
struct LeagueCondition {
    explicit LeagueCondition(const LineupInfo& lineup);

    std::int32_t power, lost;
    double freshness;  // of the eleven, 0 to 1

    std::string words() const;  // markup: "充沛"
};

}  // namespace korvale
