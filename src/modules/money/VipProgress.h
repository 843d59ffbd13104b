#pragma once

#include "ui/control/FillBar.h"
#include "ui/view/BaseView.h"

#include <cstdint>

namespace korvale {

// Shows the VIP level and its progress in a panel's "currentVipLvTxt", "nextLvInfo", "expTxt" and "expBar".
class VipProgress {
public:
    explicit VipProgress(BaseView& panel);

    void show();                                       // progress within the player's level
    void setExp(std::int32_t exp, std::int32_t goal);  // goal 0: the highest level

private:
    BaseView& panel_;
    FillBar bar_;
};

}  // namespace korvale
