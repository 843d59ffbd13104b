#pragma once

#include <cstdint>
#include <string_view>

// Selects the kits of teams, by ids of the kit table.
namespace korvale::server {

// The kit of a club of the game tables: the one of the club with this name, otherwise one selected by a hash of the
// name.
std::int32_t kitOfClub(std::string_view name);

// The away team's kit: its own, unless it looks too similar to the home team's.
std::int32_t guestsKit(std::int32_t home, std::int32_t guests);

}  // namespace korvale::server
