#pragma once

#include "runtime/base/Scope.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

namespace korvale {

// The badges that show where the player can do something; screens bind them by these numbers.
enum class Badge : std::int32_t {
    None = 0,
    TASK = 10,
    TASK_DAILY,
    TASK_ACHIEVE,
    TASK_MAIN,
    DAILY_SIGN = 20,
    BENCH = 30,
    BAG = 40,
    SCOUT = 50,
    SCOUT1 = 51,
    SCOUT3 = 53,
    SCOUT4 = 54,
    UNION = 60,
    UNION_BE_AGREE,
    UNION_APPLY_JION,
    UNION_TASK,
    UNION_TAKE_DONATE,
    UNION_HALL,
    UNION_HALL_MENU,
    LADDER_MATCH = 80,
    FRIEND = 90,
    FRIEND_APPLY,
    FRIEND_ENERGY,
    COPY = 100,
    COPY_SHENGYA,
    MORE = 110,
    SEVEN_DAY,
    ACTIVITY = 700,
    ACTIVITY_VIPLV_GIFT,
    ACTIVITY_RECHARGE_GIFT,
    ACTIVITY_TAKE_ENERGY,
    ACTIVITY_ROB_REDBAG,
    ACTIVITY_USERLV_GIFT,
    ACTIVITY_MONTH_CARD,
    ACTIVITY_FIRST_RECHARGE,
    ACTIVITY_MONEY_1000,
    ACTIVITY_LIMIT_TIME_SHOP,
    ACTIVITY_EVERYDAY_RECHARGE,
    ACTIVITY_TOTAL_CONSUMPTION,
    ACTIVITY_RECHARGE_FEEDBACK,
    ACTIVITY_SINGLE_CHARGE_FEEDBACK,
    ACTIVITY_LIMIT_TIME_MASTER,
    ACTIVITY_OPEN_SERIVEC_FUND,
    ACTIVITY_ONE_YUAN,
    ACTIVITY_DIAL,
    Gahter = 800,
    Gahter_Last,
    Gahter_Next
};

// A signal that may change a badge; its arguments are ignored.
class AnySignal {
public:
    template <class... Args>
    AnySignal(rt::Signal<Args...>& signal)
        : connect([&signal](rt::Scope& scope, std::function<void()> handler) {
              signal.connect(scope, [handler = std::move(handler)](Args...) { handler(); });
          }) {}

    std::function<void(rt::Scope&, std::function<void()>)> connect;
};

// The rule for showing a badge. Without `isLit` the badge is shown if any of its children is; these are the rules with
// this badge as `parent`.
struct BadgeRule {
    Badge badge, parent = Badge::None;
    bool (*isLit)() = nullptr;
    std::vector<AnySignal> triggers = {};
    std::int64_t (*nextChangeAt)() = nullptr;  // server time of the next change without a signal
};

const std::vector<BadgeRule>& badgeRules();
const BadgeRule& badgeRule(Badge badge);

}  // namespace korvale
