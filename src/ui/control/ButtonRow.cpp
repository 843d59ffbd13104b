/*
 * Closes gaps by moving the visible buttons, in the order of add(), to the first homes of the row.
 */
#include "ui/control/ButtonRow.h"

#include <iterator>

namespace korvale {

void ButtonRow::add(HButton& button, rt::DisplayObject* badge) {
    // The homes are read here, so place buttons and badges before adding them.
    places_.push_back({&button, badge, button.content().position(), badge ? badge->position() : rt::Point{}});
}

float ButtonRow::repack() {
    auto next = places_.begin();
    for (const Place& place : places_) {
        if (!place.button->visible()) continue;
        const rt::Point home = next++->home;
        place.button->content().setPosition(home);
        if (place.badge) place.badge->setPosition(place.badgeHome + (home - place.home));
    }
    const auto last = next == places_.begin() ? next : std::prev(next);
    // With homes at 0, 100 and 200 and one button hidden, 100 is free. Needs at least one added
    // button.
    return places_.back().home.x - last->home.x;
}

}  // namespace korvale
