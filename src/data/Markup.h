#pragma once

#include "data/ThemeColour.h"
#include "runtime/text/Markup.h"

#include <cstdint>
#include <string>
#include <string_view>

// Helpers that create markup texts.
namespace korvale {

std::string colorText(std::string_view markup, std::uint32_t rgb);  // wraps the text in a font tag
std::string highlight(std::string_view markup);                     // marks an important name or number
std::string highlight(std::int64_t number);
std::string haveNeed(std::int64_t have, std::int64_t need);  // "3/5", coloured by whether `have` is enough
using rt::escapeMarkup;

}  // namespace korvale
