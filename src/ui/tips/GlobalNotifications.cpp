/*
 * Connects three notifiers to their displays. Notices and power changes are handed on at once,
 * while completed achievements are queued and shown one at a time by the Referee. Its animation is
 * a chain: show() runs in, stop() opens the plate, and leave() runs out and calls back, whereupon
 * the queue drops its front and goes on with the next. The Referee is created for the first
 * achievement and then reused.
 */
#include "ui/tips/GlobalNotifications.h"

#include "data/Notifiers.h"
#include "data/tasks/TaskData.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/tips/FightChangeTips.h"
#include "ui/tips/RollNotice.h"
#include "ui/view/BaseView.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace korvale {

using rt::Property;

namespace {

constexpr rt::Millis pause{300};  // after the previous celebration
constexpr rt::Millis showTime{1500};
constexpr double runIn = 0.6, stopTime = 0.3, lightTime = 0.5, turnTime = 0.1, runOut = 0.5;
constexpr float outside = design::width + 160;  // also on wide screens
constexpr float leansBack = 42, shows = -6, leansOn = -28;

}  // namespace

// The animation for an achievement: a referee runs in along the lower edge, shows a card and runs out again. A plate
// with the name of the achievement extends from him.
class GlobalNotifications::Referee : public BaseView {
public:
    Referee() : BaseView("assest.AchieveMovie") { content().setInteractive(false); }

    // Puts the parts back to their starting state, since one Referee serves all achievements, and
    // begins outside the right edge. `onEnd` is called after he has left the layer.
    void show(const std::string& achievement, std::function<void()> onEnd) {
        onEnd_ = std::move(onEnd);
        name_.setText(achievement);
        stretch(0);
        setTextVisible(false);
        rays_.setVisible(false);
        card_.setRotation(leansBack);
        content().setX(outside);
        LayerManager::instance().addToLayer(layer::top, content().shared_from_this());
        rt::tweens().to(scope_, content(), runIn, {{Property::X, 0}},
                        {.ease = rt::Ease::Linear, .onEnd = [this] { stop(); }});
    }

private:
    void stop() {
        constexpr float besideName = 152, minWidth = 378, maxWidth = 560;
        // The plate fits the name within limits: a text 100 wide gives 252, raised to 378; 300
        // gives 452; 500 gives 652, cut to 560.
        const float full = std::clamp(besideName + name_.textWidth(), minWidth, maxWidth);
        rays_.setVisible(true);
        rays_.setScale(0.78f);
        rt::tweens().to(scope_, rays_, stopTime, {{Property::Scale, 1}});
        rt::tweens().to(scope_, card_, stopTime, {{Property::Rotation, shows}}, {.ease = rt::Ease::BackOut});
        // The tween changes plateWidth_ itself, so each step passes it to stretch() to bring the
        // parts into line. The texts wait until the plate has its full width.
        rt::tweens().to(scope_, &plateWidth_, stopTime, {{plateWidth_, full}},
                        {.onStep = [this] { stretch(plateWidth_); }, .onEnd = [this] { setTextVisible(true); }});
        // Counts from the stop, so the 0.3 seconds in which the plate extends are part of
        // showTime.
        rt::frames().after(scope_, showTime, [this] { leave(); });
    }

    void leave() {
        setTextVisible(false);
        rays_.setVisible(false);
        rt::tweens().to(scope_, &plateWidth_, turnTime, {{plateWidth_, 0}},
                        {.onStep = [this] { stretch(plateWidth_); }});
        rt::tweens().to(scope_, card_, turnTime, {{Property::Rotation, leansOn}});
        // The delay lets the plate close and the card tilt before he starts to run; together this
        // takes 0.6 seconds.
        rt::tweens().to(scope_, content(), runOut, {{Property::X, outside}},
                        {.ease = rt::Ease::Linear, .delay = rt::Seconds(turnTime), .onEnd = [this] {
                             removeFromParent();
                             // The callback only schedules the next show() for later, so onEnd_
                             // isn't replaced while it is running.
                             onEnd_();
                         }});
    }

    // The end piece takes 34 of the width: at 200 the ground is 166 wide and the end is placed at
    // 166. At 34 or less the plate is hidden and the ground stays 1 wide, so that it doesn't get a
    // zero or negative width.
    void stretch(float width) {
        constexpr float end = 34;
        plateWidth_ = width;
        plate_.setVisible(width > end);
        ground_.setWidth(std::max(1.f, width - end));
        end_.setX(width - end);
    }

    // Shows or hides the texts. When they are shown, a light moves over the card.
    void setTextVisible(bool visible) {
        constexpr float besideCard = 110;
        heading_.setVisible(visible);
        name_.setVisible(visible);
        light_.setVisible(visible);
        light_.setX(-besideCard);
        if (visible)
            rt::tweens().to(scope_, light_, lightTime, {{Property::X, besideCard}}, {.ease = rt::Ease::Linear});
    }

    rt::TextField &heading_ = text("txtHeading"), &name_ = text("txtName");
    rt::DisplayObject &plate_ = part("plate"), &ground_ = part("plate/ground"), &end_ = part("plate/end");
    rt::DisplayObject &card_ = part("card"), &rays_ = part("card/rays"), &light_ = part("card/light");
    float plateWidth_ = 0;
    std::function<void()> onEnd_;
};

GlobalNotifications::GlobalNotifications() {
    MessageNotifier::e().onNotice.connect(scope_,
                                          [](const std::string& markup, std::int32_t times, std::int32_t priority) {
                                              RollNotice::instance().showNotice(markup, times, priority);
                                          });
    LineupNotifier::e().onFightPower.connect(
        scope_, [](auto&, std::int32_t from, std::int32_t to) { FightChangeTips::showChange(from, to); });
    TaskNotifier::e().onTaskComplete.connect(scope_, [this](const TaskPtr& task) {
        if (task->type != TaskInfo::TYPE_ACHIEVE) return;
        achievements_.push_back(task->name);
        // With more than one entry a chain is already under way and will reach the new one;
        // another showNext() would restart the referee in the middle of his run.
        if (achievements_.size() == 1) showNext();
    });
}

// Defined here, where Referee is complete, because the unique_ptr has to delete it.
GlobalNotifications::~GlobalNotifications() = default;

// Expects a non-empty queue. The front entry stays in place during its animation, so that the size
// of the queue tells the handler for new tasks that one is running.
void GlobalNotifications::showNext() {
    rt::frames().after(scope_, pause, [this] {
        // Asks again every 300 ms until nothing is held; the front entry keeps its turn meanwhile.
        if (TaskData::isHeld()) return showNext();  // another celebration has begun
        if (!referee_) referee_ = std::make_unique<Referee>();
        referee_->show(achievements_.front(), [this] {
            achievements_.pop_front();
            if (!achievements_.empty()) showNext();
        });
    });
}

}  // namespace korvale
