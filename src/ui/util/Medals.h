#pragma once

#include "runtime/display/Clip.h"

#include <cstdint>

namespace korvale {

// The first three of a ranking, from 1, have a medal each, a frame of the clip. Tells whether this is one of them: the
// others have their number.
inline bool showMedal(rt::Clip& medals, std::int32_t place) {
    const bool won = place >= 1 && place <= 3;
    medals.setVisible(won);
    if (won) medals.gotoAndStop(place);
    return won;
}

}  // namespace korvale
