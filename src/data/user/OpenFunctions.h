#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// True once the player may use a function. His level, the weekday, his career and the guides that he has walked through
// decide.
bool isFunctionOpen(std::string_view functionId);

// The function that the level-up popup opens at a level, or empty.
std::string getOpenedAtLevel(std::int32_t level);

}  // namespace korvale
