#pragma once

#include "data/Model.h"
#include "data/activity/ActivityType.h"
#include "data/badges/Badges.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <vector>

namespace korvale {

// Sends a request and calls `Done` when it has ended.
using Request = std::function<void(Done)>;

// The panel of one activity, to the right of the list. It refreshes when it is opened and on each of its signals.
class ActivityPanelBase : public BaseView {
public:
    ActivityPanelBase(Skin skin, std::vector<AnySignal> wakes) : BaseView(std::move(skin)), wakes_(std::move(wakes)) {}

    void enter() {
        busy_ = false;
        for (const AnySignal& wake : wakes_) wake.connect(shown_, [this] { refresh(); });
        onEnter();
        refresh();
    }
    void leave() {
        shown_.end();
        onLeave();
    }

protected:
    virtual void onEnter() {}
    virtual void onLeave() {}

    // Ignores further requests until this one has ended, then refreshes the panel.
    void send(Request request) {
        if (busy_ || !request) return;
        busy_ = true;
        request(rt::bound(shown_, [this](Outcome) {
            busy_ = false;
            refresh();
        }));
    }
    bool isBusy() const { return busy_; }

    rt::Scope shown_;

private:
    bool busy_ = false;
    std::vector<AnySignal> wakes_;
};

std::unique_ptr<ActivityPanelBase> makeActivityPanel(ActivityType type);

// Factories, by kind of panel.
std::unique_ptr<ActivityPanelBase> makeGiftListPanel(ActivityType type);  // null if the activity has no list
std::unique_ptr<ActivityPanelBase> makeOfferPanel(ActivityType type);     // null if the activity isn't a single offer
std::unique_ptr<ActivityPanelBase> makeRedPacketsPanel();
std::unique_ptr<ActivityPanelBase> makeStarGiftPanel();
std::unique_ptr<ActivityPanelBase> makeLimitTimeShopPanel();
std::unique_ptr<ActivityPanelBase> makeDialPanel();

}  // namespace korvale
