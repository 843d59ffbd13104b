#pragma once

#include "data/Model.h"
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
    // Sets the line-up that the guide expects.
    static void prepareLineup(Done done);
    // Throws BadEntry when the files are not there.
    static std::unique_ptr<MatchData> build();
};

}  // namespace korvale
