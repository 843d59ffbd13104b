#pragma once

#include "runtime/base/Scope.h"

#include <cstdint>
#include <map>

namespace korvale {

// Tells the statistics what the player does, gains and spends, and how he rises. It begins with a session, whose bags
// it knows by then, and hears of each change.
class UsageReports {
public:
    UsageReports();

private:
    void followGoods();

    std::map<std::int32_t, std::uint32_t> held_;  // as last reported
    rt::Scope scope_;
};

}  // namespace korvale
