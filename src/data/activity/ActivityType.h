#pragma once

#include <cstdint>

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

inline constexpr auto lastActivity = ActivityType::ONE_YUAN;

constexpr bool isKnownActivity(std::int32_t id) {
    return id >= 1 && id <= std::int32_t(lastActivity);
}

}  // namespace korvale
