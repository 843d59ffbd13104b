/*
 * Reads the gifts for new accounts, levels and first payments into lists, each load replacing the
 * earlier contents.
 */
#include "data/tables/user/GiftConfig.h"

#include "data/tables/reading/RowReader.h"

#include <algorithm>
#include <regex>

namespace korvale {

void GiftConfig::init(const XmlElement& root) {
    newcomer_.clear();
    for (XmlElement& row : rowsOf(root, "newSGifts")) {
        // Some servers send this attribute escaped twice.
        pugi::xml_attribute award = row.attribute("award");
        // Has to come before readRow, which reads the attribute from the same row. The change is
        // made in the loaded document itself.
        award.set_value(std::regex_replace(award.value(), std::regex("&quot;"), "\"").c_str());
        newcomer_.push_back(readRow<SignDayVo>(row, Rule::Copied));
    }
}

void GiftConfig::loadLevelGifts(const XmlElement& root) {
    level_ = fillList<LvGiftData>(root, nullptr);
    // Packs of equal level keep their table order.
    std::ranges::stable_sort(level_, {}, &LvGiftData::lv);
}

void GiftConfig::loadFirstPay(const XmlElement& root) {
    firstPay_.clear();
    for (const XmlElement& row : rowsOf(root))
        for (GoodsInfo& each : readValue<std::vector<GoodsInfo>>(row, "obtain")) firstPay_.push_back(std::move(each));
}

const SignDayVo* GiftConfig::getNewcomerGift(std::int32_t signDay) const {
    // Searched from the back, so the last of several rows for one day wins.
    const auto found = std::find_if(newcomer_.rbegin(), newcomer_.rend(),
                                    [&](const SignDayVo& gift) { return gift.signDay == signDay; });
    return found == newcomer_.rend() ? nullptr : &*found;
}

}  // namespace korvale
