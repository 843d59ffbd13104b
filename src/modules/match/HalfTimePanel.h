#pragma once

#include "modules/match/MatchPlayback.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/PopUpPanel.h"

#include <functional>

namespace korvale {

// The half-time panel: the score, and a countdown in which the line-up can be changed. The first match has no
// countdown.
class HalfTimePanel : public PopUpPanel {
public:
    HalfTimePanel(const MatchPlayback& match, std::function<void()> startTwo);

private:
    std::string_view layerName() const override { return layer::top; }
    float dimming() const override { return 0.1f; }
    void onOpened() override;
    void updateCountdown();
    void startSecondHalf();

    std::function<void()> startTwo_;
    rt::Nanos end_;
    PictureSlot homeBadge_{picture("homeBadge")}, awayBadge_{picture("awayBadge")};
    HButton mcGoon_{clip("mcGoon")}, mcRe_{clip("mcRe")};
};

}  // namespace korvale
