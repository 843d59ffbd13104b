#pragma once

#include "runtime/text/Markup.h"

#include <cstdint>
#include <string>
#include <string_view>

// Texts for fields that show markup.
namespace korvale {

std::string colorText(std::string_view markup, std::uint32_t rgb);  // wrapped in a font tag of that colour
using rt::escapeMarkup;

}  // namespace korvale
