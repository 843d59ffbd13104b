#pragma once

#include <cstdint>
#include <string>

namespace korvale {

// The activities that the server can start and stop; the values are those in messages.
enum class ActivityType : std::int32_t {
    VIP_LV_GIFT = 1,
    RECHARGE_GIFT,
    TAKE_ENERGY,
    ROB_REDPACKETS,
    USER_LV_GIFT,
    MONTH_CARD,
    FIRST_RECHARGE,
    MONEY_1000,
    LIMIT_TIME_SHOP,
    EVERYDAY_RECHARGE,
    TOTAL_CONSUMPTION,
    RECHARGE_FEEDBACK,
    SINGLE_CHARGE_FEEDBACK,
    LIMIT_TIME_MASTER,
    OPEN_SERIVEC_FUND,
    DIAL,
    ONE_YUAN
};

bool isKnownActivity(std::int32_t id);
const char* activityTitle(ActivityType type);
std::string activityIcon(ActivityType type);  // class name of the icon in the list

}  // namespace korvale
