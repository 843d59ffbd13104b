/*
 * Turns taps on four buttons into indices; a tap does not move the light by itself, so the owner
 * must call light().
 */
#include "modules/clubfight/UnionFightTabs.h"

namespace korvale {

UnionFightTabs::UnionFightTabs(Skin skin) : BaseView(std::move(skin)) {
    for (int i = 0; i < int(tabs_.size()); ++i) {
        tabs_[std::size_t(i)].setPressScale(1);
        tabs_[std::size_t(i)].clicked.connect(scope_, [this, i] { clicked.emit(i); });
    }
}

void UnionFightTabs::light(int index) {
    // Frame 2 is the lit state and frame 1 the unlit one.
    for (int i = 0; i < int(tabs_.size()); ++i) tabs_[std::size_t(i)].skin().gotoAndStop(i == index ? 2 : 1);
}

}  // namespace korvale
