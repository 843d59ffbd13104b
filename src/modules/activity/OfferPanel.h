#pragma once

#include "data/bags/Gains.h"
#include "modules/activity/Offers.h"
#include "ui/control/HButton.h"
#include "ui/util/Countdown.h"

#include <memory>

namespace korvale {

// The panel of an activity with a single offer: a scene of its own, and a bar with texts and a button that all have in
// common.
class OfferPanel : public ActivityPanelBase {
public:
    OfferPanel(Skin skin, Offer (*read)());

protected:
    const Offer& offer() const { return offer_; }
    virtual void showScene() = 0;
    virtual void showLeft(int seconds);
    // Rewards are held back as long as the animation keeps `hold`.
    virtual void celebrate(const Gains::Hold&) {}

    void onLeave() override { countdown_.stop(); }

private:
    void refresh() final;
    void press();

    Offer (*read_)();
    Offer offer_;
    HButton button_{clip("drawBtn")};
    Countdown countdown_;
};

std::unique_ptr<ActivityPanelBase> makeMealPanel();
std::unique_ptr<ActivityPanelBase> makeMonthCardPanel();
std::unique_ptr<ActivityPanelBase> makeFirstRechargePanel();
std::unique_ptr<ActivityPanelBase> makeOneYuanPanel();
std::unique_ptr<ActivityPanelBase> makeMasterPanel();

}  // namespace korvale
