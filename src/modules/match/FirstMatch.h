#pragma once

#include "data/Model.h"
#include "data/match/MatchData.h"

#include <memory>

namespace korvale {

// The match at the start of the tutorial. Its files are part of the client package; the player's own eleven plays it,
// with the star that he has chosen. After half-time, only the second half is repeated.
class FirstMatch {
public:
    static bool isDue();          // whether it must be played before anything else
    static void reachHalfTime();  // from now on, only the second half is played
    static void finish();         // also when the player has skipped it

    // Substitutes the chosen star for the player who is reserved for that. Returns false, without calling `done`, if
    // there is nothing to change.
    static bool swapChosenStarIn(Done done = {});
    // Sets the line-up that the guide expects.
    static void prepareLineup(Done done);
    // Throws BadEntry if the files are missing.
    static std::unique_ptr<MatchData> build();
};

}  // namespace korvale
