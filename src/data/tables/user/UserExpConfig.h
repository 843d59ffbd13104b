#pragma once

#include "data/Goods.h"
#include "data/tables/reading/LevelTable.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace korvale {

// The energy and stamina awarded for a new manager level.
struct LevelUpAwardVo {
    std::int32_t energyAward = 0, staminaAward = 0;
};

// One price step of buying euro, energy or stamina.
struct BuyAttributeVo {
    std::int32_t id = 0;  // sent with the request
    std::int32_t buyType = 0;
    std::int32_t buyCount = 0;  // number of the purchase within the day
    std::int32_t sellType = 0;  // the currency
    std::int32_t price = 0;
    std::vector<ConsumeVo> obtain;

    std::int32_t obtainId() const { return obtain.empty() ? 0 : obtain.front().id; }
    std::int32_t itemCount() const { return obtain.empty() ? 0 : obtain.front().count; }

    static void fields(auto field) {
        field("id", &BuyAttributeVo::id);
        field("buyType", &BuyAttributeVo::buyType);
        field("buyCount", &BuyAttributeVo::buyCount);
        field("sellType", &BuyAttributeVo::sellType);
        field("price", &BuyAttributeVo::price);
        field("obtain", &BuyAttributeVo::obtain);
    }
};

// The manager's levels, and the prices for buying euro, energy and stamina.
class UserExpConfig : public TableManager<UserExpConfig> {
public:
    static constexpr std::int32_t ENERGY_MAXNUM = 120;
    static constexpr std::int32_t STAMINA_MAXNUM = 24;
    static constexpr std::int32_t QUICK_BUY_EURO = 2;
    static constexpr std::int32_t QUICK_BUY_ENERGY = 3;
    static constexpr std::int32_t QUICK_BUY_STAMINA = 4;

    void init(const XmlElement& root);
    void loadLevelUpAwards(const XmlElement& root);
    void loadQuickBuys(const XmlElement& root);

    const LevelTable& levels() const { return levels_; }
    std::int32_t getUserLevel(std::int32_t exp) const { return levels_.levelOf(exp); }
    std::pair<std::int32_t, std::int32_t> getUserExpRange(std::int32_t exp) const { return levels_.rangeOf(exp); }
    const LevelUpAwardVo* getLevelUpAward(std::int32_t level) const { return awards_.find(level); }
    // The price step of the next purchase. After the last step, the last one applies.
    const BuyAttributeVo* getQuickBuy(std::int32_t buyType, std::int32_t boughtToday = 0) const;

private:
    LevelTable levels_;
    Table<std::int32_t, LevelUpAwardVo> awards_;
    std::vector<BuyAttributeVo> buys_;
};

}  // namespace korvale
