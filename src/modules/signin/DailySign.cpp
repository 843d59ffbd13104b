/*
 * Shows the sign-in calendar and collects the reward of the current day. SignData supplies the
 * state, SignDayData turns it into one entry per configured day, and the list shows each as a
 * lamp. A touch on the available day sends the request while a hold keeps the reward back; on
 * success the lamp plays its animation and the hold ends after it. Other unsigned days just show a
 * tip about their reward.
 */
#include "data/activity/SignData.h"
#include "data/bags/Gains.h"
#include "data/tables/SmallTables.h"
#include "modules/signin/SignRules.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/tips/ItemTips.h"

#include <fmt/format.h>

namespace korvale {
namespace {

using rt::Property;

// A date without an entry in the table gives an empty GoodsInfo, so callers need no check of their
// own.
GoodsInfo rewardOf(std::int32_t date) {
    const SignVo* day = SignConfig::instance().getSignDay(date);
    return day ? GoodsInfo(day->itemId, std::uint32_t(day->itemCount)) : GoodsInfo();
}

// A day of the calendar as a lamp: dark, available or lit.
class SignRewardItem final : public BaseView {
public:
    SignRewardItem() : BaseView("assets.dailySign.RewardItemSkin") { cell_.placeIn(clip("cell")); }

    void show(const SignDayData& day) {
        // Ends an animation that is still running; otherwise its later steps would change the lamp
        // after the new day has been shown.
        burning_.end();
        cell_.show(awardLook(rewardOf(day.date)));
        const SignVo* row = SignConfig::instance().getSignDay(day.date);
        part("doubleVip").setVisible(row && row->vipLv > 0);
        if (row) text("doubleVip/vipTxt").setText(fmt::format("VIP{}双倍", row->vipLv));
        part("canTake").setVisible(day.canTake);
        setLight(day.status == SignDayData::STATUS_SIGN);
    }

    // The lamp flickers twice and turns on, then the tick appears.
    void light() {
        constexpr rt::Millis flicker{50};
        constexpr double grow = 0.25, drop = 0.2;
        part("canTake").setVisible(false);
        // Steps 0 to 3 run at 0, 50, 100 and 150 ms and switch the light on, off, on and off. The
        // final lighting follows at 200 ms.
        for (int i = 0; i < 4; ++i)
            rt::frames().after(burning_, flicker * i, [this, on = i % 2 == 0] { light_.setVisible(on); });
        rt::frames().after(burning_, flicker * 4, [this] {
            // Shows light and tick at full scale; the tick is then hidden again until the light
            // has grown.
            setLight(true);
            tick_.setVisible(false);
            light_.setScale(0.1f);
            rt::tweens().to(
                burning_, light_, grow, {{Property::Scale, 1}}, {.onEnd = [this] {
                    tick_.setVisible(true);
                    tick_.setScale(1.6f);
                    rt::tweens().to(burning_, tick_, drop, {{Property::Scale, 1}}, {.ease = rt::Ease::BackOut});
                }});
        });
    }

private:
    void setLight(bool on) {
        for (rt::DisplayObject* shown : {&light_, &tick_}) {
            shown->setVisible(on);
            // An interrupted animation can leave the light at 0.1 or the tick at 1.6, so the scale
            // is reset too.
            shown->setScale(1);
        }
    }

    ItemCell cell_;
    rt::DisplayObject &light_ = part("light"), &tick_ = part("tick");
    rt::Scope burning_;
};

// The daily sign-in calendar.
class DailySignControl final : public PopUpModuleControl {
public:
    explicit DailySignControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        days_.clicked.connect(scope_, [this](int index) { touch(days_[index]); });
    }

private:
    void onOpen() override {
        UserNotifier::e().onGetDailySign.connect(openScope_, [this] { showToday(); });
        UserNotifier::e().onTakeDailySign.connect(openScope_, [this] { showDays(); });
        showToday();
        SignData::instance().requestSignList();
    }

    static DailySignInfo info() {
        const DailySignInfo* known = SignData::instance().info();
        return known ? *known : DailySignInfo{.signDay = 0, .isSigned = true};  // nothing can be taken until loaded
    }
    static std::int32_t signedDays() { return info().signDay; }

    void showToday() {
        showDays();
        // Dates start at 1 and indices at 0, so the number of signed days is the index of the next
        // day: after 4 days, index 4 is date 5.
        days_.scrollToIndex(signedDays());
    }
    void showDays() {
        std::vector<SignDayData> days;
        for (std::size_t i = 0; i < SignConfig::instance().configs().size(); ++i)
            days.push_back(SignDayData::of(std::int32_t(i) + 1, info()));
        days_.update(std::move(days));
        text("signTotalTxt").setText(std::to_string(signedDays()));
    }

    void touch(const SignDayData& day) {
        if (day.status == SignDayData::STATUS_SIGN) return;
        if (!day.canTake) {
            const GoodsInfo reward = rewardOf(day.date);
            return ItemTips::show(reward.srcID, {.count = std::int32_t(reward.num)});
        }
        // Holds the reward back until the lamp is lit.
        static constexpr rt::Millis lighting{700};
        SignData::instance().sign(
            day.date, rt::bound(openScope_, [this, date = day.date, hold = Gains::instance().hold()](Outcome outcome) {
                // Looks the row up by date when the answer comes, since the list may have been
                // updated meanwhile. There may be no row for it, and then the hold simply ends
                // with the callback.
                SignRewardItem* lamp = days_.rowAt(days_.indexOf(date));
                if (!outcome.succeeded() || !lamp) return;
                lamp->light();
                // The empty callback exists for its capture: its copy of the hold keeps the reward
                // back until the time is over.
                rt::frames().after(openScope_, lighting, [hold] {});
            }));
    }

    ScrollList<SignRewardItem, SignDayData, &SignDayData::date> days_{
        clip("listHolder"),
        {.colNum = 5, .padding = 35, .selectable = false},
        [](SignRewardItem& lamp, const SignDayData& day) { lamp.show(day); }};
};

const ModuleClass<DailySignControl> dailySign("DailySignControl");

}  // namespace
}  // namespace korvale
