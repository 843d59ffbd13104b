#include "modules/guide/GuideManager.h"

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

#include "account.pb.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace korvale {
namespace {

constexpr rt::Millis looksEvery{300};
constexpr rt::Millis screensChangeIn{700};
constexpr rt::Millis screensGoIn{1400};
constexpr rt::Millis panelsComeIn{800};
constexpr rt::Seconds triesAgainAfter{8};
constexpr rt::Millis remindsEvery{3000};
constexpr int timesToPass = 3;

GuideState stateNow() {
    const GuideFlags& flags = GuideFlags::instance();
    const std::int32_t newbie = UserData::instance().userInfo.newbie;
    if (newbie != NewbieStepEnum::Done) return {newbie};
    return {newbie, flags.currentGuideId(), flags.currentGuideStep};
}

bool leads(const GuideState& state) {
    return state.newbie != NewbieStepEnum::Done || !state.function.empty();
}

bool isSeen(const rt::DisplayObject& view) {
    if (!view.onStage()) return false;
    for (const rt::DisplayObject* each = &view; each; each = each->parent())
        if (!each->visible()) return false;
    const rt::Container& pop = LayerManager::instance().getLayerByName(layer::pop);
    if (pop.count() > 0 && !view.isInside(pop)) return false;
    bool isFree = true;
    PopLayerManager::instance().openPanels().each(
        [&](IModuleTarget* panel) { isFree = view.isInside(panel->target()); });  // the last one lies on top
    return isFree;
}

// Finds a part by its path from wherever in the view that begins.
rt::DisplayObject* findWithin(const rt::Container& view, std::string_view path) {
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
                                         [this](GuideTrigger moment, rt::Container* view) { tell(moment, view); });
    pointer_.done.connect(scope_, [this] { next(); });
    pointer_.missed.connect(scope_, [this] {
        letGo_ = true;
        finish();
    });
    pointer_.lost.connect(scope_, [this] { finish(); });
    rt::frames().repeat(scope_, looksEvery, [this] { look(); });
    rt::stage().pressed.connect(scope_, [this](rt::PointerEvent&) {  // he knows where to go
        idleSince_ = rt::frames().clock().now();
        reminder_.remove();
    });
    RewardPanels::instance().closed.connect(scope_, [this] { tell(GuideTrigger::GiftSeen, nullptr); });
    RewardPanels::instance().makeLevelUpPanel = [](const Obtained::LevelUp& levelUp) {
        return std::make_shared<UserLvUpPanel>(levelUp);
    };
    scope_.atEnd([] {
        if (RewardPanels::exists()) RewardPanels::instance().makeLevelUpPanel = nullptr;
    });
}

void GuideManager::show(std::int32_t messageId, std::function<void()> done) {
    abandon();
    dialog_.show(messageId, std::move(done));
}

void GuideManager::showText(const std::string& markup, std::function<void()> done, float dim) {
    abandon();
    dialog_.showText(markup, std::move(done), dim);
}

void GuideManager::finishStep(std::int32_t step) {
    wire::FinishNewbieStepReqMsg request;
    request.set_step_id(step);
    net().send(request);
}

void GuideManager::tell(GuideTrigger moment, rt::Container* view) {
    if (!view) {
        if (const GuideStep* step = findGuideStep(stateNow(), moment)) {
            abandon();
            begin(*step, {moment, {}, ++told_}, false);
        }
        return;
    }
    const auto isSame = [view](const VisibleView& each) { return each.view.lock().get() == view; };
    const auto before = std::ranges::find_if(visibleViews_, isSame);
    if (before != visibleViews_.end() && before->moment == moment && !before->left && isSeen(*view)) {
        std::rotate(before, before + 1, visibleViews_.end());  // the same sight, told last
        return;
    }
    std::erase_if(visibleViews_, [&](const VisibleView& each) { return each.view.expired() || isSame(each); });
    visibleViews_.push_back({moment, view->weak_from_this(), ++told_});
}

// Who is led nowhere else is shown around.
void GuideManager::welcome() {
    GuideFlags& flags = GuideFlags::instance();
    if (!flags.isLoaded() || leads(stateNow())) return;
    for (const VisibleView& each : visibleViews_) {
        const std::string_view guide = guideOfFirstUse(each.moment);
        const auto view = each.view.lock();
        if (!guide.empty() && !flags.isFlagSet(guide) && view && isSeen(*view)) return flags.startFunctionGuide(guide);
    }
}

const GuideManager::VisibleView* GuideManager::sight(const GuideState& state) const {
    const auto at = std::ranges::find_if(visibleViews_.rbegin(), visibleViews_.rend(), [&](const VisibleView& each) {
        const auto view = each.view.lock();
        return view && findGuideStep(state, each.moment) && isSeen(*view);
    });
    return at == visibleViews_.rend() ? nullptr : &*at;
}

void GuideManager::noteSeen() {
    for (VisibleView& each : visibleViews_) {
        const auto view = each.view.lock();
        const bool seen = view && isSeen(*view);
        each.left = each.left || (each.seen && !seen);
        each.seen = seen;
    }
}

// Follows the player: whatever he does, the last thing told of what he sees says how it goes on.
void GuideManager::look() {
    noteSeen();
    welcome();
    const GuideState state = stateNow();
    remind(leads(state) || busy_);
    if (!leads(state) && !busy_) return;
    const VisibleView* at = sight(state);
    if (!at || dialog_.isShown()) return;
    if (busy_) {
        if (passes_ || at->number == at_.number) return;
        abandon();
    }
    const GuideStep* step = findGuideStep(state, at->moment);
    const bool again = step == step_ && at->number == at_.number;
    const rt::Nanos idle = rt::frames().clock().now() - ended_;
    const bool uncovered = !passes_ && at->number < at_.number;  // by a panel that may lead away from it
    if (idle < (uncovered ? screensGoIn : screensChangeIn) || (again && (letGo_ || idle < triesAgainAfter))) return;
    begin(*step, *at, again);
}

// Who stands about on the main screen is shown where the story goes on, by a frame that keeps him from nothing.
void GuideManager::remind(bool led) {
    const auto main = std::ranges::find_if(visibleViews_, [](const VisibleView& each) {
        const auto view = each.view.lock();
        return each.moment == GuideTrigger::Main && view && isSeen(*view);
    });
    const rt::Nanos now = rt::frames().clock().now();
    if (led || main == visibleViews_.end() || dialog_.isShown()) idleSince_ = now;
    if ((now - idleSince_) / remindsEvery % 2 == 0) return reminder_.remove();
    if (reminder_.content().onStage()) return;
    const auto view = main->view.lock();
    if (const rt::DisplayObject* entry = findWithin(static_cast<const rt::Container&>(*view), storyEntry))
        reminder_.mark(*entry);
}

void GuideManager::begin(const GuideStep& step, const VisibleView& at, bool again) {
    if (!step_ || step_->newbie != step.newbie || step_->function != step.function) done_.clear();
    step_ = &step;
    at_ = at;
    again_ = again;
    busy_ = true;
    leads_ = LateResultQueue::hold();
    passes_ = !at.view.lock();
    letGo_ = false;
    beat_ = 0;
    done_[&step] < timesToPass ? next() : pass();
}

void GuideManager::next() {
    run_.end();
    if (!busy_) return;
    if (beat_ == step_->actions.size()) return finish();
    const GuideAction& beat = step_->actions[beat_++];
    const auto continueRun = rt::bound(run_, [this] { next(); });
    switch (beat.kind) {
        case GuideAction::Kind::Say:
            return again_ ? next() : dialog_.show(beat.id, continueRun);
        case GuideAction::Kind::Look:
            if (const auto part = again_ ? nullptr : find(beat.name)) return pointer_.look(*part, beat.tip);
            return next();
        case GuideAction::Kind::Press:
            return press(beat);
        case GuideAction::Kind::Calm:
            rt::frames().after(run_, panelsComeIn, [this] {
                if (LayerManager::instance().getLayerByName(layer::pop).count() > 0) --beat_;
                next();
            });
            return;
        case GuideAction::Kind::Movie:
            return movie_.show(std::string(beat.name), continueRun);
        case GuideAction::Kind::Home:
            ModuleManager::instance().backToMain();
            return next();
        default:
            settle(beat);
            next();
    }
}

void GuideManager::press(const GuideAction& beat) {
    if (const auto part = find(beat.name)) return pointer_.press(part, beat.tip);
    rt::logWarning("the guide doesn't find {}", beat.name);
    finish();
}

// A part of what the step was begun by, or of what that stands in; of whatever is seen, when that has passed.
std::shared_ptr<rt::DisplayObject> GuideManager::find(std::string_view path) const {
    const auto within = [path](const rt::DisplayObject& view) -> std::shared_ptr<rt::DisplayObject> {
        rt::DisplayObject* part = findWithin(static_cast<const rt::Container&>(view), path);
        return part ? part->shared_from_this() : nullptr;
    };
    if (!passes_) {
        const auto view = at_.view.lock();
        if (!view || path.empty()) return view;
        for (const rt::DisplayObject* around = view.get(); around; around = around->parent())
            if (auto part = within(*around)) return part;
        return nullptr;
    }
    for (const VisibleView& each : visibleViews_ | std::views::reverse)
        if (const auto view = each.view.lock(); view && isSeen(*view))
            if (auto part = path.empty() ? view : within(*view)) return part;
    return nullptr;
}

// Does what counts even if the player has seen nothing of the beat.
void GuideManager::settle(const GuideAction& beat) {
    GuideFlags& flags = GuideFlags::instance();
    std::int32_t& newbie = UserData::instance().userInfo.newbie;
    switch (beat.kind) {
        case GuideAction::Kind::Report:
            return finishStep(newbie);
        case GuideAction::Kind::Step:
            newbie = beat.id;
            return;
        case GuideAction::Kind::SubStep:
            flags.currentGuideStep = beat.id;
            return;
        case GuideAction::Kind::End:
            return flags.endGuideStep();
        case GuideAction::Kind::Later:
            return flags.startFunctionGuide("");
        default:
            return;
    }
}

// Ends a step that has passed. It has its consequences, whether the player sees them or not.
void GuideManager::abandon() {
    if (!busy_) return;
    for (; passes_ && beat_ < step_->actions.size(); ++beat_) settle(step_->actions[beat_]);
    pointer_.remove();
    movie_.remove();
    dialog_.hide();
    end();
}

void GuideManager::end() {
    run_.end();
    busy_ = false;
    leads_.reset();
    ended_ = rt::frames().clock().now();
}

void GuideManager::finish() {
    if (!busy_) return;
    ++done_[step_];
    end();
}

// Passes over a step that has been done so often and comes again: it leads to nothing.
void GuideManager::pass() {
    end();
    done_.clear();
    if (step_->newbie < NewbieStepEnum::Scout) {  // the first match itself brings him on
        letGo_ = true;
        return;
    }
    rt::logWarning("the guide passes over step {} {}", step_->newbie, step_->function);
    if (step_->newbie != NewbieStepEnum::Done) {
        finishStep(step_->newbie);
        UserData::instance().userInfo.newbie = NewbieStepEnum::after(step_->newbie);
    } else {
        GuideFlags::instance().setFlag(step_->function);
        GuideFlags::instance().startFunctionGuide("");
    }
}

}  // namespace korvale
