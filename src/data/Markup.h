#pragma once

#include "data/ThemeColour.h"
#include "runtime/text/Markup.h"

#include <cstdint>
#include <string>
#include <string_view>

// Texts for fields that show markup.
namespace korvale {

std::string colorText(std::string_view markup, std::uint32_t rgb);  // wrapped in a font tag of that colour
std::string highlight(std::string_view markup);                     // the name or the number that counts
std::string highlight(std::int64_t number);
std::string haveNeed(std::int64_t have, std::int64_t need);  // "3/5", coloured by whether it suffices
using rt::escapeMarkup;

}  // namespace korvale
