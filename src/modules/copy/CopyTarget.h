#pragma once

#include "ui/util/SystemOpenUtil.h"

#include <cstdint>

namespace korvale {

// The place at which the copies are opened: a tab, or a club of the career whose ticket is shown at once.
struct CopyTarget {
    std::int32_t tab = 0;
    std::int32_t clubId = 0;

    CopyTarget() = default;
    CopyTarget(const SystemOpenData& function) : tab(function.tab) {}
    static CopyTarget club(std::int32_t clubId) {
        CopyTarget target;
        target.clubId = clubId;
        return target;
    }
};

}  // namespace korvale
