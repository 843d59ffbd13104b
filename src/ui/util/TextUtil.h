#pragma once

#include "data/Markup.h"

#include <span>
#include <string>
#include <string_view>

// Formats texts. Lengths are in characters.
namespace korvale::TextUtil {

enum class Side { Left, Right };  // alignment of the text
std::string pad(std::string_view text, std::size_t width, std::string_view fill = "0", Side side = Side::Right);
std::string trim(std::string_view text);  // removes spaces at both ends

// These add markup; see also colorText and escapeMarkup.
std::string linkText(std::string_view markup, std::string_view event);
std::string underlineText(std::string_view markup);

std::string replaceAll(std::string text, std::string_view what, std::string_view with);
// Replaces until none is left: "\n\n" by "\n" removes all empty lines. If `with` contains `what`, replaces only once.
std::string replaceRepeatedly(std::string text, std::string_view what, std::string_view with);

// Fills placeholders: for the value 7, "{0}" becomes "7", "{0:3}" "007" and "{0:-3}" "700".
std::string substitute(std::string_view text, std::span<const std::string> values);

// If the text has more than `limit` bytes in a double-byte encoding, returns its first limit / 2 characters.
std::string clipText(std::string_view text, std::size_t limit = 2);

}  // namespace korvale::TextUtil
