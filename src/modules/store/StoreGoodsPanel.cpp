/*
 * Keeps a shop's list on screen current and handles paid or free refreshes. open() subscribes to
 * the store notifiers and then loads; each notification for this shop leads to showShop(), which
 * fills the list and starts a countdown to the next load. Subclasses join in through onOpen(),
 * onGoods(), choose() and onClose(). Visibility marks the panel as open, and what belongs to one
 * opening is tied to open_, which close() ends.
 */
#include "modules/store/StoreGoodsPanel.h"

#include "data/AnalyticsEventId.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/user/ServerClock.h"
#include "modules/store/Purchase.h"
#include "runtime/text/TextField.h"
#include "ui/tips/CountPanel.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {

std::int32_t refreshCost(const ShopInfo& shop, std::int32_t freeRefreshes) {
    const bool isMarket = shop.shopType == std::int32_t(ShopType::C_CONTRACT);
    return isMarket && freeRefreshes > 0 ? 0 : shop.freshCostValue;
}

std::string refreshTimeText(std::int64_t moment, std::int64_t now) {
    // Compares just the hours, which is right for moments up to 23 hours ahead. At 22:10 a moment
    // at 05:00 is tomorrow, as "22" is greater than "05"; at 03:10 it is today.
    const bool isToday = DateUtil::formatTime(now, "hh") <= DateUtil::formatTime(moment, "hh");
    return (isToday ? "今日 " : "明日 ") + DateUtil::formatTime(moment, "hh:mm");
}

StoreGoodsPanel::StoreGoodsPanel(Skin skin, ShopType type, ListOptions look, MakeRow makeRow)
    : BaseView(std::move(skin)),
      type(type),
      goods_(clip("listHolder"), look, std::move(makeRow),
             [](GoodsRow& row, const ShopGoodsInfo& goods, ListRowState place) { row.show(goods, place.selected); }) {
    goods_.clicked.connect(scope_, [this](int index) { choose(goods_[index]); });
    if (rt::Clip* button = find("freshBtn")) {
        freshBtn_.emplace(*button);
        freshBtn_->clicked.connect(scope_, [this] { askToRefresh(); });
    }
    setVisible(false);
}

void StoreGoodsPanel::open() {
    // Ends an earlier opening first, so that the notifiers aren't connected twice.
    close();
    setVisible(true);
    StoreNotifier::e().onStoreUpdate.connect(open_, [this](ShopType shop) {
        if (shop == type) showShop();
    });
    StoreNotifier::e().onGoodsUpdate.connect(open_, [this](ShopType shop, std::int32_t) {
        if (shop == type) showShop();
    });
    onOpen();
    load();
}

void StoreGoodsPanel::close() {
    // Makes repeated calls harmless; owners close their panels without asking which one is open.
    if (!visible()) return;
    open_.end();
    asking_.end();
    untilRenewed_.stop();
    setVisible(false);
    onClose();
}

void StoreGoodsPanel::load() {
    // Only failure is handled here, to end the loading state. New data is shown by showShop() when
    // a notifier reports it.
    ShopData::instance().loadShop(type, rt::bound(open_, [this](Outcome outcome) {
                                      if (!outcome.succeeded()) goods_.endLoading();
                                  }));
}

void StoreGoodsPanel::loadIn(int seconds) {
    untilRenewed_.start(seconds, [this](int left) {
        if (left != 0) return;
        // Has to live until load() has sent its request, so it is a named object and not a
        // temporary.
        const ProtocolManager::BackgroundRequests inBackground;
        load();
    });
}

void StoreGoodsPanel::showShop() {
    const ShopInfo* shop = ShopData::instance().getShop(type);
    if (!shop) return;
    // Goods are the same if their propIDs match in number and order. A change of stock or price
    // alone updates the rows, while going from an empty list to the first goods counts as a
    // renewal.
    const bool isSame =
        std::ranges::equal(goods_.data(), shop->goods, {}, &ShopGoodsInfo::propID, &ShopGoodsInfo::propID);
    if (isSame) {
        goods_.update(shop->goods);
    } else {
        CountPanel::close();  // its offer may no longer exist
        asking_.end();        // the shop has new goods already
        goods_.setData(shop->goods);
        renewed.emit();
    }
    if (auto* time = find<rt::TextField>("cdTxt"))
        time->setText(shop->nextTime > 0 ? refreshTimeText(shop->nextTime, ServerClock::time()) : "");
    // If the list has already expired, waits one second, because the server may not have new goods yet.
    if (shop->nextTime > 0) loadIn(std::max(1, shop->leftSeconds()));
    showRefreshCost();
    onGoods();
}

void StoreGoodsPanel::showRefreshCost() {
    const ShopInfo* shop = ShopData::instance().getShop(type);
    auto* cost = find<rt::TextField>("freshCostTxt");
    if (!shop || !cost) return;
    const std::int32_t diamonds = refreshCost(*shop, ShopData::instance().freeRefreshTimes());
    cost->setText(diamonds == 0 ? "免 费" : std::to_string(diamonds));
    constexpr float iconRoom = 36;
    rt::DisplayObject& icon = part("freshIcon");
    icon.setVisible(diamonds > 0);
    // Without a price the icon is hidden and the text moves into its place. With the icon at 100,
    // "50" starts at 136 and the word for free at 100.
    cost->setX(icon.x() + (diamonds > 0 ? iconRoom : 0));
}

void StoreGoodsPanel::askToRefresh() {
    const ShopInfo* shop = ShopData::instance().getShop(type);
    if (!shop) return load();
    const std::int32_t diamonds = refreshCost(*shop, ShopData::instance().freeRefreshTimes());
    // If no refresh is left, the model explains it, so the player isn't asked to pay.
    if (!ShopData::instance().canRefresh(type)) return requestNewGoods();
    // Drops a question that is still open, so a second click doesn't stack another one on it.
    asking_.end();
    // The limit of 0 makes every positive price need consent, while a free refresh goes ahead
    // without a question.
    askToPay(
        asking_, diamonds, "刷新商品列表", [this] { requestNewGoods(); }, 0);
}

void StoreGoodsPanel::requestNewGoods() {
    if (freshBtn_) freshBtn_->setEnabled(false);
    // Bound to scope_ and not open_, because the button must be enabled again even if the panel is
    // closed before the reply.
    ShopData::instance().refresh(type, rt::bound(scope_, [this](Outcome) {
                                     if (freshBtn_) freshBtn_->setEnabled(true);
                                 }));
}

void StoreGoodsPanel::choose(const ShopGoodsInfo& goods) {
    askToBuy(open_, type, goods);
}

void StoreGoodsPanel::buy(const ShopGoodsInfo& goods, std::int32_t count, std::function<void()> bought) {
    // The callback holds a copy of the shop type and not `this`, so it doesn't depend on the
    // panel. `bought` is called without a test and must not be empty.
    buyOffer(type, goods, count, [shop = type, bought = std::move(bought)] {
        bought();
        constexpr std::array ladders{std::pair{ShopType::HIGH_LADDER_LOW, "初级兑换"},
                                     std::pair{ShopType::HIGH_LADDER_MEDIUM, "中级兑换"},
                                     std::pair{ShopType::HIGH_LADDER_HIGH, "高级兑换"}};
        for (const auto& [ladder, name] : ladders)
            if (shop == ladder) UsageNotifier::e().onEvent.emit(AnalyticsEventId::TIANTI_GET, name);
    });
}

}  // namespace korvale
