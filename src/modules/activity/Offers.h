#pragma once

#include "data/Goods.h"
#include "modules/activity/ActivityPanel.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// An activity with a single offer: its texts, and the action of its button.
struct Offer {
    std::string title{}, note{}, about{};  // markup
    std::vector<GoodsInfo> goods{};
    std::string button{};  // empty: no button
    bool usable = true, taken = false;
    bool gives = false;  // pressing the button gives the goods at once
    Request press{};
    std::int64_t until = 0;    // end of the countdown; 0: none
    std::int64_t changes = 0;  // time of the next refresh without a countdown
};

Offer mealOffer();
Offer monthCardOffer();
int monthCardDays();  // remaining days, including today
Offer firstRechargeOffer();
Offer oneYuanOffer();
Offer masterOffer();

}  // namespace korvale
