/*
 * Maps each activity to its title and to the asset name of its icon. Both lookups go through one
 * table, indexed by the activity's number in messages.
 */
#include "data/activity/ActivityType.h"

#include <array>

namespace korvale {
namespace {

struct Face {
    const char *title, *icon;
};
// The order must be that of ActivityType, because the position is the only link between them. A
// new activity needs its entry at the same place, or the later ones show the wrong title and icon.
constexpr std::array faces{Face{"VIP礼包", "VIPGiftIcon"},
                           Face{"充值礼包", "RechargeGiftIcon"},
                           Face{"体力领取", "DrawEnergyIcon"},
                           Face{"抢红包", "RedPacketsIcon"},
                           Face{"等级礼包", "LvGiftIcon"},
                           Face{"月卡福利", "MonthCardIcon"},
                           Face{"首充礼包", "FirstRechargeIcon"},
                           Face{"千元礼包", "Money1000Icon"},
                           Face{"限时商店", "LimitTimeShopIcon"},
                           Face{"每日充值", "EveryDayRechargeIcon"},
                           Face{"累计消费", "TotalConsumptionIcon"},
                           Face{"充值回馈", "RechargeFeedBackIcon"},
                           Face{"单充回馈", "SingleChargeFeedBackIcon"},
                           Face{"限时宗师", "LimitTimeMasterIcon"},
                           Face{"开服基金", "OpenSerivceFundIcon"},
                           Face{"幸运大转盘", "DialIcon"},
                           Face{"一元礼包", "OneYuanIcon"}};

// Values start at 1 and indexes at 0, so DIAL, 16, reads entry 15. A value outside the table makes
// at() throw std::out_of_range.
const Face& faceOf(ActivityType type) {
    return faces.at(std::size_t(type) - 1);
}

}  // namespace

bool isKnownActivity(std::int32_t id) {
    return id >= 1 && id <= std::int32_t(faces.size());
}

const char* activityTitle(ActivityType type) {
    return faceOf(type).title;
}

std::string activityIcon(ActivityType type) {
    return std::string("assets.activity.") + faceOf(type).icon;
}

}  // namespace korvale
