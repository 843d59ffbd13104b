#pragma once

#include <string>
#include <vector>

namespace korvale {

// The statistics of a match for display.
struct MatchStats {
    struct Goal {
        std::string playerName;
        std::string shootTime;  // e.g. 07'5"
        std::string icon{};     // portrait
    };
    struct Side {
        int shots = 0, onTarget = 0, interceptions = 0;
        double control = 0, passing = 0;  // fractions from 0 to 1
        std::vector<Goal> goals;
    };
    Side home, away;
};

}  // namespace korvale
