#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Texts for fields that show markup.
namespace korvale {

std::string colorText(std::string_view markup, std::uint32_t rgb);  // wrapped in a font tag of that colour
std::string escapeMarkup(std::string_view text);  // for other players' names and words: never read as tags

}  // namespace korvale
