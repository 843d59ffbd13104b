#include "data/Notifiers.h"
#include "modules/activity/GiftList.h"
#include "modules/activity/GoodsStrip.h"
#include "runtime/text/TextField.h"
#include "ui/control/HButton.h"
#include "ui/list/ScrollList.h"

#include <algorithm>

namespace korvale {

namespace {

class GiftRowView : public BaseView {
public:
    rt::Signal<> pressed;

    GiftRowView() : BaseView("assets.activity.GiftRowSkin") {
        for (HButton* button : {&take_, &go_}) button->clicked.connect(scope_, [this] { pressed.emit(); });
    }

    void show(const GiftRow& row, bool isBusy) {
        text("kindTxt").setText(row.kind);
        text("titleTxt").setMarkup(row.title);
        text("progressTxt").setMarkup(row.note);
        part("takeMark").setVisible(row.mark == GiftRow::Mark::Taken);
        part("timeoutMark").setVisible(row.mark == GiftRow::Mark::Missed);
        take_.setVisible(!row.button.empty() && row.takeable);
        go_.setVisible(!row.button.empty() && !row.takeable);
        for (HButton* button : {&take_, &go_}) {
            button->setLabel(row.button);
            button->setUsable(row.usable && !isBusy);
        }
        goods_.show(row.goods);
    }

private:
    HButton take_{clip("drawBtn")}, go_{clip("gotoBtn")};
    GoodsStrip goods_{clip("mcContent"), 0.9f};
};

// The panel of an activity with steps: what was reached is taken, what wasn't leads to where it can be.
class GiftListPanel final : public ActivityPanelBase {
public:
    GiftListPanel(GiftPage (*read)(), std::vector<Wake> wakes)
        : ActivityPanelBase("assets.activity.GiftListSkin", std::move(wakes)), read_(read) {
        button_.clicked.connect(scope_, [this] { send(page_.press); });
    }

private:
    void onEnter() override { isNew_ = true; }

    void refresh() override {
        page_ = read_();
        text("txtTime").setMarkup(page_.period);
        text("txtRest").setText(page_.about);
        button_.setVisible(!page_.button.empty());
        button_.setLabel(page_.button);
        button_.setUsable(page_.usable && !isBusy());
        rows_.update(page_.rows);
        if (page_.rows.empty() || !std::exchange(isNew_, false)) return;
        const auto first = std::ranges::find(page_.rows, true, &GiftRow::takeable);
        if (first != page_.rows.end()) rows_.scrollToIndex(int(first - page_.rows.begin()), true);
    }

    GiftPage (*read_)();
    GiftPage page_;
    bool isNew_ = true;
    HButton button_{clip("btnGet")};
    ScrollList<GiftRowView, GiftRow, &GiftRow::id> rows_{
        clip("listHolder"),
        {.padding = 8, .selectable = false},
        [this] {
            auto row = std::make_unique<GiftRowView>();
            row->pressed.connect(scope_, [this, view = row.get()] {
                if (const int index = rows_.indexOf(*view); index >= 0) send(rows_[index].press);
            });
            return row;
        },
        [this](GiftRowView& view, const GiftRow& row) { view.show(row, isBusy()); }};
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeGiftListPanel(ActivityType type) {
    auto& news = ActivityNotifier::e();
    const struct {
        ActivityType type;
        GiftPage (*read)();
        std::vector<Wake> wakes;
    } lists[] = {
        {ActivityType::VIP_LV_GIFT, vipGifts, {news.onGetVIPGiftBuyHistory, news.onBuyVIPGift}},
        {ActivityType::RECHARGE_GIFT, rechargeGifts, {news.onGetRechargeGiftTakeHistory, news.onTakeRechargeGift}},
        {ActivityType::USER_LV_GIFT, levelGifts, {news.onGetUserLvGiftTakeHistory, news.onTakeUserLvGift}},
        {ActivityType::EVERYDAY_RECHARGE, everyDayRecharge, {news.onUpdateRows}},
        {ActivityType::TOTAL_CONSUMPTION, totalConsumption, {news.onUpdateRows}},
        {ActivityType::RECHARGE_FEEDBACK, rechargeFeedBack, {news.onUpdateRows}},
        {ActivityType::SINGLE_CHARGE_FEEDBACK, singleChargeFeedBack, {news.onUpdateRows}},
        {ActivityType::OPEN_SERIVEC_FUND, openServiceFund, {news.onUpdateRows}},
    };
    for (const auto& list : lists)
        if (list.type == type) return std::make_unique<GiftListPanel>(list.read, list.wakes);
    return nullptr;
}

}  // namespace korvale
