#pragma once

#include "data/Model.h"
#include "data/badges/Badges.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <vector>

namespace korvale {

// Sends a request and calls `Done` when it has ended.
using Request = std::function<void(Done)>;

// The panel of one activity, to the right of the list. It refreshes when it is opened and on each of `signals`.
class ActivityPanelBase : public BaseView {
public:
    using BaseView::BaseView;

    void enter(const std::vector<AnySignal>& signals) {
        busy_ = false;
        for (const AnySignal& signal : signals) signal.connect(shown_, [this] { refresh(); });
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
};

std::unique_ptr<ActivityPanelBase> makeRedPacketsPanel();
std::unique_ptr<ActivityPanelBase> makeStarGiftPanel();
std::unique_ptr<ActivityPanelBase> makeLimitTimeShopPanel();
std::unique_ptr<ActivityPanelBase> makeDialPanel();

}  // namespace korvale
