#pragma once

#include "runtime/skin/Library.h"
#include "ui/image/PictureSlot.h"

namespace korvale {

// Badges and faces of a match are seen for seconds: a mark stands there until they have come, or for good.
inline void showInMatch(PictureSlot& slot, rt::Picture& place, const std::string& path) {
    place.setImage(rt::library().picture("icon.lost"));
    slot.showWhenLoaded(path);
}

}  // namespace korvale
