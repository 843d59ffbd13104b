#pragma once

#include "runtime/base/Scope.h"

#include <cstdint>
#include <map>

namespace korvale {

// Reports the player's actions, gains, spending and level-ups to the statistics. Has to be created when a session
// starts, after the bags have been loaded.
class UsageReports {
public:
    UsageReports();

private:
    void trackGoods();

    std::map<std::int32_t, std::uint32_t> reportedAmounts_;
    rt::Scope scope_;
};

}  // namespace korvale
