#pragma once

#include "ui/control/FillBar.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

// The progress of the player's VIP rank, in a panel's "currentVipLvTxt", "nextLvInfo", "expTxt" and "expBar".
class VipProgress {
public:
    explicit VipProgress(BaseView& panel);

    void show();                                       // within his level
    void setExp(std::int32_t exp, std::int32_t goal);  // 0: there is nothing more to reach

private:
    BaseView& panel_;
    FillBar bar_;
};

}  // namespace korvale
