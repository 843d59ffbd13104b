#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace korvale {

// The experience at which each level begins, for players, managers, clubs and VIP levels.
class LevelTable {
public:
    void set(std::int32_t level, std::int32_t total);  // in any order; the lowest level is the first one

    std::int32_t valueAt(std::int32_t level) const;  // beyond the last level: the total of the last one
    std::int32_t levelOf(std::int32_t total) const;
    // The totals at which the current and the next level begin. The second one is 0 at the top level.
    std::pair<std::int32_t, std::int32_t> rangeOf(std::int32_t total) const;
    double progressOf(std::int32_t total) const;  // progress from this level to the next, 0 to 1
    std::int32_t topLevel() const { return std::int32_t(totals_.size()) - 1; }
    bool empty() const { return totals_.empty(); }

private:
    std::vector<std::int32_t> totals_;  // by level; unused below the first level
    std::int32_t first_ = 0;
};

}  // namespace korvale
