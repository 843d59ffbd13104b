#include "data/Markup.h"

#include <fmt/format.h>

namespace korvale {

std::string colorText(std::string_view markup, std::uint32_t rgb) {
    return fmt::format("<font color='#{:x}'>{}</font>", rgb, markup);
}

std::string escapeMarkup(std::string_view text) {
    std::string out;
    for (const char c : text) {
        if (c == '&')
            out += "&amp;";
        else if (c == '<')
            out += "&lt;";
        else if (c == '>')
            out += "&gt;";
        else
            out += c;
    }
    return out;
}

}  // namespace korvale
