#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace korvale {

// The colours of a bond's line. Of one that isn't complete, the members who are there stand out.
struct FetterColours {
    std::uint32_t active, inactive, present;
};

// The bonds that a player gains by, each a line of markup: "【name】 members  what it gives". Empty: he has none. A
// bond is active where all its members are present. Where lines are short, a break between both parts keeps them
// readable.
std::string fetterLines(std::int32_t playerId, std::span<const std::int32_t> present, const FetterColours& colours,
                        std::string_view between = "  ");

}  // namespace korvale
