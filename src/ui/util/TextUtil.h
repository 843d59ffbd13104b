#pragma once

#include "data/Markup.h"

#include <span>
#include <string>
#include <string_view>

// Texts made ready to be shown. Lengths count letters.
namespace korvale::TextUtil {

enum class Side { Left, Right };  // where the text stands in its width
std::string pad(std::string_view text, std::size_t width, std::string_view fill = "0", Side side = Side::Right);
std::string trim(std::string_view text);  // of blanks at both ends

// Markup; see also colorText and escapeMarkup.
std::string linkText(std::string_view markup, std::string_view event);
std::string underlineText(std::string_view markup);

std::string replaceAll(std::string text, std::string_view what, std::string_view with);
// Until none is left: "\n\n" by "\n" makes one line break of many. `with` doesn't hold `what`.
std::string replaceRepeatedly(std::string text, std::string_view what, std::string_view with);

// "{0}" takes the first value, "{0:3}" the same as "007", "{0:-3}" as "700".
std::string substitute(std::string_view text, std::span<const std::string> values);

// Cut to as many letters as half the limit when the text has more bytes in the Chinese encoding.
std::string clipText(std::string_view text, std::size_t limit = 2);

}  // namespace korvale::TextUtil
