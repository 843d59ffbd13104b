/*
 * Wraps texts in font tags for the rich text display. The text is inserted as it is, so markup
 * inside it stays active.
 */
#include "data/Markup.h"

#include <fmt/format.h>

namespace korvale {

std::string colorText(std::string_view markup, std::uint32_t rgb) {
    return fmt::format("<font color='#{:x}'>{}</font>", rgb, markup);
}

std::string highlight(std::string_view markup) {
    return colorText(markup, themeColour("hi"));
}

std::string highlight(std::int64_t number) {
    return highlight(std::to_string(number));
}

std::string haveNeed(std::int64_t have, std::int64_t need) {
    // An equal count is enough: 5/5 gets the "ok" colour, 4/5 the "bad" one.
    return colorText(fmt::format("{}/{}", have, need), verdictColour(have >= need));
}

}  // namespace korvale
