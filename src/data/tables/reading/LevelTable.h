#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace korvale {

// The totals at which levels begin: players, managers, clubs and VIP ranks all grow by such a table.
class LevelTable {
public:
    void set(std::int32_t level, std::int32_t total);  // levels in any order; the lowest one is the first level

    std::int32_t valueAt(std::int32_t level) const;  // beyond the last level: the last total
    std::int32_t levelOf(std::int32_t total) const;
    // The totals of the level reached and of the next one, which is 0 at the top.
    std::pair<std::int32_t, std::int32_t> rangeOf(std::int32_t total) const;
    double progressOf(std::int32_t total) const;  // the way from this level to the next, 0 to 1
    std::int32_t topLevel() const { return std::int32_t(totals_.size()) - 1; }
    bool empty() const { return totals_.empty(); }

private:
    std::vector<std::int32_t> totals_;  // by level; below the first level nothing is set
    std::int32_t first_ = 0;
};

}  // namespace korvale
