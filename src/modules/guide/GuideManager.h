#pragma once

#include "data/LateResultQueue.h"
#include "modules/guide/GuideMessageView.h"
#include "modules/guide/GuideMovie.h"
#include "modules/guide/GuidePointer.h"
#include "modules/guide/GuideSteps.h"

#include <map>
#include <memory>
#include <vector>

namespace korvale {

// Leads a new manager through the game, and every manager into functions that have just opened. Screens tell where he
// is, the table of steps says what follows from that. Nobody is kept: who insists on something else is let go, what
// comes to nothing is tried again, and at last passed over.
class GuideManager : public rt::Current<GuideManager> {
public:
    GuideManager();
    static GuideManager& instance() { return current(); }

    // Lines outside the table of steps. `done` comes after the last of those that follow each other.
    void show(std::int32_t messageId, std::function<void()> done = {});
    void showText(const std::string& markup, std::function<void()> done = {}, float dim = 0.3f);

    // The server remembers it, and the manager goes on after it.
    static void finishStep(std::int32_t step);

private:
    struct VisibleView {
        GuideTrigger moment{};
        std::weak_ptr<rt::DisplayObject> view;
        std::uint64_t number = 0;         // tells one showing from the next
        bool seen = false, left = false;  // since then
    };

    void tell(GuideTrigger moment, rt::Container* view);
    void welcome();
    void look();
    void noteSeen();
    const VisibleView* sight(const GuideState& state) const;  // where something is to be done
    void remind(bool led);
    void begin(const GuideStep& step, const VisibleView& at, bool again);
    void next();
    void press(const GuideAction& beat);
    std::shared_ptr<rt::DisplayObject> find(std::string_view path) const;
    static void settle(const GuideAction& beat);
    void abandon();
    void end();
    void finish();
    void pass();

    std::vector<VisibleView> visibleViews_;  // the last one told last
    std::uint64_t told_ = 0;
    std::map<const GuideStep*, int> done_;  // how often, in the present guide, with or without success

    // Under way; afterwards, what was done last.
    const GuideStep* step_ = nullptr;
    VisibleView at_;
    std::size_t beat_ = 0;
    bool again_ = false, busy_ = false, letGo_ = false;
    bool passes_ = false;  // begun by something that passed, not by what is seen
    LateResultQueue::Hold leads_;
    rt::Nanos ended_{};

    GuideMessageView dialog_;
    GuidePointer pointer_;
    GuideMovie movie_;
    GuideRect reminder_;
    rt::Nanos idleSince_{};
    rt::Scope run_, scope_;
};

}  // namespace korvale
