/*
 * Keeps notice templates in two groups and fills their placeholders with escaped, highlighted
 * arguments. The digit in a placeholder selects the argument, unlike in
 * LanguageConfig::fillPlaceholders, where the order of appearance does.
 */
#include "data/tables/texts/RollNoticeConfig.h"

#include "data/Markup.h"
#include "data/tables/reading/RowReader.h"
#include "data/tables/texts/LanguageConfig.h"

namespace korvale {

void RollNoticeConfig::loadNotices(const XmlElement& root) {
    notices_ = {};
    cycle_.clear();
    for (const XmlElement& row : rowsOf(root)) {
        const auto id = readValue<std::int32_t>(row, "id");
        auto content = readValue<std::string>(row, "content");
        // Ids 301 to 399 go only to the repeating list, so getNotice doesn't find them.
        if (id > 300 && id < 400)
            cycle_.push_back(std::move(content));
        else
            notices_.put(id, std::move(content));
    }
}

std::string RollNoticeConfig::getNotice(std::int32_t id, std::span<const std::string> args) const {
    const std::string* found = notices_.find(id);
    return found ? formatNotice(*found, args) : "";
}

std::string RollNoticeConfig::formatNotice(std::string text, std::span<const std::string> args) {
    const auto places = placeholdersOf(text);
    if (args.empty() || places.empty()) return text;

    std::vector<std::string> values(places.size());  // empty for missing arguments
    // With two placeholders and the arguments a, b and c, the last value becomes "b、c".
    for (std::size_t i = 0; i < args.size(); ++i) {
        const std::string shown = highlight(escapeMarkup(args[i]));
        if (i < values.size())
            values[i] = shown;
        else
            values.back() += "、" + shown;
    }
    // Replaced in one pass, because an argument may contain a placeholder itself.
    std::string notice;
    std::size_t from = 0;
    for (const std::string_view place : places) {
        // The views point into text, so the pointer difference is the offset; text must stay
        // unchanged until the loop ends.
        const auto at = std::size_t(place.data() - text.data());
        // A character below '0' wraps to a huge number and fails the range check, so its
        // placeholder stays as written, as does "{7}" with two values.
        const auto number = std::size_t(place[1] - '0');
        notice.append(text, from, at - from);
        notice += number < values.size() && text.find(place) == at ? values[number] : place;
        from = at + place.size();
    }
    notice.append(text, from);
    return notice;
}

}  // namespace korvale
