/*
 * Sells the goods of the limited-time shop in a list with two columns. refresh() takes the rows
 * from TimedActivities and updates the list; a click on an item comes back as a signal, and ask()
 * opens the count panel for the row behind it. The purchase is requested there, once a count is
 * chosen and canPay() agrees. Until the first rows arrive, isNew_ stays set, so the jump to the
 * first available offer isn't lost.
 */
#include "data/Markup.h"
#include "data/activity/ActivityData.h"
#include "data/activity/TimedActivities.h"
#include "modules/activity/ActivityPanel.h"
#include "modules/activity/GiftList.h"
#include "modules/store/Purchase.h"
#include "runtime/text/TextField.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"
#include "ui/rewards/GoodsStrip.h"
#include "ui/tips/CountPanel.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {
namespace {

constexpr int fullPercent = 100;

std::string stockText(const ActivityRow& row) {
    // With a limit of 5 and 3 bought, 2 are left. The result never falls below 0, even if the
    // count exceeds the limit.
    return fmt::format("今日可买{}件", highlight(std::max(0, row.maxNum - row.curNum)));
}

// An offer of the limited-time shop, with its discount.
class LimitShopViewItem : public BaseView {
public:
    rt::Signal<> pressed;

    LimitShopViewItem() : BaseView("assets.activity.LimitShopViewItemSkin") {
        drawBtn_.clicked.connect(scope_, [this] { pressed.emit(); });
    }

    void show(const ActivityRow& row) {
        // Takes the first item only; an offer without items gives an empty strip instead of
        // reading past the end.
        goods_.show({row.items.begin(), row.items.begin() + (row.items.empty() ? 0 : 1)});
        text("txtLabel").setMarkup(stockText(row));
        part("mcSoldOut").setVisible(!row.takeable());
        drawBtn_.setVisible(row.takeable());
        text("txtP1").setText(std::to_string(row.money));
        // The price is reduced for 1 to 99 percent. Excluding 0 also protects the division below.
        const bool isCheaper = row.radio > 0 && row.radio < fullPercent;
        part("discount").setVisible(isCheaper);
        text("txtP0").setVisible(isCheaper);
        if (!isCheaper) return;
        // 85 percent becomes 8.5 and 80 becomes 8, since the format drops a trailing zero.
        text("discount/txtRadio").setText(fmt::format("{:g}折", double(row.radio) / 10));
        // Calculates the old price back from the reduced one: 100 at 85 percent gives 117.6,
        // rounded to 118.
        text("txtP0").setMarkup(
            fmt::format("原价 <s>{}</s>", std::lround(double(row.money) * fullPercent / row.radio)));
    }

private:
    GoodsStrip goods_{clip("goods"), 1};
    HButton drawBtn_{clip("drawBtn")};
};

class LimitTimeShopPanel final : public ActivityPanelBase {
public:
    LimitTimeShopPanel() : ActivityPanelBase("assets.activity.LimitTimeShopSkin") {
        text("txtRest").setText("每日0点刷新商品");
    }

private:
    void onEnter() override { isNew_ = true; }

    void refresh() override {
        const ActivityRows* shop = TimedActivities::instance().rows(ActivityType::LIMIT_TIME_SHOP);
        if (!shop) {
            // Missing rows may still be on their way, so the loading state ends only if the
            // request was refused.
            if (ActivityData::instance().isRefused(ActivityType::LIMIT_TIME_SHOP)) goods_.endLoading();
            return;
        }
        text("txtTime").setText(periodText(*shop));
        goods_.update(shop->rows);
        if (std::exchange(isNew_, false)) goods_.scrollToIndex(shop->firstTakeableIndex(), true);
        if (!shop->viewed) TimedActivities::instance().markViewed(ActivityType::LIMIT_TIME_SHOP);
    }

    void ask(const ActivityRow& row) {
        // The panel below reads the first item, so there must be one.
        if (row.items.empty() || !row.takeable()) return;
        // The callbacks copy the id and the price, because the row may be replaced while the panel
        // is open. The total is calculated in 64 bits, so a large count doesn't overflow it.
        CountPanel::ask(shown_,
                        {.action = "购买",
                         .goods = row.items.front().srcID,
                         .portion = int(row.items.front().num),
                         .most = row.maxNum - row.curNum,
                         .note = stockText(row),
                         .currency = goods::Diamonds,
                         .price = [price = row.money](int count) { return std::int64_t(price) * count; },
                         .isPaid = true},
                        [id = row.id, price = row.money](int count) {
                            if (!canPay(goods::Diamonds, std::int64_t(price) * count)) return false;
                            TimedActivities::instance().getAward(ActivityType::LIMIT_TIME_SHOP, id, count);
                            return true;
                        });
    }

    bool isNew_ = true;  // since the panel was opened, no goods have been shown
    ScrollList<LimitShopViewItem, ActivityRow, &ActivityRow::id> goods_{
        clip("mcContent"),
        {.colNum = 2, .padding = 21.15f, .selectable = false},
        [this] {
            auto item = std::make_unique<LimitShopViewItem>();
            item->pressed.connect(scope_, [this, view = item.get()] {
                // Finds the row that the view shows at the time of the click; without one, the
                // click is ignored.
                if (const int index = goods_.indexOf(*view); index >= 0) ask(goods_[index]);
            });
            return item;
        },
        [](LimitShopViewItem& item, const ActivityRow& row) { item.show(row); }};
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeLimitTimeShopPanel() {
    return std::make_unique<LimitTimeShopPanel>();
}

}  // namespace korvale
