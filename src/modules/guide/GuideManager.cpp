/*
 * Runs guide steps from a check that repeats every 300 ms. Reported views are kept in a list, and
 * the check begins the step that fits the current state and the latest seen view. Events without a
 * view start their step at once. A running step performs its actions in turn, with callbacks from
 * the dialog, pointer and movie leading back to next(). However a step stops, end() closes run_,
 * which drops the callbacks bound to it. The state lives in UserData and GuideFlags, so the
 * actions that change it decide which step follows.
 */
#include "modules/guide/GuideManager.h"

#include "data/bags/BagData.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "data/user/UserData.h"
#include "modules/guide/UserLvUpPanel.h"
#include "protocol/Net.h"
#include "runtime/Frames.h"
#include "runtime/base/Log.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/PopLayerManager.h"
#include "ui/rewards/RewardPanels.h"
#include "ui/util/DisplayUtil.h"

#include "account.pb.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace korvale {
namespace {

constexpr rt::Millis checkInterval{300};
constexpr rt::Millis screenChangeDelay{700};
constexpr rt::Millis uncoveredDelay{1400};
constexpr rt::Millis panelDelay{800};
constexpr rt::Seconds repeatDelay{8};
constexpr rt::Millis reminderInterval{3000};
constexpr int maxRepeats = 3;

// The function guide is left out until the newbie tutorial is done, so the tutorial takes
// precedence.
GuideState stateNow() {
    const GuideFlags& flags = GuideFlags::instance();
    const std::int32_t newbie = UserData::instance().userInfo.newbie;
    if (newbie != NewbieStepEnum::Done) return {newbie};
    return {newbie, flags.currentGuideId(), flags.currentGuideStep};
}

bool leads(const GuideState& state) {
    return state.newbie != NewbieStepEnum::Done || !state.function.empty();
}

// Anything in the pop layer hides the views outside it. Of several open panels only the last
// decides, as each pass overwrites the result: with A below B, a view in A gives true, then false.
bool isSeen(const rt::DisplayObject& view) {
    if (!DisplayUtil::isShown(view)) return false;
    const rt::Container& pop = LayerManager::instance().getLayerByName(layer::pop);
    if (pop.count() > 0 && !view.isInside(pop)) return false;
    bool isFree = true;
    PopLayerManager::instance().openPanels().each(
        [&](IModuleTarget* panel) { isFree = view.isInside(panel->target()); });  // the last panel is the topmost
    return isFree;
}

// Finds a part by its path, starting from the view or any of its descendants.
rt::DisplayObject* findWithin(const rt::Container& view, std::string_view path) {
    // A direct path wins over one that starts deeper. The children are then searched depth first.
    if (rt::DisplayObject* part = view.findPath(path)) return part;
    for (const auto& child : view.children())
        if (const auto* inner = dynamic_cast<const rt::Container*>(child.get()))
            if (rt::DisplayObject* part = findWithin(*inner, path)) return part;
    return nullptr;
}

}  // namespace

GuideManager::GuideManager() {
    reminder_.content().setName("GuideReminder");
    GuideNotifier::e().onTrigger.connect(scope_,
                                         [this](GuideTrigger trigger, rt::Container* view) { report(trigger, view); });
    pointer_.done.connect(scope_, [this] { next(); });
    // Set before finish(), so that update() doesn't repeat the step on the same report of the
    // view.
    pointer_.missed.connect(scope_, [this] {
        refused_ = true;
        finish();
    });
    // Losing the part isn't a refusal, so the step may run again after `repeatDelay`.
    pointer_.lost.connect(scope_, [this] { finish(); });
    rt::frames().repeat(scope_, checkInterval, [this] { update(); });
    rt::stage().pressed.connect(scope_, [this](rt::PointerEvent&) {  // any touch counts as activity
        idleSince_ = rt::frames().clock().now();
        reminder_.remove();
    });
    RewardPanels::instance().closed.connect(scope_, [this] { report(GuideTrigger::GiftSeen, nullptr); });
    RewardPanels::instance().makeLevelUpPanel = [](const Obtained::LevelUp& levelUp) {
        return std::make_shared<UserLvUpPanel>(levelUp);
    };
    // RewardPanels may already be gone when this scope ends, hence the check.
    scope_.atEnd([] {
        if (RewardPanels::exists()) RewardPanels::instance().makeLevelUpPanel = nullptr;
    });
#ifndef NDEBUG
    listenForDevelopmentTaps();
#endif
}

void GuideManager::listenForDevelopmentTaps() {
    developmentTaps_.emplace();
    developmentTaps_->hideGuide.connect(scope_, [this] { abandon(); });
    developmentTaps_->levelUp.connect(scope_, [] {
        const PropBag& purse = BagData::instance().propBag;
        PopPanelQueue::instance().add(
            std::make_shared<UserLvUpPanel>(Obtained::LevelUp{.from = 1,
                                                              .to = UserData::instance().userInfo.lv(),
                                                              .energy = purse.energy(),
                                                              .stamina = purse.stamina()}));
        PopPanelQueue::instance().run();
    });
}

// A running step uses the same dialog, so it has to end first.
void GuideManager::show(std::int32_t messageId, std::function<void()> done) {
    abandon();
    dialog_.show(messageId, std::move(done));
}

void GuideManager::showText(const std::string& markup, std::function<void()> done, float dim) {
    abandon();
    dialog_.showText(markup, std::move(done), dim);
}

// Leaves the local newbie value alone; callers that want to move on change it themselves.
void GuideManager::finishStep(std::int32_t step) {
    wire::FinishNewbieStepReqMsg request;
    request.set_step_id(step);
    net().send(request);
}

// An event without a view is matched once against the current state. It replaces a running step if
// one fits and is otherwise dropped. A view is only listed here, and update() acts on it later.
void GuideManager::report(GuideTrigger trigger, rt::Container* view) {
    if (!view) {
        if (const GuideStep* step = findGuideStep(stateNow(), trigger)) {
            abandon();
            // The empty view pointer makes begin() set `withoutView_`.
            begin(*step, {trigger, {}, ++lastNumber_}, false);
        }
        return;
    }
    const auto isSame = [view](const VisibleView& each) { return each.view.lock().get() == view; };
    const auto before = std::ranges::find_if(visibleViews_, isSame);
    // The entry keeps its number, so update() doesn't take it for a new view and restart the step.
    // Reporting B in A, B, C gives A, C, B.
    if (before != visibleViews_.end() && before->trigger == trigger && !before->left && isSeen(*view)) {
        std::rotate(before, before + 1, visibleViews_.end());  // same view as before: only moves to the end
        return;
    }
    // The new number tells update() that this is a fresh appearance, even if the view object is
    // the same.
    std::erase_if(visibleViews_, [&](const VisibleView& each) { return each.view.expired() || isSame(each); });
    visibleViews_.push_back({trigger, view->weak_from_this(), ++lastNumber_});
}

// Starts the guide of a view that the player sees for the first time, unless another guide is running.
void GuideManager::startFirstUseGuide() {
    GuideFlags& flags = GuideFlags::instance();
    // Before the flags are loaded, a guide that has already been seen would look new.
    if (!flags.isLoaded() || leads(stateNow())) return;
    for (const VisibleView& each : visibleViews_) {
        const std::string_view guide = guideOfFirstUse(each.trigger);
        const auto view = each.view.lock();
        if (!guide.empty() && !flags.isFlagSet(guide) && view && isSeen(*view)) return flags.startFunctionGuide(guide);
    }
}

// The result points into `visibleViews_` and is valid only until that list changes.
const GuideManager::VisibleView* GuideManager::findVisibleView(const GuideState& state) const {
    const auto at = std::ranges::find_if(visibleViews_.rbegin(), visibleViews_.rend(), [&](const VisibleView& each) {
        const auto view = each.view.lock();
        return view && findGuideStep(state, each.trigger) && isSeen(*view);
    });
    return at == visibleViews_.rend() ? nullptr : &*at;
}

// Forgets views that have left the stage. When they return, they may show something else, so they report again.
void GuideManager::updateVisibility() {
    // `onStage` comes from the previous check, so a view reported before it reaches the stage
    // isn't dropped early.
    std::erase_if(visibleViews_, [](const VisibleView& each) {
        const auto view = each.view.lock();
        return each.onStage && !(view && view->onStage());
    });
    for (VisibleView& each : visibleViews_) {
        const auto view = each.view.lock();
        const bool seen = view && isSeen(*view);
        each.onStage = view && view->onStage();
        // Must come before `seen` is overwritten. Once set it stays, so the next report of this
        // view gets a new number.
        each.left = each.left || (each.seen && !seen);
        each.seen = seen;
    }
}

// Starts the step that belongs to the latest visible view. If the player has moved on to another view, cancels the
// running step.
void GuideManager::update() {
    updateVisibility();
    startFirstUseGuide();
    // Read after startFirstUseGuide(), which may change the state.
    const GuideState state = stateNow();
    updateReminder(leads(state) || busy_);
    if (!leads(state) && !busy_) return;
    const VisibleView* at = findVisibleView(state);
    if (!at || dialog_.isShown()) return;
    if (busy_) {
        // A step without a view isn't tied to any screen, so a change of views doesn't cancel it.
        if (withoutView_ || at->number == view_.number) return;
        // This resets `endTime_`, so the delay below holds the new step back until a later check.
        abandon();
    }
    const GuideStep* step = findGuideStep(state, at->trigger);
    const bool again = step == step_ && at->number == view_.number;
    const rt::Nanos idle = rt::frames().clock().now() - endTime_;
    // After a panel has closed, its button may still open another screen.
    const bool uncovered = !withoutView_ && at->number < view_.number;
    // The same step on the same report waits 8 seconds, or stays off if the player refused it.
    // Five seconds after its end, it is past the screen delay but still waits.
    if (idle < (uncovered ? uncoveredDelay : screenChangeDelay) || (again && (refused_ || idle < repeatDelay))) return;
    begin(*step, *at, again);
}

// Marks the story button with a blinking frame while the player is idle on the main screen. The frame doesn't block
// touches.
void GuideManager::updateReminder(bool led) {
    const auto main = std::ranges::find_if(visibleViews_, [](const VisibleView& each) {
        const auto view = each.view.lock();
        return each.trigger == GuideTrigger::Main && view && isSeen(*view);
    });
    const rt::Nanos now = rt::frames().clock().now();
    if (led || main == visibleViews_.end() || dialog_.isShown()) idleSince_ = now;
    // Whole intervals are counted: 2 s gives 0 and no frame, 4 s gives 1 and a frame, 7 s gives 2
    // and none. The reset above also gives 0, so `main` is a real entry below this line.
    if ((now - idleSince_) / reminderInterval % 2 == 0) return reminder_.remove();
    if (reminder_.content().onStage()) return;
    const auto view = main->view.lock();
    if (const rt::DisplayObject* entry = findWithin(static_cast<const rt::Container&>(*view), storyEntry))
        reminder_.mark(*entry);
}

void GuideManager::begin(const GuideStep& step, const VisibleView& at, bool again) {
    // Runs are counted per guide, so a change of newbie step or function starts the count afresh.
    if (!step_ || step_->newbie != step.newbie || step_->function != step.function) runs_.clear();
    step_ = &step;
    view_ = at;
    isRepeat_ = again;
    busy_ = true;
    withoutView_ = !at.view.lock();
    refused_ = false;
    nextAction_ = 0;
    // The count rises in finish(). Runs start at counts 0, 1 and 2, and the fourth attempt is
    // skipped.
    runs_[&step] < maxRepeats ? next() : skip();
}

void GuideManager::next() {
    // Ends what the previous action left behind, so that a late callback can't advance the step
    // twice.
    run_.end();
    if (!busy_) return;
    if (nextAction_ == step_->actions.size()) return finish();
    // The index moves on before the action runs, because some actions call next() from within.
    const GuideAction& action = step_->actions[nextAction_++];
    const auto continueRun = rt::bound(run_, [this] { next(); });
    switch (action.kind) {
        case GuideAction::Kind::Say:
            // A repeat leaves out the talking and goes straight to what the player has to do.
            if (isRepeat_) return next();
            return say(action);
        case GuideAction::Kind::SayText:
            return isRepeat_ ? next() : dialog_.showText(std::string(action.name), continueRun);
        case GuideAction::Kind::Look:
            // A missing part is passed over here, whereas press() ends the step.
            if (const auto part = isRepeat_ ? nullptr : find(action.name)) return pointer_.look(*part, action.tip);
            return next();
        case GuideAction::Kind::Press:
            return press(action);
        case GuideAction::Kind::Calm:
            rt::frames().after(run_, panelDelay, [this] {
                // Stepping back makes next() take this action again, so it checks every 800 ms
                // until the pop layer is empty.
                if (LayerManager::instance().getLayerByName(layer::pop).count() > 0) --nextAction_;
                next();
            });
            return;
        case GuideAction::Kind::Movie:
            return movie_.show(std::string(action.name), continueRun);
        case GuideAction::Kind::Aside:
            // finish() then raises the count to 1, so a step that gets this far isn't skipped for
            // running often.
            runs_[step_] = 0;
            return next();
        case GuideAction::Kind::Home:
            ModuleManager::instance().backToMain();
            return next();
        default:
            applyState(action);
            next();
    }
}

void GuideManager::say(const GuideAction& line) {
    const auto part = line.name.empty() ? nullptr : find(line.name);
    if (part) pointer_.look(*part);
    dialog_.show(line.id, rt::bound(run_, [this] {
                     pointer_.remove();
                     next();
                 }));
    // Has to follow show(), which puts the box back to its normal height.
    if (part) dialog_.uncover(part->boundsIn(LayerManager::instance().getLayerByName(layer::top)));
}

void GuideManager::press(const GuideAction& action) {
    const auto part = find(action.name);
    if (!part) {
        rt::logWarning("guide: part {} not found", action.name);
        // Counts as a run, so a part that stays missing leads to skip() instead of endless
        // attempts.
        return finish();
    }
    const bool speaks = action.id != 0 && !isRepeat_;
    // The part can be pressed while the line is still shown; the tip follows once the line has
    // closed.
    pointer_.press(part, speaks ? 0 : action.tip);
    if (!speaks) return;
    // An early press leads to next(), which ends `run_` and so takes the line away.
    run_.atEnd([this] { dialog_.hide(); });
    dialog_.show(action.id, rt::bound(run_, [this, part, tip = action.tip] { pointer_.press(part, tip); }));
}

// Finds a part in the view that triggered the step, then in that view's ancestors; without such a view, in all visible
// ones, the latest first.
std::shared_ptr<rt::DisplayObject> GuideManager::find(std::string_view path) const {
    const auto within = [path](const rt::DisplayObject& view) -> std::shared_ptr<rt::DisplayObject> {
        rt::DisplayObject* part = findWithin(static_cast<const rt::Container&>(view), path);
        return part ? part->shared_from_this() : nullptr;
    };
    if (!withoutView_) {
        const auto view = view_.view.lock();
        // An empty path stands for the view itself.
        if (!view || path.empty()) return view;
        // Going outwards from the view makes the nearest match win when several screens have a
        // part of that name.
        for (const rt::DisplayObject* around = view.get(); around; around = around->parent())
            if (auto part = within(*around)) return part;
        return nullptr;
    }
    for (const VisibleView& each : visibleViews_ | std::views::reverse)
        if (const auto view = each.view.lock(); view && isSeen(*view))
            if (auto part = path.empty() ? view : within(*view)) return part;
    return nullptr;
}

// Performs an action that only changes or reports the guide's state.
void GuideManager::applyState(const GuideAction& action) {
    GuideFlags& flags = GuideFlags::instance();
    std::int32_t& newbie = UserData::instance().userInfo.newbie;
    switch (action.kind) {
        case GuideAction::Kind::Report:
            // Sends the value as it is now, so a Step action placed earlier changes what is
            // reported.
            return finishStep(newbie);
        case GuideAction::Kind::Step:
            newbie = action.id;
            return;
        case GuideAction::Kind::SubStep:
            flags.currentGuideStep = action.id;
            return;
        case GuideAction::Kind::End:
            return flags.endGuideStep();
        case GuideAction::Kind::Later:
            return flags.startFunctionGuide("");
        default:
            return;
    }
}

// Cancels the running step. If an event without a view has triggered it, its remaining state changes are still applied.
void GuideManager::abandon() {
    if (!busy_) return;
    // A view stays listed and can start its step again, but the event doesn't stay anywhere.
    // Actions that don't concern the state are ignored by applyState().
    for (; withoutView_ && nextAction_ < step_->actions.size(); ++nextAction_) applyState(step_->actions[nextAction_]);
    pointer_.remove();
    movie_.remove();
    // hide() doesn't call the line's callback, so the cancelled step isn't continued.
    dialog_.hide();
    end();
}

// Keeps `step_` and `view_`, which update() compares with the next candidate to recognise a
// repeat.
void GuideManager::end() {
    run_.end();
    busy_ = false;
    endTime_ = rt::frames().clock().now();
}

// Unlike abandon(), this counts the run towards `maxRepeats`.
void GuideManager::finish() {
    if (!busy_) return;
    ++runs_[step_];
    end();
}

// Skips a step that has run `maxRepeats` times without leading to the next one.
void GuideManager::skip() {
    end();
    runs_.clear();
    if (step_->newbie < NewbieStepEnum::Scout) {  // this part of the tutorial continues with the match itself
        // Holds the step back on this report of the view. A new report may start it again, with
        // the count back at zero.
        refused_ = true;
        return;
    }
    rt::logWarning("guide: step {} {} skipped after repeated failures", step_->newbie, step_->function);
    if (step_->newbie != NewbieStepEnum::Done) {
        finishStep(step_->newbie);
        // Moves the local state on as well, so that update() looks for the following step.
        UserData::instance().userInfo.newbie = NewbieStepEnum::after(step_->newbie);
    } else {
        // With the flag set, startFirstUseGuide() doesn't pick this guide again.
        GuideFlags::instance().setFlag(step_->function);
        GuideFlags::instance().startFunctionGuide("");
    }
}

}  // namespace korvale
