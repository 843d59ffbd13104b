#pragma once

#include <cstdint>
#include <string>

namespace korvale {

class HButton;

// The time in which clubs can sign up for the super league: whether it is on, and how that is told.
struct SignWindow {
    SignWindow();
    void show(HButton& sign) const;  // a club signs up once

    bool open = false;
    std::string time, mark;  // "01: 02: 05" and "后截止"
};

// "01: 02: 05", or "02: 05" within an hour.
std::string leagueTime(std::int64_t seconds);

}  // namespace korvale
