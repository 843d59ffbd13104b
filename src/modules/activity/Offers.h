#pragma once

#include "data/Goods.h"
#include "modules/activity/ActivityPanel.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// An activity that gives one thing: what its band says, and what the button does.
struct Offer {
    std::string title{}, note{}, about{};  // markup
    std::vector<GoodsInfo> goods{};
    std::string button{};  // empty: there is nothing to press
    bool usable = true, taken = false;
    bool gives = false;  // a press brings the goods at once
    Request press{};
    std::int64_t until = 0;    // counted down, if set
    std::int64_t changes = 0;  // by itself, at that moment
};

Offer mealOffer();
Offer monthCardOffer();
int monthCardDays();  // that are left, today among them
Offer firstRechargeOffer();
Offer oneYuanOffer();
Offer masterOffer();

}  // namespace korvale
