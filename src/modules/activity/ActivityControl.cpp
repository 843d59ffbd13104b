/*
 * Shows the current activities as a list and the panel of the chosen one beside it. Opening the
 * screen takes the list from ActivityData, or requests it first if it isn't loaded, and then picks
 * an activity to show. Panels are made when first needed and kept in panels_; a switch leaves the
 * old panel before it enters the next. shown_ points to the entered panel and is null when there
 * is none.
 */
#include "data/AnalyticsEventId.h"
#include "data/ThemeColour.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "modules/activity/Activities.h"
#include "runtime/skin/Library.h"
#include "ui/Screens.h"

#include <map>
#include <string>

namespace korvale {
namespace {

class ActivityListItem : public BaseView {
public:
    ActivityListItem() : BaseView("assets.activity.ActivityListItemSkin") {}

    void show(ActivityType type, ListRowState place) {
        const Activity& activity = activityOf(type);
        picture("icon").setImage(rt::library().picture(std::string("assets.activity.") + activity.icon));
        part("selectBG").setVisible(place.selected);
        text("txt").setText(activity.title);
        text("txt").setTextColour(place.selected ? themeColour("night") : themeColour("text"));
        CounterManager::instance().bindBadge(activity.badge, part("tipsMark"));
    }
};

// The screen of all current activities: a list, and the panel of the selected one.
class ActivityControl final : public OpenedWith<ActivityType, FullScreenModuleControl> {
public:
    explicit ActivityControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        // Choosing the current activity again does nothing; otherwise its panel would be left and
        // entered anew.
        activities_.clicked.connect(scope_, [this](int index) {
            if (activities_[index] != current_) showPanel(activities_[index]);
        });
        activities_.layoutChanged.connect(scope_, [this] { part("downArrow").setVisible(!activities_.isAtEnd()); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        openScope_.atEnd([this] { leavePanel(); });
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::SCOUT_PANEL, "");
        if (ActivityData::instance().isListLoaded()) return showActivities();
        // The request at log-in was refused, or its answer is still pending.
        activities_.clean();
        ActivityData::instance().requestActivityList(rt::bound(openScope_, [this](Outcome outcome) {
            MsgBox::showRefusal(outcome);
            outcome.succeeded() ? showActivities() : activities_.endLoading();
        }));
    }

    // The activity passed at opening counts only when the screen isn't being returned to. On a
    // return the previous activity stays if the list can still select it; otherwise the first one
    // is shown. An empty list without a passed activity shows no panel.
    void showActivities() {
        activities_.setData(ActivityData::instance().activityList());
        if (data() && !returning()) {
            activities_.select(*data());
            showPanel(*data());
        } else if (activities_.count() > 0) {
            showPanel(returning() && activities_.select(current_) ? current_ : activities_[0]);
        }
    }

    void showPanel(ActivityType type) {
        leavePanel();
        current_ = type;
        // A first visit inserts a null pointer here, which is filled two lines below.
        auto& panel = panels_[type];
        const Activity& activity = activityOf(type);
        if (!panel) panel = activity.makePanel();
        clip("panelHolder").add(panel->content().shared_from_this());
        ActivityData::instance().retryRefused(type);
        // The triggers of the activity's badge become the signals on which the panel refreshes.
        panel->enter(badgeRule(activity.badge).triggers);
        shown_ = panel.get();
    }

    // Runs at a switch and at closing, so it must bear being called with no panel shown.
    void leavePanel() {
        if (!shown_) return;
        shown_->leave();
        std::exchange(shown_, nullptr)->removeFromParent();
    }

    ScrollList<ActivityListItem, ActivityType> activities_{
        clip("activityListHolder"),
        {.padding = -1, .align = ListOptions::Align::Left, .showScrollBar = false},
        [](ActivityListItem& row, const ActivityType& type, ListRowState place) { row.show(type, place); }};
    std::map<ActivityType, std::unique_ptr<ActivityPanelBase>> panels_;
    // Not owning: the panel belongs to panels_, which never drops one while the screen exists.
    ActivityPanelBase* shown_ = nullptr;
    ActivityType current_{};
};

const ModuleClass<ActivityControl> activities("ActivityControl");

}  // namespace
}  // namespace korvale
