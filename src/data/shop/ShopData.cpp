/*
 * Caches the goods of each shop, buys from them and keeps count of the player market's refreshes.
 * Lists arrive as messages that setShop() stores, whether they answer loadShop() or follow a
 * refresh, so the handlers of those requests don't store goods themselves. Free refreshes are
 * counted down by the server's answers and up by regain(), which works from regainedAt_. A resync
 * reads the allowances again and reloads every list that was cached.
 */
#include "data/shop/ShopData.h"

#include "data/AnalyticsEventId.h"
#include "data/ErrorCodes.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/BagData.h"
#include "data/tables/SmallTables.h"
#include "data/user/ServerClock.h"
#include "runtime/base/Numbers.h"

#include "account.pb.h"
#include "shop.pb.h"

#include <algorithm>

namespace korvale {

ShopData::ShopData(const wire::EnterGameRspMsg& state) {
    const auto readAllowance = [this](const wire::EnterGameRspMsg& now) {
        const auto left = [&now](Allowance kind, std::int32_t usual) {
            // The state may hold fewer limits than expected. A missing one falls back to the given
            // number: no free refreshes, but 20 for diamonds.
            return now.limits_size() > kind ? now.limits(kind) : usual;
        };
        freeRefreshes_ = left(FreeRefreshes, 0);
        goldRefreshes_ = left(GoldRefreshes, goldRefreshesADay);
    };
    readAllowance(state);
    ResyncNotifier::e().onStateReceived.connect(scope_, [this, readAllowance](const wire::EnterGameRspMsg& now) {
        readAllowance(now);
        requestRecoverTimes();
        for (auto& [type, shop] : shops_) {
            // Without this, loadShop() could find the list still valid and only announce it again.
            shop.nextTime = 0;
            loadShop(type);
        }
    });
    net().on<wire::ShopListRspMsg>(scope_, [this](const wire::ShopListRspMsg& list) { setShop(list); });
    net().on<wire::EnergyInrcTimeRspMsg>(scope_, [this](const wire::EnergyInrcTimeRspMsg& answer) {
        if (answer.err_code() == 0 && answer.times_size() > 2) regainedAt_ = answer.times(2);
    });
    requestRecoverTimes();
}

const ShopInfo* ShopData::getShop(ShopType type) const {
    const auto at = shops_.find(type);
    return at == shops_.end() ? nullptr : &at->second;
}

void ShopData::loadShop(ShopType type, Done done) {
    // With a valid list, `done` runs before this method returns, so callers must be ready for it
    // at that point.
    if (const ShopInfo* shop = getShop(type); shop && !shop->isInvalid()) {
        announce(StoreNotifier::e().onStoreUpdate, type);
        if (done) done(Outcome::success());
        return;
    }
    wire::GetShopReqMsg request;
    request.set_shop_type(std::int32_t(type));
    const auto heard = [](const wire::ShopListRspMsg&) {};  // setShop() applies the answer
    ask(request, heard, std::move(done), {.errorBox = !ProtocolManager::instance().isInBackground()});
}

void ShopData::setShop(const wire::ShopListRspMsg& list) {
    if (list.err_code() != 0) return;
    if (list.shops().empty()) return rt::logWarning("商城 {} 没有商品", list.shop_type());
    const auto type = ShopType(list.shop_type());
    // An existing entry is updated in place, so pointers from getShop() to the shop stay valid;
    // pointers to its goods may not.
    shops_.try_emplace(type, list.shop_type()).first->second.update(list);
    announce(StoreNotifier::e().onStoreUpdate, type);
}

void ShopData::buy(ShopType type, std::int32_t goodsId, std::int32_t count, Done done) {
    // Used before sending and again in the answer, because a new list may have arrived in between
    // and `offer` would then point to goods that are gone.
    const auto find = [this, type, goodsId]() -> ShopGoodsInfo* {
        const auto shop = shops_.find(type);
        if (shop == shops_.end()) return nullptr;
        const auto at = std::ranges::find(shop->second.goods, goodsId, &ShopGoodsInfo::id);
        return at == shop->second.goods.end() ? nullptr : &*at;
    };
    const ShopGoodsInfo* offer = find();
    if (!offer || count <= 0) {
        if (done) done(Outcome::refusal());
        return;
    }

    wire::BuyShopReqMsg request;
    request.set_shop_id(goodsId);
    request.set_item_count(count);
    request.set_shop_type(std::int32_t(type));
    ask(
        request,
        [=, sold = *offer](const wire::BuyShopRspMsg&) {
            // Another purchase may have raised the price since this one was sent.
            std::int32_t price = sold.getTotalPrice(count);
            // The same goods id may stand for another item after a new list. In that case the
            // price is that of the copy made at sending, and the new item's purchases aren't
            // raised.
            if (ShopGoodsInfo* now = find(); now && now->propID == sold.propID) {
                price = now->getTotalPrice(count);
                now->buyTimes = rt::saturatingAdd(now->buyTimes, count);
            }
            announce(StoreNotifier::e().onGoodsUpdate, type, goodsId);
            BagData::instance().spend(sold.payType, price);
        },
        [this, type, done = std::move(done)](Outcome outcome) {
            if (outcome.errCode() == errors::ShopHasMoved) {
                // The entry is there: the offer was found in it, and shops_ never loses entries.
                shops_.at(type).nextTime = 0;
                loadShop(type);
            }
            if (done) done(outcome);
        });
}

bool ShopData::canRefresh(ShopType type) const {
    return type != ShopType::C_CONTRACT || freeRefreshes_ > 0 || goldRefreshes_ > 0;
}

void ShopData::refresh(ShopType type, Done done) {
    if (!canRefresh(type)) return refuse("剩余钻石刷新次数不足", done);
    wire::RefreshShopReqMsg request;
    request.set_shop_type(std::int32_t(type));
    ask(request, [this](const wire::RefreshShopRspMsg& answer) { refreshed(answer); }, std::move(done),
        {.errorBox = false});
}

void ShopData::refreshed(const wire::RefreshShopRspMsg& answer) {
    const bool isMarket = answer.type() == std::int32_t(ShopType::C_CONTRACT);
    if (isMarket) {
        // Has to be read before the count drops. From a full count no regeneration was running, so
        // one starts now. Below the maximum one is already running, and its start is asked from
        // the server instead of being overwritten.
        const bool wasFull = freeRefreshes_ >= AutoMaxCountConfig::instance().maxContract();
        if (freeRefreshes_ > 0) --freeRefreshes_;
        if (wasFull)
            regainedAt_ = ServerClock::time();
        else
            requestRecoverTimes();
    }
    if (isMarket || answer.type() == std::int32_t(ShopType::NORMAL))
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::SHOP_REF, isMarket ? "球员市场" : "普通商城");
    if (answer.refresh_gold() > 0) {
        if (isMarket) --goldRefreshes_;
        BagData::instance().spend(goods::Diamonds, answer.refresh_gold());
    }
}

std::optional<std::int64_t> ShopData::nextFreeRefresh() const {
    // Empty while the start is unknown or the count is full, so regain() then does nothing.
    if (!regainedAt_ || freeRefreshes_ >= AutoMaxCountConfig::instance().maxContract()) return {};
    return *regainedAt_ + AutoMaxCountConfig::contractTime;
}

void ShopData::regain() {
    const auto due = nextFreeRefresh();
    if (!due || ServerClock::time() < *due) return;
    ++freeRefreshes_;
    // The next period starts when this one was due, not now, so no time is lost. With a period of
    // 100 and a start of 1000, a call at 1250 sets 1100 and the next call 1200; then 1300 is due.
    // Each call adds one refresh at most.
    regainedAt_ = due;
    if (nextFreeRefresh()) requestRecoverTimes();
}

void ShopData::requestRecoverTimes() {
    const ProtocolManager::BackgroundRequests inBackground;
    // The handler is empty because the listener in the constructor takes the times from the same
    // message.
    ask(wire::EnergyInrcTimeReqMsg(), [](const wire::EnergyInrcTimeRspMsg&) {}, {}, {.errorBox = false});
}

}  // namespace korvale
