#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// The player's data in the platform's records.
struct SdkRole {
    std::string userId, name;
    std::int32_t level;
    std::string VIP;
    std::string partyId;  // empty without a club
    std::string partyName;

    static SdkRole ofPlayer();  // throws before the player has entered the game
};

}  // namespace korvale
