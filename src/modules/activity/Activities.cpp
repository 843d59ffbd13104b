/*
 * Holds the title, icon, badge and panel factory of the activities in one constant table and looks
 * them up by type. The table is checked at compile time to be complete and in the order of the
 * type numbers, so a lookup is plain indexing. Activities that are lists of gifts share one kind
 * of panel and differ in the function that reads their page.
 */
#include "modules/activity/Activities.h"

#include "modules/activity/GiftList.h"
#include "modules/activity/OfferPanel.h"

#include <array>
#include <cstddef>

namespace korvale {
namespace {

// The reader is a template argument, so an instance such as giftList<vipGifts> takes no parameters
// and its address fits Activity::makePanel, a plain function pointer.
template <GiftPage (*read)()>
std::unique_ptr<ActivityPanelBase> giftList() {
    return makeGiftListPanel(read);
}

// One row for each ActivityType, in the order of their numbers.
constexpr auto activityTable = [] {
    using enum ActivityType;
    using enum Badge;
    return std::to_array<Activity>({
        {VIP_LV_GIFT, "VIP礼包", "VIPGiftIcon", ACTIVITY_VIPLV_GIFT, giftList<vipGifts>},
        {RECHARGE_GIFT, "充值礼包", "RechargeGiftIcon", ACTIVITY_RECHARGE_GIFT, giftList<rechargeGifts>},
        {TAKE_ENERGY, "体力领取", "DrawEnergyIcon", ACTIVITY_TAKE_ENERGY, makeMealPanel},
        {ROB_REDPACKETS, "抢红包", "RedPacketsIcon", ACTIVITY_ROB_REDBAG, makeRedPacketsPanel},
        {USER_LV_GIFT, "等级礼包", "LvGiftIcon", ACTIVITY_USERLV_GIFT, giftList<levelGifts>},
        {MONTH_CARD, "月卡福利", "MonthCardIcon", ACTIVITY_MONTH_CARD, makeMonthCardPanel},
        {FIRST_RECHARGE, "首充礼包", "FirstRechargeIcon", ACTIVITY_FIRST_RECHARGE, makeFirstRechargePanel},
        {MONEY_1000, "千元礼包", "Money1000Icon", ACTIVITY_MONEY_1000, makeStarGiftPanel},
        {LIMIT_TIME_SHOP, "限时商店", "LimitTimeShopIcon", ACTIVITY_LIMIT_TIME_SHOP, makeLimitTimeShopPanel},
        {EVERYDAY_RECHARGE, "每日充值", "EveryDayRechargeIcon", ACTIVITY_EVERYDAY_RECHARGE, giftList<everyDayRecharge>},
        {TOTAL_CONSUMPTION, "累计消费", "TotalConsumptionIcon", ACTIVITY_TOTAL_CONSUMPTION, giftList<totalConsumption>},
        {RECHARGE_FEEDBACK, "充值回馈", "RechargeFeedBackIcon", ACTIVITY_RECHARGE_FEEDBACK, giftList<rechargeFeedBack>},
        {SINGLE_CHARGE_FEEDBACK, "单充回馈", "SingleChargeFeedBackIcon", ACTIVITY_SINGLE_CHARGE_FEEDBACK,
         giftList<singleChargeFeedBack>},
        {LIMIT_TIME_MASTER, "限时宗师", "LimitTimeMasterIcon", ACTIVITY_LIMIT_TIME_MASTER, makeMasterPanel},
        {OPEN_SERIVEC_FUND, "开服基金", "OpenSerivceFundIcon", ACTIVITY_OPEN_SERIVEC_FUND, giftList<openServiceFund>},
        {DIAL, "幸运大转盘", "DialIcon", ACTIVITY_DIAL, makeDialPanel},
        {ONE_YUAN, "一元礼包", "OneYuanIcon", ACTIVITY_ONE_YUAN, makeOneYuanPanel},
    });
}();

// Compares the type numbers with a count from 1, so a swapped, doubled or skipped row fails where
// it stands; the last comparison finds rows missing at the end.
constexpr bool isComplete() {
    std::int32_t id = 0;
    for (const Activity& row : activityTable)
        if (std::int32_t(row.type) != ++id || !row.title || !row.icon || row.badge == Badge::None) return false;
    return id == std::int32_t(lastActivity);
}
static_assert(isComplete(), "an activity has no row, or an incomplete one");

}  // namespace

// Type 1 is at index 0. A number outside the table, 0 included because it wraps around, makes at()
// throw.
const Activity& activityOf(ActivityType type) {
    return activityTable.at(std::size_t(type) - 1);
}

}  // namespace korvale
