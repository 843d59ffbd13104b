#pragma once

#include "data/Goods.h"
#include "modules/activity/ActivityPanel.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// A step of an activity: what it gives, and what can be done about it.
struct GiftRow {
    enum class Mark { None, Taken, Missed };

    std::int32_t id = 0;
    std::string kind{};           // what the title counts, where it begins with a bare number
    std::string title{}, note{};  // markup
    std::vector<GoodsInfo> goods{};
    Mark mark = Mark::None;
    std::string button{};  // empty: there is none
    bool usable = true;    // a pale button still says why
    Request press{};       // of the button
    bool takeable = false;
};

struct GiftPage {
    std::string period{}, about{};
    std::vector<GiftRow> rows{};
    // Something that comes before the steps.
    std::string button{};
    bool usable = true;
    Request press{};
};

// The pages of the activities with steps, as each stands.
GiftPage vipGifts();
GiftPage rechargeGifts();
GiftPage levelGifts();
GiftPage everyDayRecharge();
GiftPage totalConsumption();
GiftPage rechargeFeedBack();
GiftPage singleChargeFeedBack();
GiftPage openServiceFund();

void toRecharge(const Done& done);                            // where money is spent
std::string periodText(const struct ActivityPeriod& period);  // "10月15日至10月31日"

}  // namespace korvale
