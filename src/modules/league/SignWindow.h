#pragma once

#include <cstdint>
#include <string>

namespace korvale {

class HButton;

// The sign-up period of the super league: whether it is open, and the remaining time as text.
struct SignWindow {
    SignWindow();
    void show(HButton& sign) const;  // updates the sign-up button

    bool open = false;
    std::string time, mark;  // "01: 02: 05" and "后截止"
};

// "01: 02: 05", or "02: 05" within an hour.
std::string leagueTime(std::int64_t seconds);

}  // namespace korvale
