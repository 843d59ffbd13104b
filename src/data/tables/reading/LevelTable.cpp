/*
 * Converts between levels and experience totals held in a vector indexed by level. The totals must
 * not decrease from the first level on, because levelOf() searches them by bisection.
 */
#include "data/tables/reading/LevelTable.h"

#include <algorithm>
#include <stdexcept>

namespace korvale {

void LevelTable::set(std::int32_t level, std::int32_t total) {
    if (level < 0 || level > 10'000) throw std::out_of_range("level outside 0 to 10000");
    // Must precede the resize, after which totals_ is no longer empty.
    first_ = totals_.empty() ? level : std::min(first_, level);
    if (level > topLevel()) totals_.resize(std::size_t(level) + 1);
    totals_[std::size_t(level)] = total;
}

std::int32_t LevelTable::valueAt(std::int32_t level) const {
    if (empty() || level < 1) return 0;
    return totals_[std::size_t(std::min(level, topLevel()))];
}

std::int32_t LevelTable::levelOf(std::int32_t total) const {
    if (empty()) return 1;
    // With totals 0, 100 and 300 for levels 1 to 3, a total of 150 stops at level 3 and gives
    // level 2; progressOf() then returns 50 / 200 = 0.25.
    const auto above = std::upper_bound(totals_.begin() + first_, totals_.end(), total);
    return std::int32_t(above - totals_.begin()) - 1;
}

std::pair<std::int32_t, std::int32_t> LevelTable::rangeOf(std::int32_t total) const {
    const std::int32_t level = levelOf(total);
    if (level < 0) throw std::out_of_range("等级至少应为 0级");
    if (level >= topLevel()) return {valueAt(topLevel()), 0};
    return {totals_[std::size_t(level)], totals_[std::size_t(level) + 1]};
}

double LevelTable::progressOf(std::int32_t total) const {
    const auto [from, to] = rangeOf(total);
    return to <= from ? 0.0 : double(total - from) / (to - from);
}

}  // namespace korvale
