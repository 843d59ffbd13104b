#pragma once

#include "protocol/Package.h"

#include <array>
#include <deque>
#include <map>
#include <vector>

namespace korvale {

// Frames queued by the level of their command, 0 first. After each batch the remaining frames rise by one level, so
// that none waits forever.
class PriorityQueue {
public:
    static constexpr int lowestLevel = 7;
    static constexpr int defaultLevel = 3;

    void setLevel(int code, int level);
    void add(PackageIn package);
    std::vector<PackageIn> takeBatch(int maxCount);
    bool empty() const;
    void clear();

private:
    std::map<int, int> levelOf_;
    std::array<std::deque<PackageIn>, lowestLevel + 1> levels_;
};

}  // namespace korvale
