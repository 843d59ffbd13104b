/*
 * Describes VIP levels, their gifts, the prices of extra resets and the privilege texts, and gives
 * access to them by level. Row structs list their columns in fields(), which the table readers use
 * to fill them. VipConfig::init must run before getVip or getVipLevelByExp can give useful
 * results, as it fills both the level list and the experience table; the other loaders serve only
 * their own getters. The pointers that getVip and findNextRaise return point into the level list,
 * so they must not be kept across another init.
 */
#pragma once

#include "data/Goods.h"
#include "data/tables/reading/LevelTable.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The privileges of a VIP level: daily limits and unlocked features.
struct VipVo {
    std::int32_t vipLevel = 0;
    std::int32_t vipExp = 0;  // experience at which the level begins
    std::int32_t buyEnergyCount = 0, buyEuroCount = 0, buyStaminaCount = 0;
    std::int32_t resetExcellentClubCount = 0, resetKingClubCount = 0, resetTopJJCCount = 0, resetnewclub = 0;
    std::int32_t robRedEnvelopesCount = 0;
    // These privileges are either granted or not, unlike the counts above.
    bool leagueMoreSweepCount = false;
    bool lootMoreSweepCount = false;
    bool battleJump = false;
    bool lootQuick = false;

    // Calls `field` once for each column, with its name in the table and the member that receives
    // it. A new member stays at its default until it is listed here.
    static void fields(auto field) {
        field("vipLevel", &VipVo::vipLevel);
        field("vipExp", &VipVo::vipExp);
        field("buyEnergyCount", &VipVo::buyEnergyCount);
        field("buyEuroCount", &VipVo::buyEuroCount);
        field("buyStaminaCount", &VipVo::buyStaminaCount);
        field("resetExcellentClubCount", &VipVo::resetExcellentClubCount);
        field("resetKingClubCount", &VipVo::resetKingClubCount);
        field("resetTopJJCCount", &VipVo::resetTopJJCCount);
        field("resetnewclub", &VipVo::resetnewclub);
        field("robRedEnvelopesCount", &VipVo::robRedEnvelopesCount);
        field("leagueMoreSweepCount", &VipVo::leagueMoreSweepCount);
        field("lootMoreSweepCount", &VipVo::lootMoreSweepCount);
        field("battleJump", &VipVo::battleJump);
        field("lootQuick", &VipVo::lootQuick);
    }
};

// The price of the n-th reset of a daily limit.
struct TimeBuyVo {
    // The bases lie 100000 apart, so the ids of two kinds can't meet while the number of the
    // purchase stays below 10000.
    static constexpr std::int32_t VIP_TIME_BUY_EXCELLENT = 100000;  // elite copy
    static constexpr std::int32_t VIP_TIME_BUY_KING = 200000;       // king's feast
    static constexpr std::int32_t VIP_TIME_BUY_TOPJJ = 300000;      // peak duel
    static constexpr std::int32_t VIP_TIME_BUY_SHENGYA = 400000;    // career stage

    std::int32_t id = 0;  // the constant above plus 10 times the number of the purchase
    std::string name;
    std::int32_t price = 0;
    std::int32_t sellType = 0;
    std::int32_t type = 0;

    static void fields(auto field) {
        field("id", &TimeBuyVo::id);
        field("name", &TimeBuyVo::name);
        field("price", &TimeBuyVo::price);
        field("sellType", &TimeBuyVo::sellType);
        field("type", &TimeBuyVo::type);
    }
};

class VipConfig : public TableManager<VipConfig> {
public:
    void init(const XmlElement& root);
    void loadVipGifts(const XmlElement& root);
    void loadTimeBuys(const XmlElement& root);
    void loadPrivilegeTexts(const XmlElement& root);

    const VipVo* getVip(std::int32_t level) const;
    // Levels start at 0, so 15 rows give 14 as the highest. It is -1 without rows, and getVip then
    // returns null for all levels.
    std::int32_t maxVipLevel() const { return std::int32_t(vips_.size()) - 1; }
    const LevelTable& vipExpTable() const { return levels_; }
    std::int32_t getVipLevelByExp(std::int32_t vipExp) const { return levels_.levelOf(vipExp); }
    // The first level above `fromLevel` with a higher value of `allowance`; null if there is none.
    const VipVo* findNextRaise(std::int32_t fromLevel, std::int32_t VipVo::*allowance) const;
    // The third reset of the king's feast has the id 200000 + 3 * 10 = 200030. Null if the table
    // has no such purchase.
    const TimeBuyVo* getTimeBuy(std::int32_t kindBase, std::int32_t n) const {
        return timeBuys_.find(kindBase + n * 10);
    }

    // A level without a gift gives an empty list here, and 0 for both prices.
    const std::vector<GoodsInfo>& getGiftGoods(std::int32_t level) const { return gift(level).goods; }
    std::int32_t getGiftOldPrice(std::int32_t level) const { return gift(level).oldPrice; }
    std::int32_t getGiftPrice(std::int32_t level) const { return gift(level).price; }
    const std::string* getPrivilegeText(std::int32_t level) const { return privileges_.find(level); }

    static std::string getVipLevelIcon(std::int32_t level) { return "assets.VIPLVIcon" + std::to_string(level); }
    static std::string getVipSmallIcon(std::int32_t level) { return "assets.VIPMinIcon" + std::to_string(level); }

private:
    struct Gift {
        std::int32_t vipLv = 0;
        std::vector<GoodsInfo> goods;
        std::int32_t oldPrice = 0, price = 0;
        static void fields(auto field) {
            field("vipLv", &Gift::vipLv);
            field("obtain", &Gift::goods);
            // The column "price" holds the price before the discount; the one to pay is in
            // "discountPrice".
            field("price", &Gift::oldPrice);
            field("discountPrice", &Gift::price);
        }
    };
    const Gift& gift(std::int32_t level) const;

    // The index must equal vipLevel, since getVip uses the level as the index.
    std::vector<VipVo> vips_;  // by level
    // Derived from vips_ in init, so the two must change together.
    LevelTable levels_;
    Table<std::int32_t, Gift> gifts_;
    Table<std::int32_t, TimeBuyVo> timeBuys_;
    Table<std::int32_t, std::string> privileges_;
};

}  // namespace korvale
