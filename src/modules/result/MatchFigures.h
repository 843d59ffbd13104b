#pragma once

#include <string>
#include <vector>

namespace korvale {

// What both sides of a match did, as its statistics show it.
struct MatchFigures {
    struct Goal {
        std::string playerName;
        std::string shootTime;  // 07'5"
    };
    struct Side {
        int shots = 0, onTarget = 0, interceptions = 0;
        double control = 0, passing = 0;  // shares
        std::vector<Goal> goals;
    };
    Side home, away;
};

}  // namespace korvale
