#pragma once

#include "data/Model.h"
#include "data/activity/ActivityType.h"
#include "data/badges/Badges.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <vector>

namespace korvale {

// A request to the server, which says when it has ended.
using Request = std::function<void(Done)>;

// The panel of one activity, right of their list. It is filled anew whenever it comes, and as long as it is seen.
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

    // One request at a time; when it has ended, the panel is drawn anew.
    void send(Request request) {
        if (busy_ || !request) return;
        busy_ = true;
        request(rt::bound(shown_, [this](std::int32_t) {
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

// The panels, by what they are made of.
std::unique_ptr<ActivityPanelBase> makeGiftListPanel(ActivityType type);  // null: it isn't a list
std::unique_ptr<ActivityPanelBase> makeOfferPanel(ActivityType type);     // null: it isn't one offer
std::unique_ptr<ActivityPanelBase> makeRedPacketsPanel();
std::unique_ptr<ActivityPanelBase> makeStarGiftPanel();
std::unique_ptr<ActivityPanelBase> makeLimitTimeShopPanel();
std::unique_ptr<ActivityPanelBase> makeDialPanel();

}  // namespace korvale
