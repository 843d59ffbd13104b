#pragma once

#include "ui/module/ModuleIds.h"

#include <cstdint>

namespace korvale {

// The piece to win, and the person who owns it: 1 to 5.
struct RobTarget {
    std::int32_t daiyan = 0, person = 1;
};
inline constexpr ModuleId<RobTarget> robTargetModule{ModuleIds::PVPRobModule.name};

}  // namespace korvale
