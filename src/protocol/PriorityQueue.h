#pragma once

#include "protocol/Package.h"

#include <array>
#include <deque>
#include <map>
#include <vector>

namespace korvale {

// Frames that wait by the level of their command, 0 first. Whatever is left waiting rises one level a turn, so
// that nothing waits for ever.
class PriorityQueue {
public:
    static constexpr int lowest = 7;
    static constexpr int usual = 3;

    void setLevel(int code, int level);
    void add(PackageIn package);
    std::vector<PackageIn> takeTurn(int most);
    bool empty() const;
    void clear();

private:
    std::map<int, int> levelOf_;
    std::array<std::deque<PackageIn>, lowest + 1> levels_;
};

}  // namespace korvale
