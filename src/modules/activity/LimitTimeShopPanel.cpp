#include "data/activity/TimedActivities.h"
#include "data/bags/ShopInfo.h"
#include "modules/activity/ActivityPanel.h"
#include "modules/activity/GiftList.h"
#include "modules/store/Purchase.h"
#include "runtime/text/TextField.h"
#include "ui/cells/GoodsPriceCell.h"
#include "ui/list/ScrollList.h"
#include "ui/tips/CountPanel.h"

#include <fmt/format.h>

#include <cmath>

namespace korvale {
namespace {

constexpr int fullPercent = 100;

ShopGoodsInfo offerOf(const ActivityRow& row) {
    ShopGoodsInfo offer;
    offer.id = row.id;
    if (!row.items.empty()) {
        offer.propID = row.items.front().srcID;
        offer.propNum = std::int32_t(row.items.front().num);
    }
    offer.buyTimes = row.curNum;
    offer.buyMaxTimes = row.maxNum;
    offer.payType = goods::Diamonds;
    offer.originPrice = offer.priceMax = row.money;
    return offer;
}

// An offer of the limited-time shop, with its discount.
class LimitShopViewItem : public BaseView {
public:
    LimitShopViewItem() : BaseView("assets.activity.LimitShopViewItemSkin") {
        clip("cell").add(cell_.content().shared_from_this());
        clip("cell").setInteractiveChildren(false);
    }

    void show(const ActivityRow& row) {
        cell_.show(offerOf(row));
        const bool isCheaper = row.radio > 0 && row.radio < fullPercent;
        part("discount").setVisible(isCheaper);
        text("txtP0").setVisible(isCheaper);
        if (!isCheaper) return;
        text("discount/txtRadio").setText(fmt::format("{:g}折", double(row.radio) / 10));
        text("txtP0").setMarkup(
            fmt::format("原价 <s>{}</s>", std::lround(double(row.money) * fullPercent / row.radio)));
    }

private:
    GoodsPriceCell cell_;
};

class LimitTimeShopPanel final : public ActivityPanelBase {
public:
    LimitTimeShopPanel() : ActivityPanelBase("assets.activity.LimitTimeShopSkin") {
        text("txtRest").setText("每日0点刷新商品");
        goods_.clicked.connect(scope_, [this](int index) { ask(goods_[index]); });
    }

private:
    void refresh() override {
        const ActivityRows* shop = TimedActivities::instance().rows(ActivityType::LIMIT_TIME_SHOP);
        if (!shop) return;
        text("txtTime").setText(periodText(*shop));
        goods_.update(shop->rows);
        if (!shop->viewed) TimedActivities::instance().markViewed(ActivityType::LIMIT_TIME_SHOP);
    }

    void ask(const ActivityRow& row) {
        const ShopGoodsInfo offer = offerOf(row);
        if (offer.isSoldOut()) return;
        CountPanel::ask(shown_,
                        {.action = "购买",
                         .goods = offer.propID,
                         .portion = offer.propNum,
                         .most = offer.buyMaxTimes - offer.buyTimes,
                         .note = purchaseLimit(offer),
                         .currency = offer.payType,
                         .price = [price = row.money](int count) { return std::int64_t(price) * count; },
                         .isPaid = true},
                        [id = row.id, price = row.money](int count) {
                            if (!canPay(goods::Diamonds, std::int64_t(price) * count)) return false;
                            TimedActivities::instance().getAward(ActivityType::LIMIT_TIME_SHOP, id, count);
                            return true;
                        });
    }

    ScrollList<LimitShopViewItem, ActivityRow, &ActivityRow::id> goods_{
        clip("mcContent"),
        {.colNum = 4, .padding = 16, .selectable = false},
        [](LimitShopViewItem& item, const ActivityRow& row) { item.show(row); }};
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeLimitTimeShopPanel() {
    return std::make_unique<LimitTimeShopPanel>();
}

}  // namespace korvale
