#pragma once

#include "runtime/skin/Library.h"
#include "ui/image/PictureSlot.h"

namespace korvale {

// Shows a badge or portrait in a match, with a placeholder until it is loaded.
inline void showInMatch(PictureSlot& slot, rt::Picture& place, const std::string& path) {
    place.setImage(rt::library().picture("icon.lost"));
    slot.showWhenLoaded(path);
}

}  // namespace korvale
