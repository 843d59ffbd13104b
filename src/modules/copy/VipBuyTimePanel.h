#pragma once

#include "data/league/CopyData.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// Offers more challenges for diamonds, or shows which VIP level allows them.
class VipBuyTimePanel : public PopUpPanel {
public:
    VipBuyTimePanel();
    void show(const CopyClub& club);

private:
    void onOpen() override;
    void confirm();

    CopyClub club_;
    bool full_ = false;
    HButton btnCanel_{clip("btnCanel")}, btnOk_{clip("btnOk")};
};

}  // namespace korvale
