/*
 * Keeps three lists of gifts and describes the rows of two of them. The fields functions give the
 * column names, some of which differ from the members they fill. Pointers and references to
 * entries last only until the matching loader runs again.
 */
#pragma once

#include "data/Goods.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The gift for one of a new account's first days.
struct SignDayVo {
    std::int32_t id = 0;
    std::string nums, name;
    std::int32_t signDay = 0;
    std::vector<ConfigPropVo> awards;

    static void fields(auto field) {
        field("id", &SignDayVo::id);
        field("nums", &SignDayVo::nums);
        field("name", &SignDayVo::name);
        field("signDay", &SignDayVo::signDay);
        // The column is singular; init rewrites the text of this same attribute before the row is
        // read.
        field("award", &SignDayVo::awards);
    }
};

// A pack that can be bought after the manager reaches its level.
struct LvGiftData {
    std::int32_t lv = 0;
    std::vector<GoodsInfo> rewards;
    std::int32_t price = 0;

    static void fields(auto field) {
        field("level", &LvGiftData::lv);
        field("obtain", &LvGiftData::rewards);
        field("value", &LvGiftData::price);
    }
};

class GiftConfig : public TableManager<GiftConfig> {
public:
    void init(const XmlElement& root);
    void loadLevelGifts(const XmlElement& root);
    void loadFirstPay(const XmlElement& root);

    const std::vector<SignDayVo>& newcomerGifts() const { return newcomer_; }
    // Null if no gift has this day.
    const SignDayVo* getNewcomerGift(std::int32_t signDay) const;
    const std::vector<LvGiftData>& levelGifts() const { return level_; }  // by level
    // The goods of all rows in one list, which doesn't tell which row they came from.
    const std::vector<GoodsInfo>& firstPayGoods() const { return firstPay_; }

private:
    std::vector<SignDayVo> newcomer_;
    std::vector<LvGiftData> level_;
    std::vector<GoodsInfo> firstPay_;
};

}  // namespace korvale
