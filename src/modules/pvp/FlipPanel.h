#pragma once

#include "data/bags/Gains.h"
#include "ui/control/HButton.h"
#include "ui/image/IconBitmap.h"
#include "ui/module/PopUpPanel.h"

#include "match.pb.h"

#include <array>
#include <memory>

namespace korvale {

// The panel of the reward: three cards hang in the goal, and whichever is shot at holds what the server chose. It is
// booked by then.
class FlipPanel final : public PopUpPanel {
public:
    FlipPanel();

    // Takes over the hold that has kept the reward from the bags.
    void show(const wire::LootObtainMsg& reward, Gains::Hold hold);

    rt::Signal<> done;  // it has closed, turned or not

private:
    void onOpen() override;
    void onClose() override;
    void breathe(std::size_t index);
    void stopBreathing();
    void turn(std::size_t index);
    void uncover(std::size_t index, std::int32_t id, std::int32_t count, bool chosen);
    void press();

    HButton btnCancel_{clip("btnCancel")};
    std::array<std::shared_ptr<IconBitmap>, 3> icons_;  // on the cards
    wire::LootObtainMsg reward_;
    Gains::Hold hold_;
    bool turned_ = false, allTurned_ = false;  // a card has been; all have been
    const rt::Point ballHome_ = part("ball").position();
    rt::Scope turning_, breathing_;
};

}  // namespace korvale
