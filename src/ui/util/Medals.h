#pragma once

#include "runtime/display/Clip.h"

#include <cstdint>

namespace korvale {

// Shows the medal for the first three places of a ranking, counted from 1. Returns false for other places, which show
// their number.
inline bool showMedal(rt::Clip& medals, std::int32_t place) {
    const bool won = place >= 1 && place <= 3;
    medals.setVisible(won);
    if (won) medals.gotoAndStop(place);
    return won;
}

}  // namespace korvale
