#pragma once

#include "ui/util/SystemOpenUtil.h"

#include <cstdint>

namespace korvale {

// The page on which the copies screen opens: a tab, or the match panel of a career club.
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
