#pragma once

#include "data/Goods.h"
#include "modules/activity/ActivityPanel.h"
#include "modules/activity/RewardTrackStep.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace korvale {

// The price of what a button buys, see askToPay().
struct Cost {
    std::int32_t diamonds = 0;
    std::string purpose{};
};

// A step of an activity: its rewards, and what its button does.
struct GiftRow {
    enum class Mark { None, Taken, Missed };
    // The action of the button: Go opens another screen, Tell explains what is missing.
    enum class PressAction { None, Take, Buy, Go, Tell };

    std::int32_t id = 0;
    RewardTrackStep::Goal goal{};
    std::string kind{};           // type of payment, shown above the title
    std::string title{}, note{};  // markup
    double fraction = -1;         // progress to the goal from 0 to 1; below 0: no progress bar
    std::vector<GoodsInfo> goods{};
    Mark mark = Mark::None;
    PressAction action = PressAction::None;
    std::string button{};
    Cost cost{};
    Request press{};

    bool opens() const { return action == PressAction::Take || action == PressAction::Buy; }
};

struct GiftPage {
    enum class Track { None, Days, Ball };

    std::string period{}, about{};  // markup
    std::vector<GiftRow> rows{};
    std::optional<int> next{};  // index of the row to scroll to, if it isn't the first with a reward to take
    Track track = Track::None;
    std::int64_t changes = 0;  // server time at which the page changes by itself; 0: never
    double progress = -1;      // on the track, see trackProgress(); -1: before the first step
    // A button for the whole page, such as the purchase of the fund.
    std::string button{};
    bool usable = true;
    Cost cost{};
    Request press{};
};

// Create the pages of all activities with steps from their current state.
GiftPage vipGifts();
GiftPage rechargeGifts();
GiftPage levelGifts();
GiftPage everyDayRecharge();
GiftPage totalConsumption();
GiftPage rechargeFeedBack();
GiftPage singleChargeFeedBack();
GiftPage openServiceFund();

std::unique_ptr<ActivityPanelBase> makeGiftListPanel(GiftPage (*read)());

void toRecharge(const Done& done);                            // opens the recharge screen
std::string periodText(const struct ActivityPeriod& period);  // "10月15日至10月31日"

}  // namespace korvale
