#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace wire {
class ShopListRspMsg;
class ShopMsg;
}  // namespace wire

namespace korvale {

// One offer of a shop. Its price may rise with each purchase, up to priceMax.
struct ShopGoodsInfo {
    enum Mark : std::int32_t { Unmarked, Recommended, Limited = 4 };  // the message's shop_status
    static constexpr std::int32_t maxAtOnce = 99;

    ShopGoodsInfo() = default;
    explicit ShopGoodsInfo(const wire::ShopMsg& message);

    std::int32_t id = 0;
    std::int32_t propID = 0, propNum = 0;  // the goods of one purchase
    std::int32_t buyTimes = 0;             // in the current period
    std::int32_t buyMaxTimes = 0;          // 0: unlimited
    std::int32_t payType = 0;              // the currency's goods id
    std::int32_t originPrice = 0, priceInc = 0, priceMax = 0;
    bool isRecommend = false, isLimited = false;  // shown as marks

    std::string propName() const;
    bool isSoldOut() const { return left() == 0; }
    std::int32_t left() const;                             // how many can be bought at once
    std::int32_t payValue() const;                         // price of the next purchase
    std::int32_t getTotalPrice(std::int32_t count) const;  // price of the next `count` purchases
};

// The current offers of a shop.
struct ShopInfo {
    explicit ShopInfo(std::int32_t shopType) : shopType(shopType) {}
    void update(const wire::ShopListRspMsg& list);

    std::int32_t shopType;
    std::vector<ShopGoodsInfo> goods;  // by id
    std::int32_t freshCostValue = 0;   // price of an early refresh
    std::int64_t nextTime = 0;         // server time of the next automatic refresh

    std::int32_t leftSeconds() const;
    bool isInvalid() const;
};

}  // namespace korvale
