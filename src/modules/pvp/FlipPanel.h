#pragma once

#include "data/bags/Gains.h"
#include "ui/control/HButton.h"
#include "ui/image/IconBitmap.h"
#include "ui/module/PopUpPanel.h"

#include "match.pb.h"

#include <array>
#include <memory>

namespace korvale {

// The reward after talks, under one of three cards in a goal. The server has already chosen it, so any card that the
// player selects contains it.
class FlipPanel final : public PopUpPanel {
public:
    FlipPanel();

    // `hold` keeps the reward out of the bags until the card is turned over.
    void show(const wire::LootObtainMsg& reward, Gains::Hold hold);

    rt::Signal<> done;  // the panel has closed, even if no card was chosen

private:
    void onOpen() override;
    void onClose() override;
    void breathe(std::size_t index);
    void stopBreathing();
    void turn(std::size_t index);
    void uncover(std::size_t index, std::int32_t id, std::int32_t count, bool chosen);
    void press();

    HButton btnCancel_{clip("btnCancel")};
    std::array<std::shared_ptr<IconBitmap>, 3> icons_;  // reward icons on the cards
    wire::LootObtainMsg reward_;
    Gains::Hold hold_;
    bool turned_ = false, allTurned_ = false;  // the chosen card; all cards
    const rt::Point ballHome_ = part("ball").position();
    rt::Scope turning_, breathing_;
};

}  // namespace korvale
