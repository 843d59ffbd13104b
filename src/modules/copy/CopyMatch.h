#pragma once

#include "data/league/CopyData.h"

#include <functional>

namespace korvale::CopyMatch {

// Plays or sweeps a match against a club, and shows the result. `accepted` is called when the server has accepted the
// request. After a refusal an error message is shown, and nothing changes.
void challenge(const CopyClub& club, std::function<void()> accepted = {});
void sweep(const CopyClub& club, std::function<void()> accepted = {});
void sweepThree(const CopyClub& club, std::function<void()> accepted = {});

}  // namespace korvale::CopyMatch
