#pragma once

#include "data/tables/user/VipConfig.h"

#include <array>
#include <cstddef>
#include <cstdint>

// The rules of matches against clubs of the game tables, shared by client and server.
namespace korvale {

// The kinds of such clubs; the values are those in messages.
enum class CopyKind : std::int32_t { Career = 0, Elite, King, Peak, Journey };

inline constexpr std::int32_t eliteLeague = 1;   // the league id that requests use for the elite copy
inline constexpr std::int32_t starsToSweep = 3;  // needed before an elite club or a club of the journey can be swept
inline constexpr std::int32_t sweepsAtOnce = 3;  // victories per request of several sweeps

// Whether all clubs of a kind share one count of challenges.
constexpr bool sharesChallenges(CopyKind kind) {
    return kind == CopyKind::King || kind == CopyKind::Peak;
}
inline constexpr std::int32_t sharedChallenges = 2;  // added to a shared count by a reset
inline constexpr std::int32_t eliteChallenges = 3;   // per elite club: each day, and added by a reset

// A reset gives new challenges for diamonds. `prices` is the type of its prices in TimeBuyVo, `limit` the number of
// resets that a VIP level allows a day.
struct ResetTerms {
    std::int32_t prices;
    std::int32_t VipVo::*limit;
};
inline constexpr std::array resetTerms{// by CopyKind
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_SHENGYA, &VipVo::resetnewclub},
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_EXCELLENT, &VipVo::resetExcellentClubCount},
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_KING, &VipVo::resetKingClubCount},
                                       ResetTerms{TimeBuyVo::VIP_TIME_BUY_TOPJJ, &VipVo::resetTopJJCCount}};
constexpr const ResetTerms& termsOfReset(CopyKind kind) {
    return resetTerms.at(std::size_t(kind));
}

// The energy that is refunded after a defeat.
constexpr std::int32_t energyBack(std::int32_t energy) {
    return std::int32_t(std::int64_t{energy} * 5 / 6);
}

}  // namespace korvale
