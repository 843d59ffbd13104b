#pragma once

#include "data/league/CopyData.h"

#include <functional>

namespace korvale::CopyMatch {

// Plays or sweeps a match against a club, and shows the result. `paid` is called when the server has accepted the
// request, or may have accepted it without an answer. After a refusal an error message is shown, and nothing changes.
void challenge(const CopyClub& club, std::function<void()> paid = {});
void sweep(const CopyClub& club, std::function<void()> paid = {});
void sweepThree(const CopyClub& club, std::function<void()> paid = {});

}  // namespace korvale::CopyMatch
