/*
 * Replaces placeholders in a guide text: "#player7#" becomes the result of nameOf(7), and
 * "#playerName#" the manager's name.
 */
#include "modules/guide/GuideText.h"

#include "data/Markup.h"

#include <algorithm>
#include <charconv>

namespace korvale {

std::string fillGuideText(std::string_view markup, std::string_view manager,
                          const std::function<std::string(std::int32_t)>& nameOf) {
    constexpr std::string_view opening = "#player", managerMark = "name";
    // Setting bit 0x20 makes ASCII letters compare without regard to case.
    const auto sameLetter = [](char a, char b) { return (a | 0x20) == (b | 0x20); };
    std::string text;
    while (true) {
        const auto at = std::ranges::search(markup, opening, sameLetter);
        text.append(markup.begin(), at.begin());
        if (at.empty()) return text;
        markup.remove_prefix(std::size_t(at.end() - markup.begin()));
        const std::size_t end = markup.find('#');
        const std::string_view who = markup.substr(0, end);
        std::int32_t id = 0;
        const bool isNumber =
            !who.empty() && std::from_chars(who.data(), who.data() + who.size(), id).ptr == who.data() + who.size();
        if (end == std::string_view::npos || !(isNumber || std::ranges::equal(who, managerMark, sameLetter))) {
            // Only the opening is copied; the search goes on right behind it, so a later
            // placeholder is still found.
            text += opening;  // not a placeholder
            continue;
        }
        // Names are escaped so that characters in them aren't read as markup.
        text += escapeMarkup(isNumber ? nameOf(id) : std::string(manager));
        markup.remove_prefix(end + 1);
    }
}

}  // namespace korvale
