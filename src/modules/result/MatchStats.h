#pragma once

#include <string>
#include <vector>

namespace korvale {

// The statistics of a match, as they are shown.
struct MatchStats {
    struct Goal {
        std::string playerName;
        std::string shootTime;  // 07'5"
        std::string icon{};     // of his portrait
    };
    struct Side {
        int shots = 0, onTarget = 0, interceptions = 0;
        double control = 0, passing = 0;  // shares
        std::vector<Goal> goals;
    };
    Side home, away;
};

}  // namespace korvale
