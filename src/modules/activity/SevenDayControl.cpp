/*
 * Shows the gifts for the first days as rows along a reward track and takes them on a click.
 * showDays() rebuilds the rows from ActivityData when the window opens and whenever one of the two
 * notifications arrives. A click goes from the row's signal to take(), which sends the request;
 * once the disc has had time to turn, the list moves on to the next gift. first_ and reachedDays_
 * are shared with the code that fills the rows.
 */
#include "data/activity/ActivityData.h"
#include "data/bags/Gains.h"
#include "data/tables/user/GiftConfig.h"
#include "modules/activity/RewardTrackStep.h"
#include "runtime/Frames.h"
#include "ui/Screens.h"
#include "ui/rewards/GoodsStrip.h"

#include <algorithm>

namespace korvale {
namespace {

struct DayGiftInfo {
    // Position in the list, from 0, which is also the key by which the list knows its rows. `day`
    // comes from the table.
    std::size_t index = 0;
    std::int32_t day = 0;
    std::vector<GoodsInfo> gifts;
    // If both are false, the row shows the mark for waiting.
    bool canTake = false, isTaken = false;
};

class DayListItem : public BaseView {
public:
    rt::Signal<> taken;

    DayListItem() : BaseView("assets.SevenDayListItem") {
        // Both buttons do the same and differ only in looks, so one signal serves them. The row
        // doesn't know its gift; the owner looks it up.
        for (HButton* button : {&take_, &more_}) button->clicked.connect(scope_, [this] { taken.emit(); });
        setSize(872, 124);
    }

    // `isFirst`: the first gift that can be taken. Only its button is green.
    void show(const DayGiftInfo& gift, bool isFirst) {
        using State = RewardTrackStep::State;
        step_.show(gift.day, RewardTrackStep::dayGoal(gift.day),
                   gift.isTaken   ? State::Taken
                   : gift.canTake ? State::Ready
                                  : State::Open);
        clip("ground").gotoAndStop(gift.canTake ? 2 : 1);
        part("mcContents").setAlpha(gift.isTaken ? 0.45f : 1);
        part("takeMark").setVisible(gift.isTaken);
        part("waitMark").setVisible(!gift.isTaken && !gift.canTake);
        take_.setVisible(gift.canTake && isFirst);
        more_.setVisible(gift.canTake && !isFirst);
        goods_.show(gift.gifts);
    }
    RewardTrackStep& step() { return step_; }

private:
    RewardTrackStep step_{clip("step")};
    HButton take_{clip("takeBtn")}, more_{clip("moreBtn")};
    GoodsStrip goods_{clip("mcContents"), 0.89f};
};

// The gifts for the first seven days of a new club.
class SevenDayControl final : public PopUpModuleControl {
public:
    using PopUpModuleControl::PopUpModuleControl;

private:
    void onOpen() override {
        // The answer to a request is bound to openScope_, so one from an earlier opening may not
        // have reset the flag. Without this line, taking could stay blocked.
        taking_ = false;
        ActivityNotifier::e().onTakeSevenDay.connect(openScope_, [this] { showDays(); });
        ActivityNotifier::e().onUpdateSevenDayStatus.connect(openScope_, [this](bool) { showDays(); });
        showDays();
        if (ActivityData::instance().knowsSevenDays()) return showToday();
        // Scrolls after the answer, whatever its outcome, because today's day isn't known before.
        // The rows are already there by then.
        ActivityData::instance().requestSevenDay(rt::bound(openScope_, [this](Outcome) { showToday(); }));
    }

    void showToday() { showDay(ActivityData::instance().nowDay()); }
    void showDay(int index) {
        // Callers may pass an index without a row: first_ equals the number of days when no gift
        // can be taken.
        if (index >= 0 && index < days_.count()) days_.showIndex(index);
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
        // Both numbers have to be set before days_.update(), since the rows read them when they
        // are filled.
        first_ = int(std::ranges::find(days, true, &DayGiftInfo::canTake) - days.begin());
        reachedDays_ =
            int(std::ranges::count_if(days, [](const DayGiftInfo& gift) { return gift.canTake || gift.isTaken; }));
        days_.update(std::move(days));
    }

    void take(const DayGiftInfo& gift) {
        // Ignores clicks during a request and on a gift that can't be taken, so no second request
        // goes out for the same gift.
        if (taking_ || !gift.canTake) return;
        taking_ = true;
        // Holds the gift back until the disc has turned over.
        const auto answered = [this, hold = Gains::instance().hold()](Outcome outcome) {
            // Cleared after a failure too, so that the user can try again.
            taking_ = false;
            if (outcome.succeeded())
                rt::frames().after(openScope_, RewardTrackStep::turning, [this, hold] { showDay(first_); });
        };
        // The request counts days from 0, so day 3 is sent as 2. This has to match the index used
        // in showDays(), so the table must list its days in order from 1.
        ActivityData::instance().takeSevenDay(gift.day - 1, rt::bound(openScope_, answered));
    }

    int first_ = 0;        // index of the first gift that can be taken
    int reachedDays_ = 0;  // number of days that have been reached
    bool taking_ = false;
    ScrollList<DayListItem, DayGiftInfo, &DayGiftInfo::index> days_{
        clip("listHolder"),
        {.padding = 4, .selectable = false},
        [this] {
            auto row = std::make_unique<DayListItem>();
            row->taken.connect(scope_, [this, view = row.get()] {
                // The index is looked up at the click, because a row may show another gift by
                // then. A row without a gift gives a negative index and is ignored.
                if (const int index = days_.indexOf(*view); index >= 0) take(days_[index]);
            });
            return row;
        },
        [this](DayListItem& row, const DayGiftInfo& gift, ListRowState place) {
            row.show(gift, place.index == first_);
            // Progress counts from 0 at the first disc: three reached days give 2, the third disc,
            // and none gives -1, which leaves the road grey.
            row.step().showTrack(place.index, days_.count(), reachedDays_ - 1, false);
        }};
};

const ModuleClass<SevenDayControl> sevenDays("SevenDayControl");

}  // namespace
}  // namespace korvale
