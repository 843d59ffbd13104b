#pragma once

#include "data/league/CopyData.h"

#include <functional>

namespace korvale::CopyMatch {

// A match against a club of the copies, from the request to its result on the screen. `begun` is called when the server
// has taken it; a refusal, which the player reads in a box, leaves everything as it was.
void challenge(const CopyClub& club, std::function<void()> begun = {});
void sweep(const CopyClub& club, std::function<void()> begun = {});
void sweepThree(const CopyClub& club, std::function<void()> begun = {});

}  // namespace korvale::CopyMatch
