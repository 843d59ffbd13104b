#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// The player as the platform's records name him.
struct SdkRole {
    std::string userId, name;
    std::int32_t level;
    std::string VIP;
    std::string partyId;  // empty without a club
    std::string partyName;

    static SdkRole ofPlayer();  // throws before the game was entered
};

}  // namespace korvale
