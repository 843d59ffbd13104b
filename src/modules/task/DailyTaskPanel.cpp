/*
 * Draws the day's score as a mown strip of lawn with a mower at its end, and lets the player take
 * or look into the gifts along it. Opening connects the redraw to the notifiers, lets the base
 * class fill the task list, and then draws the score once at rest; later news moves strip and
 * mower with an animation. Gifts are drawn and tapped by their index in the list of score rewards,
 * so both sides must read that list in the same order.
 */
#include "modules/task/DailyTaskPanel.h"

#include "data/AnalyticsEventId.h"
#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/tables/user/MissionConfig.h"
#include "data/tasks/TaskData.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/module/ModuleIds.h"
#include "ui/tips/BoxLookPanel.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {
constexpr double behindTheBoard = 84;  // minimum position of the mower, at which the score display doesn't cover it

std::string giftName(std::size_t index) {
    return fmt::format("lawn/scoreGift{}", index);
}
}  // namespace

DailyTaskPanel::DailyTaskPanel(Skin skin)
    : TaskListPanel(std::move(skin), TaskInfo::TYPE_DAILY, ModuleIds::TaskModule) {
    for (std::size_t i = 0; i < giftCount; ++i) {
        rt::Clip& gift = clip(giftName(i) + "/giftIcon");
        UIUtil::enlargeClip(gift, {1.5f, 1.5f});
        gift.clicked.connect(scope_, [this, i](auto&) { touch(i); });
    }
}

void DailyTaskPanel::show() {
    // These connections end with shown_ in hide(), so they have to be made again whenever the
    // panel is shown.
    BagNotifier::e().onUpdatePropBag.connect(shown_, [this](std::int32_t id) {
        if (id == goods::TaskScore) showScore(true);
    });
    for (auto* changed : {&TaskNotifier::e().onTaskScoreReward, &TaskNotifier::e().onGetTaskInitData})
        changed->connect(shown_, [this] { showScore(true); });
    TaskListPanel::show();
    showScore(false);
    UsageNotifier::e().onEvent.emit(AnalyticsEventId::DAY_TASK_PANEL, "");
}

void DailyTaskPanel::showScore(bool animated) {
    // The cap keeps the strip within its full width when the player scores more than 120.
    score_ = std::min(TaskData::score(), fullScore);
    text("lawn/scoreTxt").setText(std::to_string(score_));
    const auto& gifts = TaskData::instance().scoreRewards();
    for (std::size_t i = 0; i < giftCount; ++i) {
        part(giftName(i)).setVisible(i < gifts.size());
        if (i >= gifts.size()) continue;
        // The frame is the numeric value of the status plus two, so the order of the status values
        // and the frames of the icon must change together.
        clip(giftName(i) + "/giftIcon").gotoAndStop(int(TaskData::statusOf(gifts[i])) + 2);
        text(giftName(i) + "/scoreTxt").setText(std::to_string(gifts[i].scoreStep));
    }
    // The mower drives to the end of the mown area.
    const double mown = std::max(1.f, fullWidth_ * float(score_) / float(fullScore));
    const double time = animated ? 0.8 : 0;
    // The strip is at least 1 wide, so a score of 0 has to hide it.
    part("lawn/mown").setVisible(score_ > 0);
    rt::tweens().to(mowing_, progressBar_, time, {{rt::Property::Width, mown}}, {.ease = rt::Ease::QuadInOut});
    // With a full width of 480, a score of 12 mows 48, but the mower waits at 84 from the start; a
    // score of 30 mows 120 and the mower stands at its end.
    rt::tweens().to(mowing_, mower_, time, {{rt::Property::X, start_ + std::max(mown, behindTheBoard)}},
                    {.ease = rt::Ease::QuadInOut});
}

void DailyTaskPanel::touch(std::size_t index) {
    const auto& gifts = TaskData::instance().scoreRewards();
    if (index >= gifts.size()) return;
    const auto status = TaskData::statusOf(gifts[index]);
    if (status != TaskScoreRewardInfo::Taken) playClickSound();
    switch (status) {
        case TaskScoreRewardInfo::Taken:
            return;
        case TaskScoreRewardInfo::CanTake:
            return TaskData::instance().takeScoreReward(gifts[index].id);
        case TaskScoreRewardInfo::NotReached:
            // The table counts gifts from 1, so gift 0 asks for entry 1. Without an entry the tap
            // does nothing more.
            if (const DayMissionExchangeVo* box = MissionConfig::instance().getDayExchange(std::int32_t(index) + 1))
                BoxLookPanel::showAwards(box->obtain, "获得" + highlight(box->finishTarget) + "个任务积分可以获得");
    }
}

}  // namespace korvale
