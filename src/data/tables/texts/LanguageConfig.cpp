/*
 * Looks up texts by id and puts arguments into their placeholders. Calls run from getHtmlText
 * through getText to fillPlaceholders, which works on a copy, so the stored message keeps its
 * placeholders for the next use.
 */
#include "data/tables/texts/LanguageConfig.h"

#include "data/tables/reading/RowReader.h"
#include "runtime/base/Utf8.h"

#include <fmt/ranges.h>

#include <ranges>

namespace korvale {

std::vector<std::string_view> placeholdersOf(std::string_view text) {
    std::vector<std::string_view> found;
    for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at)) {
        std::size_t end = at + 1;
        // next moves end past one whole code point, so a multi-byte character fits between the
        // braces. In "{{0}" the first brace fails, as '0' follows the second, and the search
        // resumes one byte on and finds "{0}".
        if (end < text.size() && rt::utf8::next(text, end) != U'\n' && end < text.size() && text[end] == '}') {
            found.push_back(text.substr(at, end + 1 - at));
            at = end;
        } else {
            ++at;
        }
    }
    return found;
}

void LanguageConfig::loadTable(const XmlElement& root) {
    messages_ = {};
    for (const XmlElement& row : rowsOf(root, "items"))
        messages_.put(readValue<std::int32_t>(row, "id"), readValue<std::string>(row, "message"));
}

std::string LanguageConfig::getText(std::int32_t id, std::span<const std::string> args) const {
    const std::string* message = messages_.find(id);
    return message ? fillPlaceholders(*message, args) : "";
}

std::string LanguageConfig::getHtmlText(std::int32_t id, std::span<const std::string> args) const {
    // The arguments are already in, so a "/n" inside one becomes a break too.
    const std::string text = getText(id, args);
    std::string html;
    for (std::size_t i = 0; i < text.size(); ++i)
        if (text[i] == '/' && i + 1 < text.size() && (text[i + 1] == 'n' || text[i + 1] == 'N'))
            html += "<br/>", ++i;
        else
            html += text[i];
    return html;
}

std::string LanguageConfig::fillPlaceholders(std::string text, std::span<const std::string> args) {
    if (args.empty()) return text;
    const std::string joined = fmt::format("{}", fmt::join(args, ","));
    std::vector<std::string_view> values;
    for (const auto value : std::views::split(joined, ',')) values.emplace_back(value.begin(), value.end());
    // places holds views, so they need a string that the replacements below don't change.
    const std::string original = text;
    const auto places = placeholdersOf(original);
    std::size_t from = 0;  // after the last inserted argument, which may contain a placeholder itself
    for (std::size_t i = 0; i < places.size(); ++i) {
        const std::string_view value = i < values.size() ? values[i] : "";
        // For "{0}-{1}" with "{1}" and "x", the first insertion leaves from at 3; the search then
        // skips the inserted "{1}" and gives "{1}-x".
        const std::size_t at = text.find(places[i], from);
        text.replace(at, places[i].size(), value);
        from = at + value.size();
    }
    return text;
}

}  // namespace korvale
