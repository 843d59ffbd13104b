#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// Whether the player may use a function. This depends on his level, the weekday, his career and completed guides.
bool isFunctionOpen(std::string_view functionId);

// Returns the function that the level-up popup offers at a level, or an empty string.
std::string getOpenedAtLevel(std::int32_t level);

}  // namespace korvale
