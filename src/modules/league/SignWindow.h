#pragma once

#include "data/league/PVPLeagueData.h"

#include <string>

namespace korvale {

// Whether clubs can sign up for the super league now, and how that is told.
struct SignWindow {
    SignWindow();

    bool open = false;
    std::string time, mark;  // "01: 02: 05", "后截止"
};

// "01: 02: 05", or "02: 05" within an hour.
std::string leagueTime(std::int64_t seconds);

}  // namespace korvale
