#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace korvale {

// Replaces the placeholders in a text of the guide: "#playername#" by the manager's name, "#player991404#" by that of
// the footballer with this id. Markup characters in names are escaped; unknown ids are replaced by nothing.
std::string fillGuideText(std::string_view markup, std::string_view manager,
                          const std::function<std::string(std::int32_t)>& nameOf);

}  // namespace korvale
