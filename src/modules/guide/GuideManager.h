#pragma once

#include "modules/guide/DevelopmentTaps.h"
#include "modules/guide/GuideMessageView.h"
#include "modules/guide/GuideMovie.h"
#include "modules/guide/GuidePointer.h"
#include "modules/guide/GuideSteps.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace korvale {

// Runs the tutorial for new players and a short guide for every newly unlocked function. Screens report events, the
// table of steps says what follows. Players can refuse a step; one that leads nowhere is repeated and finally skipped.
class GuideManager : public rt::Current<GuideManager> {
public:
    GuideManager();
    static GuideManager& instance() { return current(); }

    // Shows a line that isn't part of a step. `done` is called after the last of the lines that follow it.
    void show(std::int32_t messageId, std::function<void()> done = {});
    void showText(const std::string& markup, std::function<void()> done = {}, float dim = GuideMessageView::defaultDim);

    // Reports a finished newbie step to the server. After a restart, the tutorial continues behind it.
    static void finishStep(std::int32_t step);

private:
    struct VisibleView {
        GuideTrigger trigger{};
        std::weak_ptr<rt::DisplayObject> view;
        std::uint64_t number = 0;         // distinguishes repeated reports of the same view
        bool seen = false, left = false;  // seen: visible at the last check; left: was hidden after that
        bool onStage = false;             // at the last check
    };

    void listenForDevelopmentTaps();
    void report(GuideTrigger trigger, rt::Container* view);
    void startFirstUseGuide();
    void update();
    void updateVisibility();
    // The latest visible view with a step in this state.
    const VisibleView* findVisibleView(const GuideState& state) const;
    void updateReminder(bool led);
    void begin(const GuideStep& step, const VisibleView& at, bool again);
    void next();
    void say(const GuideAction& line);
    void press(const GuideAction& action);
    std::shared_ptr<rt::DisplayObject> find(std::string_view path) const;
    static void applyState(const GuideAction& action);
    void abandon();
    void end();
    void finish();
    void skip();

    std::vector<VisibleView> visibleViews_;  // the latest report last
    std::uint64_t lastNumber_ = 0;
    std::map<const GuideStep*, int> runs_;  // runs of each step in the current guide, successful or not

    // The running step, or the last one.
    const GuideStep* step_ = nullptr;
    VisibleView view_;
    std::size_t nextAction_ = 0;
    bool isRepeat_ = false, busy_ = false, refused_ = false;
    bool withoutView_ = false;  // triggered by an event without a view
    rt::Nanos endTime_{};

    GuideMessageView dialog_;
    GuidePointer pointer_;
    GuideMovie movie_;
    GuideRect reminder_;
    rt::Nanos idleSince_{};
    rt::Scope run_, scope_;
    std::optional<DevelopmentTaps> developmentTaps_;
};

}  // namespace korvale
