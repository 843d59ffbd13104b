/*
 * Connects three notifiers to their displays when it is constructed. Notices and power changes are
 * passed straight on, while names of completed achievements are queued here. A single banner
 * serves them one after another: showBanner() slides it in, lets it stand and slides it out, then
 * calls itself for the next name.
 */
#include "ui/tips/StateNews.h"

#include "data/Notifiers.h"
#include "data/tasks/TaskInfo.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/motion/Tweens.h"
#include "ui/tips/FightChangeTips.h"
#include "ui/tips/RollNotice.h"

namespace korvale {

using rt::Property;

namespace {
constexpr double slideTime = 0.6;
constexpr rt::Seconds standTime{1.5};
constexpr rt::Seconds pause{0.3};  // after what was celebrated before
}  // namespace

StateNews::StateNews() {
    MessageNotifier::e().onNotice.connect(scope_,
                                          [](const std::string& markup, std::int32_t times, std::int32_t priority) {
                                              RollNotice::instance().showNotice(markup, times, priority);
                                          });
    LineupNotifier::e().onFightPower.connect(
        scope_, [](auto&, std::int32_t from, std::int32_t to) { FightChangeTips::showChange(from, to); });
    TaskNotifier::e().onTaskComplete.connect(scope_, [this](const TaskPtr& task) {
        if (task->type != TaskInfo::TYPE_ACHIEVE) return;
        achievements_.push_back(task->name);
        // With more than one name a banner is already running, and its end shows the next one.
        // Starting another here would move the same object twice.
        if (achievements_.size() == 1) showBanner();
    });
}

void StateNews::showBanner() {
    if (!banner_) banner_ = std::make_unique<BaseView>("assest.AchieveMovie");
    // The name stays in the queue until the banner has gone, so that a new achievement can tell
    // from the size whether one is running.
    banner_->text("txtName").setText(achievements_.front());

    rt::Container& banner = banner_->content();
    banner.setTakesPointer(false);
    banner.setX(design::width);
    LayerManager::instance().addToLayer(layer::top, banner.shared_from_this());
    const auto gone = [this, &banner] {
        banner.removeFromParent();
        achievements_.pop_front();
        if (!achievements_.empty()) showBanner();
    };
    // One achievement takes 3 seconds: 0.3 of pause, 0.6 to slide in, 1.5 to stand and 0.6 to
    // slide out.
    rt::tweens().to(scope_, banner, slideTime, {{Property::X, 0}},
                    {.delay = pause, .onEnd = [this, &banner, gone] {
                         rt::tweens().to(scope_, banner, slideTime, {{Property::X, design::width}},
                                         {.delay = standTime, .onEnd = gone});
                     }});
}

}  // namespace korvale
