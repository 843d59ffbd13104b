#pragma once

#include "data/tables/user/VipConfig.h"

#include <array>
#include <cstddef>
#include <cstdint>

// The rules of matches against clubs of the tables, as client and server know them.
namespace korvale {

// Their kinds, as messages number them.
enum class CopyKind : std::int32_t { Career = 0, Elite, King, Peak, Journey };

inline constexpr std::int32_t eliteLeague = 1;   // stands for the elite copy where a league is asked for
inline constexpr std::int32_t starsToSweep = 3;  // of an elite club or a station of the journey
inline constexpr std::int32_t sweepsAtOnce = 3;  // that one order repeats

// All clubs of the king's feast share one count of challenges, and so do those of the peak duel.
constexpr bool sharesChallenges(CopyKind kind) {
    return kind == CopyKind::King || kind == CopyKind::Peak;
}
inline constexpr std::int32_t sharedChallenges = 2;  // that a reset brings
inline constexpr std::int32_t eliteChallenges = 3;   // of one club, each day and after a reset

// The terms of a reset, which gives fresh challenges for diamonds: where TimeBuyVo's prices begin, and how many the VIP
// level allows a day.
struct ResetTerms {
    std::int32_t prices;
    std::int32_t VipVo::*limit;
};
inline constexpr std::array resetTerms{// by kind
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_SHENGYA, &VipVo::resetnewclub},
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_EXCELLENT, &VipVo::resetExcellentClubCount},
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_KING, &VipVo::resetKingClubCount},
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_TOPJJ, &VipVo::resetTopJJCCount}};
constexpr const ResetTerms& termsOfReset(CopyKind kind) {
    return resetTerms.at(std::size_t(kind));
}

// The energy that a defeat gives back.
constexpr std::int32_t energyBack(std::int32_t energy) {
    return std::int32_t(std::int64_t{energy} * 5 / 6);
}

}  // namespace korvale
