/*
 * Builds display strings and returns them as new ones, so the caller's text is never changed.
 * Filling placeholders relies on padding for the widths, and clipping trims first, so that spaces
 * at the ends don't count towards the limit. An empty string to search for or to fill with would
 * loop forever, so it is caught before the loops.
 */
#include "ui/util/TextUtil.h"

#include "runtime/base/Utf8.h"

#include <fmt/format.h>

#include <regex>
#include <stdexcept>

namespace korvale {

std::string TextUtil::pad(std::string_view text, std::size_t width, std::string_view fill, Side side) {
    if (fill.empty()) throw std::invalid_argument("_char 不能为空字符串");
    // Only whole fills are added, so a longer fill can overshoot: "7" with width 4 and fill "ab"
    // becomes "abab7". Text that is already wider stays uncut.
    std::string padded(text);
    while (rt::utf8::length(padded) < width) padded.insert(side == Side::Right ? 0 : padded.size(), fill);
    return padded;
}

std::string TextUtil::trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(' ');
    if (first == text.npos) return "";
    return std::string(text.substr(first, text.find_last_not_of(' ') - first + 1));
}

std::string TextUtil::linkText(std::string_view markup, std::string_view event) {
    return fmt::format("<a href='event:{}'>{}</a>", event, markup);
}

std::string TextUtil::underlineText(std::string_view markup) {
    return fmt::format("<u>{}</u>", markup);
}

std::string TextUtil::replaceAll(std::string text, std::string_view what, std::string_view with) {
    if (what.empty()) return text;
    // Continues behind the inserted text, so that a replacement containing `what` isn't replaced
    // again.
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size())
        text.replace(at, what.size(), with);
    return text;
}

std::string TextUtil::replaceRepeatedly(std::string text, std::string_view what, std::string_view with) {
    if (what.empty() || with.find(what) != with.npos) return replaceAll(std::move(text), what, with);
    // Searches from the start each time, since a replacement can form a new match with the text
    // before it: "a\n\n\nb" becomes "a\n\nb", then "a\nb".
    for (std::size_t at; (at = text.find(what)) != text.npos;) text.replace(at, what.size(), with);
    return text;
}

std::string TextUtil::substitute(std::string_view text, std::span<const std::string> values) {
    // The limit of four digits keeps std::stoul from overflowing.
    static const std::regex placeholder(R"(\{(\d{1,4})(?::(-?)(\d{1,4}))?\})");
    std::string filled;
    // Inserted values go to `filled` and are never searched, so a value may itself contain "{0}".
    for (std::cmatch found; std::regex_search(text.data(), text.data() + text.size(), found, placeholder);
         text = text.substr(std::size_t(found.position() + found.length()))) {
        filled += text.substr(0, std::size_t(found.position()));
        // An index without a value leaves its placeholder in the text.
        const std::size_t index = std::stoul(found[1]);
        if (index >= values.size())
            filled += found.str();
        else if (found[3].matched)
            filled += pad(values[index], std::stoul(found[3]), "0", found.length(2) > 0 ? Side::Left : Side::Right);
        else
            filled += values[index];
    }
    return filled.append(text);
}

std::string TextUtil::clipText(std::string_view text, std::size_t limit) {
    const std::string trimmed = trim(text);
    // With limit 4, "abcd" stays whole, but "abcde" becomes "ab": two characters fit even if each
    // takes two bytes.
    return rt::utf8::doubleByteLength(trimmed) > limit ? rt::utf8::cut(trimmed, limit / 2) : trimmed;
}

}  // namespace korvale
