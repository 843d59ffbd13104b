#pragma once

#include "data/Goods.h"
#include "modules/activity/ActivityPanel.h"
#include "modules/activity/RewardTrackStep.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// A step of an activity: what it gives, and what can be done about it.
struct GiftRow {
    enum class Mark { None, Taken, Missed };
    enum class PressAction {
        None,
        Take,
        Buy,
        Go,
        Tell
    };  // a press gives, sells, leads elsewhere, says what is missing

    std::int32_t id = 0;
    RewardTrackStep::Goal goal{};
    std::string kind{};           // what the title counts, where it begins with a bare number
    std::string title{}, note{};  // markup
    float share = -1;             // of the goal that was reached; below 0 there is no bar
    std::vector<GoodsInfo> goods{};
    Mark mark = Mark::None;
    PressAction way = PressAction::None;
    std::string button{};
    Request press{};

    bool opens() const { return way == PressAction::Take || way == PressAction::Buy; }
};

struct GiftPage {
    enum class Road { None, Days, Ball };

    std::string period{}, about{};  // markup
    std::vector<GiftRow> rows{};
    Road road = Road::None;
    double progress = -1;  // of the road, see RewardTrackStep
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
