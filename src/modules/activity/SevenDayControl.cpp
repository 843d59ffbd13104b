#include "data/activity/ActivityData.h"
#include "data/tables/user/GiftConfig.h"
#include "modules/activity/GoodsStrip.h"
#include "ui/Screens.h"

#include <algorithm>

namespace korvale {

namespace {

struct DayGiftInfo {
    std::size_t index = 0;
    std::int32_t day = 0;
    std::vector<GoodsInfo> gifts;
    bool canTake = false, isTaken = false;
};

class DayListItem : public BaseView {
public:
    rt::Signal<> taken;

    DayListItem() : BaseView("assets.SevenDayListItem") {
        take_.clicked.connect(scope_, [this] { taken.emit(); });
    }

    void show(const DayGiftInfo& gift) {
        text("dayTxt").setText(std::to_string(gift.day));
        part("takeMark").setVisible(gift.isTaken);
        take_.setVisible(!gift.isTaken);
        take_.setEnabled(gift.canTake);
        take_.setLabel(gift.canTake ? "可领取" : "不可领取");
        goods_.show(gift.gifts);
    }

private:
    HButton take_{clip("takeBtn")};
    GoodsStrip goods_{clip("mcContents"), 0.9f};
};

// The panel with a gift for each of a new club's first seven days.
class SevenDayControl final : public PopUpModuleControl {
public:
    using PopUpModuleControl::PopUpModuleControl;

private:
    void onOpen() override {
        taking_ = false;
        ActivityNotifier::e().onTakeSevenDay.connect(onStage_, [this] { showDays(); });
        ActivityNotifier::e().onUpdateSevenDayStatus.connect(onStage_, [this](bool) { showDays(); });
        showDays();
        const auto open = std::ranges::find(days_.data(), true, &DayGiftInfo::canTake);
        if (open != days_.data().end()) days_.showIndex(int(open - days_.data().begin()));
    }

    void showDays() {
        const ActivityData& activities = ActivityData::instance();
        std::vector<DayGiftInfo> days;
        for (const SignDayVo& day : GiftConfig::instance().newcomerGifts()) {
            const std::size_t index = days.size();
            DayGiftInfo& gift = days.emplace_back();
            gift.index = index;
            gift.day = day.signDay;
            gift.canTake = activities.canTakeSevenDay(index);
            gift.isTaken = activities.isSevenDayTaken(index);
            for (const ConfigPropVo& award : day.awards) gift.gifts.push_back(award.toGoods());
        }
        days_.update(std::move(days));
    }

    void take(const DayGiftInfo& gift) {
        if (taking_ || !gift.canTake) return;
        taking_ = true;
        ActivityData::instance().takeSevenDay(gift.day - 1,
                                              rt::bound(onStage_, [this](std::int32_t) { taking_ = false; }));
    }

    bool taking_ = false;
    ScrollList<DayListItem, DayGiftInfo, &DayGiftInfo::index> days_{
        clip("listHolder"),
        {.padding = 8, .selectable = false},
        [this] {
            auto row = std::make_unique<DayListItem>();
            row->taken.connect(scope_, [this, view = row.get()] {
                if (const int index = days_.indexOf(*view); index >= 0) take(days_[index]);
            });
            return row;
        },
        [](DayListItem& row, const DayGiftInfo& gift) { row.show(gift); }};
};

const ModuleClass<SevenDayControl> sevenDays("SevenDayControl");

}  // namespace
}  // namespace korvale
