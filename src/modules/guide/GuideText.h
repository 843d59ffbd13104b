#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace korvale {

// Markup of the guide with the names in it: "#playername#" is the manager's, "#player991404#" that of a footballer,
// whom `nameOf` finds. Names are shown as they are, whatever they hold; whoever isn't known leaves no gap.
std::string fillGuideText(std::string_view markup, std::string_view manager,
                          const std::function<std::string(std::int32_t)>& nameOf);

}  // namespace korvale
