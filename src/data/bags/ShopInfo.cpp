/*
 * Turns the server's shop list into offers sorted by id and works out what can be bought, at what
 * price and for how long. Prices are calculated in 64 bits from the purchases already made and
 * then clamped to 32 bits. Each update replaces all offers.
 */
#include "data/bags/ShopInfo.h"

#include "data/Entries.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/user/ServerClock.h"
#include "runtime/base/Numbers.h"

#include "shop.pb.h"

#include <algorithm>
#include <limits>

namespace korvale {
namespace {

std::int32_t toPrice(std::int64_t value) {
    return std::int32_t(std::clamp<std::int64_t>(value, 0, std::numeric_limits<std::int32_t>::max()));
}

}  // namespace

// Without a price_max the cap equals the price, which makes the price constant.
ShopGoodsInfo::ShopGoodsInfo(const wire::ShopMsg& message)
    : id(message.shop_id()),
      propID(message.item_id()),
      propNum(message.item_count()),
      buyTimes(message.now_buy_count()),
      buyMaxTimes(message.max_buy_count()),
      payType(message.sell_type()),
      originPrice(message.price()),
      priceInc(message.price_inc()),
      priceMax(message.has_price_max() ? message.price_max() : message.price()),
      isRecommend(message.shop_status() == Recommended),
      isLimited(message.shop_status() == Limited) {}

std::string ShopGoodsInfo::propName() const {
    return PropConfigUtil::getName(propID);
}

std::int32_t ShopGoodsInfo::left() const {
    // With a limit of 5 and 3 bought, 2 are left; unlimited offers give maxAtOnce.
    return buyMaxTimes > 0 ? std::max(0, buyMaxTimes - buyTimes) : maxAtOnce;
}

std::int32_t ShopGoodsInfo::payValue() const {
    if (originPrice == priceMax) return originPrice;
    // Price 10, increase 5, cap 30: after 2 purchases the next costs 20, after 10 it costs 30.
    return toPrice(std::min<std::int64_t>(priceMax, originPrice + std::int64_t{priceInc} * buyTimes));
}

std::int32_t ShopGoodsInfo::getTotalPrice(std::int32_t count) const {
    const std::int64_t first = payValue(), rise = priceInc;
    // Also keeps a zero increase out of the division below.
    if (first == priceMax || rise <= 0) return toPrice(first * count);
    // Counts the purchases before the cap applies. With first 20, rise 5, cap 30 and count 4,
    // rising is 2: 20 * 2 + 5 * 2 * 1 / 2 = 45, plus 2 * 30 gives 105.
    const std::int64_t rising = std::min<std::int64_t>(count, (priceMax - first) / rise);
    return toPrice(first * rising + rise * rising * (rising - 1) / 2 + (count - rising) * priceMax);
}

void ShopInfo::update(const wire::ShopListRspMsg& list) {
    freshCostValue = list.refresh_gold();
    nextTime = list.next_time();
    goods.clear();
    readEntries(list.shops(), [this](const wire::ShopMsg& offer) {
        // Checks the goods and the currency before storing, so a throw leaves the offer out.
        for (const std::int32_t id : {offer.item_id(), offer.sell_type()})
            PropConfigUtil::getIconUrl(id);  // throws if the goods are unknown
        goods.emplace_back(offer);
    });
    std::ranges::stable_sort(goods, {}, &ShopGoodsInfo::id);
}

std::int32_t ShopInfo::leftSeconds() const {
    const std::int64_t left = nextTime - ServerClock::time();
    // Rounds a started second up: 1 ms left gives 1, 1500 ms give 2. Past times are cut towards
    // zero, so -1500 gives -1.
    return rt::saturateToInt(double(left > 0 ? (left + 999) / 1000 : left / 1000));
}

bool ShopInfo::isInvalid() const {
    return nextTime < ServerClock::time();
}

}  // namespace korvale
