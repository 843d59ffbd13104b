#include "data/AnalyticsEventId.h"
#include "data/ThemeColour.h"
#include "data/UsageNotifier.h"
#include "data/activity/ActivityData.h"
#include "modules/activity/ActivityPanel.h"
#include "runtime/skin/Library.h"
#include "ui/Screens.h"
#include "ui/module/AnimationController.h"

#include <map>

namespace korvale {

std::unique_ptr<ActivityPanelBase> makeActivityPanel(ActivityType type) {
    switch (type) {
        case ActivityType::ROB_REDPACKETS:
            return makeRedPacketsPanel();
        case ActivityType::MONEY_1000:
            return makeStarGiftPanel();
        case ActivityType::LIMIT_TIME_SHOP:
            return makeLimitTimeShopPanel();
        case ActivityType::DIAL:
            return makeDialPanel();
        default:
            break;
    }
    if (auto list = makeGiftListPanel(type)) return list;
    return makeOfferPanel(type);
}

namespace {

class ActivityListItem : public BaseView {
public:
    ActivityListItem() : BaseView("assets.activity.ActivityListItemSkin") {}

    void show(ActivityType type, ListRowState place) {
        picture("icon").setImage(rt::library().picture(activityIcon(type)));
        part("selectBG").setVisible(place.selected);
        text("txt").setText(activityTitle(type));
        text("txt").setTextColour(place.selected ? themeColour("night") : themeColour("text"));
        CounterManager::instance().bindBadge(badgeOf(type), part("tipsMark"));
    }
};

// The screen of all current activities: a list, and the panel of the selected one.
class ActivityControl final : public OpenedWith<ActivityType, FullScreenModuleControl> {
public:
    explicit ActivityControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        kinds_.clicked.connect(scope_, [this](int index) {
            if (kinds_[index] != current_) showPanel(kinds_[index]);
        });
        kinds_.layoutChanged.connect(scope_, [this] { part("downArrow").setVisible(!kinds_.isAtEnd()); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        openScope_.atEnd([this] { leavePanel(); });
        kinds_.setData(ActivityData::instance().activityList());
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::SCOUT_PANEL, "");
        if (data()) {
            kinds_.select(*data());
            showPanel(*data());
        } else if (kinds_.count() > 0) {
            showPanel(returning() && kinds_.select(current_) ? current_ : kinds_[0]);
        }
    }

    void showPanel(ActivityType type) {
        leavePanel();
        current_ = type;
        auto& panel = panels_[type];
        if (!panel) panel = makeActivityPanel(type);
        clip("panelHolder").add(panel->content().shared_from_this());
        panel->enter();
        shown_ = panel.get();
    }

    void leavePanel() {
        if (!shown_) return;
        shown_->leave();
        std::exchange(shown_, nullptr)->removeFromParent();
    }

    ScrollList<ActivityListItem, ActivityType> kinds_{
        clip("activityListHolder"),
        {.padding = -1, .align = ListOptions::Align::Left, .showScrollBar = false},
        [](ActivityListItem& row, const ActivityType& type, ListRowState place) { row.show(type, place); }};
    std::map<ActivityType, std::unique_ptr<ActivityPanelBase>> panels_;
    ActivityPanelBase* shown_ = nullptr;
    ActivityType current_{};
};

const ModuleClass<ActivityControl> activities("ActivityControl");

}  // namespace
}  // namespace korvale
