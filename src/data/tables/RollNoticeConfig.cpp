/*
 * Stores notice texts and fills their numbered places with arguments. loadNotices() separates a
 * range of ids for cycle_ from the texts that getNotice() finds by id and passes to
 * formatNotice().
 */
#include "data/tables/RollNoticeConfig.h"

#include "data/Markup.h"
#include "data/tables/LanguageConfig.h"
#include "data/tables/RowReader.h"

namespace korvale {
namespace {

constexpr std::uint32_t argumentColour = 0xF9D905;

}  // namespace

void RollNoticeConfig::loadNotices(const XmlElement& root) {
    notices_ = {};
    cycle_.clear();
    for (const XmlElement& row : rowsOf(root)) {
        const auto id = readValue<std::int32_t>(row, "id");
        auto content = readValue<std::string>(row, "content");
        // Ids 301 to 399 go to cycle_ without their id, so getNotice() doesn't find them.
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
    const std::size_t places = placeholdersOf(text).size();
    if (args.empty() || places == 0) return text;

    std::vector<std::string> values(places);  // what lacks an argument stays empty
    // Surplus arguments join the last place: with two places and a, b, c, {0} shows a and {1}
    // shows b、c.
    for (std::size_t i = 0; i < args.size(); ++i) {
        const std::string shown = colorText(escapeMarkup(args[i]), argumentColour);
        if (i < places)
            values[i] = shown;
        else
            values.back() += "、" + shown;
    }
    for (std::size_t i = 0; i < places; ++i) {
        // Doubled braces are literal in fmt, so 0 gives "{0}".
        const std::string place = fmt::format("{{{}}}", i);
        if (const std::size_t at = text.find(place); at != text.npos) text.replace(at, place.size(), values[i]);
    }
    return text;
}

}  // namespace korvale
