#pragma once

#include "data/match/MatchData.h"

#include <functional>
#include <memory>

namespace korvale {

// The match with which every manager begins. It came with the program; his own eleven plays it, with the star that he
// has chosen. When the guide has come to half time, the second half alone is left.
class FirstMatch {
public:
    static bool isDue();          // before anything else
    static void reachHalfTime();  // the second half is all that is left to be played
    static void finish();         // however it ended

    // Puts the star on the pitch for the man who makes room for him; false when he had to be.
    static bool swapChosenStarIn();
    // Told with 0 when the line-up is as the guide expects it, else with what the server says.
    static void prepareLineup(std::function<void(std::int32_t errCode)> done);
    // Throws BadEntry when the files are not there.
    static std::unique_ptr<MatchData> build();
};

}  // namespace korvale
