#pragma once

#include "data/bags/Gains.h"
#include "modules/activity/Offers.h"
#include "ui/control/HButton.h"
#include "ui/util/Countdown.h"

#include <vector>

namespace korvale {

// The panel of an offer: a scene of its own over the band that all of them have.
class OfferPanel : public ActivityPanelBase {
public:
    OfferPanel(Skin skin, Offer (*read)(), std::vector<AnySignal> wakes);

protected:
    const Offer& offer() const { return offer_; }
    virtual void showScene() = 0;
    virtual void showLeft(int seconds);
    // What was taken is held back as long as the scene keeps `hold`.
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
std::unique_ptr<ActivityPanelBase> makePresentPanel(ActivityType type);  // the first recharge, or one yuan
std::unique_ptr<ActivityPanelBase> makeMasterPanel();

}  // namespace korvale
