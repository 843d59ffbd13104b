/*
 * Chooses the two texts for each scout from the state of his draws and turns points into a width
 * of the chest bar. The functions depend on their arguments alone.
 */
#include "modules/scout/ScoutRules.h"

#include "data/shop/ScoutData.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

constexpr const char *isFree = "当前可免费抽奖", *needsDiamonds = "当前需要消耗钻石";

std::string held(const ScoutState& state) {
    return fmt::format("持有：{}", state.tickets);
}

std::string freeIn(const ScoutState& state) {
    return DateUtil::formatSeconds(state.secondsToFree) + "后免费";
}

}  // namespace

ScoutLines firstScoutLines(const ScoutState& state) {
    constexpr std::int32_t most = ScoutData::maxFreeTimes;
    // Tested before the cooldown, since waiting gives no further free draw once the day's number
    // is used.
    if (state.freeUsed >= most) return {"今日免费次数已用完", held(state)};
    if (state.secondsToFree > 0) return {freeIn(state), held(state)};
    return {fmt::format("免费抽奖({}/{})", most - state.freeUsed, most), isFree};
}

ScoutLines secondScoutLines(const ScoutState& state) {
    if (state.secondsToFree <= 0) return {"", isFree};
    if (state.tickets > 0) return {freeIn(state), held(state)};
    return {freeIn(state), needsDiamonds, true};
}

ScoutLines tenScoutsLines(const ScoutState& state) {
    if (state.tickets > 0) return {"", held(state)};
    return {"", needsDiamonds, true};
}

float scoreBarWidth(std::int32_t points) {
    struct Piece {
        float until, from, span, width, low, high;  // the first three in points, the others in units of the bar
    };
    constexpr Piece pieces[] = {{300, 0, 300, 110, 40, 110},
                                {18000, 300, 17700, 177, 178, 355},
                                {68000, 18300, 49700, 185, 425, 610},
                                {136000, 86300, 49700, 186, 680, 866}};
    const auto reached = float(points);
    for (const Piece& piece : pieces) {
        if (reached > piece.until) continue;
        // The first piece grows from 0 and its low end is just a minimum: 60 points give 22,
        // raised to 40, and 150 give 55.
        const float start = piece.from > 0 ? piece.low : 0;
        // The clamp bridges the gaps between pieces: 18001 points lie before the third piece's
        // start at 18300, which would give about 423.9, so the bar stays at 425.
        return std::clamp(start + (reached - piece.from) / piece.span * piece.width, piece.low, piece.high);
    }
    return wholeScoreBar;
}

}  // namespace korvale
