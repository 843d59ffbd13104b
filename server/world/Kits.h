#pragma once

#include <cstdint>
#include <string_view>

// What teams wear, by the ids of the kits' table.
namespace korvale::server {

// Clubs of the computer wear the kit of the club whose name they have, or always the same one of all these kits.
std::int32_t kitOfClub(std::string_view name);

// What the guests wear: their own kit, unless it looks like the home side's from afar.
std::int32_t guestsKit(std::int32_t home, std::int32_t guests);

}  // namespace korvale::server
