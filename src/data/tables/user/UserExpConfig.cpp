/*
 * Loads three independent tables: the experience for each level, the awards for reaching a level,
 * and the price steps of quick purchases. Each loader replaces its own table.
 */
#include "data/tables/user/UserExpConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void UserExpConfig::init(const XmlElement& root) {
    levels_ = {};
    for (const XmlElement& row : rowsOf(root))
        levels_.set(readValue<std::int32_t>(row, "level"), readValue<std::int32_t>(row, "exp"));
}

void UserExpConfig::loadLevelUpAwards(const XmlElement& root) {
    awards_ = {};
    for (const XmlElement& row : rowsOf(root)) {
        // The award is stored with zeros first and filled in place, so a level without energy or
        // stamina keeps 0 there. Other goods are skipped.
        LevelUpAwardVo& award = awards_.put(readValue<std::int32_t>(row, "level"), {});
        for (const ConsumeVo& each : readValue<std::vector<ConsumeVo>>(row, "obtain")) {
            if (each.id == goods::Energy) award.energyAward = each.count;
            if (each.id == goods::Stamina) award.staminaAward = each.count;
        }
    }
}

void UserExpConfig::loadQuickBuys(const XmlElement& root) {
    buys_ = fillList<BuyAttributeVo>(root, nullptr, Rule::Copied);
}

// With steps 1 to 3, boughtToday = 1 gives step 2, and boughtToday = 5 finds no step 6 and gives
// step 3. Null if the type has no steps.
const BuyAttributeVo* UserExpConfig::getQuickBuy(std::int32_t buyType, std::int32_t boughtToday) const {
    const BuyAttributeVo* last = nullptr;
    for (const BuyAttributeVo& buy : buys_) {
        if (buy.buyType != buyType) continue;
        if (buy.buyCount == boughtToday + 1) return &buy;
        if (!last || buy.buyCount > last->buyCount) last = &buy;
    }
    return last;
}

}  // namespace korvale
