#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Scope.h"
#include "runtime/display/Container.h"
#include "runtime/motion/Tweens.h"

#include <functional>
#include <memory>
#include <string_view>

namespace korvale {

// Moves an object to a target, where it disappears, e.g. a coin into a purse.
struct Flight {
    rt::Point from, to;  // in the coordinates of the parent
    double time = 0.4;
    rt::Seconds delay{0};  // the object is visible meanwhile
    float shrinksTo = 1;   // scale at the target
    // Released on arrival, e.g. a lock that delays the notification of received goods.
    std::shared_ptr<void> keeps = {};
};

void fly(rt::Scope& scope, rt::DisplayObject& object, Flight flight);
// Creates a picture that only exists during the flight. `size` 0: the picture's own size.
void flyPicture(rt::Scope& scope, rt::Container& ground, std::string_view picture, Flight flight, rt::Point size = {});

// Changes a property and changes it back. `turned` is called in between, e.g. to turn a card over.
struct Yoyo {
    rt::Property property;
    double there, home = 1;
    double time;  // for each direction
    rt::Seconds delay{0};
    std::function<void()> turned = {}, ended = {};
};
void yoyo(rt::Scope& scope, rt::DisplayObject& object, Yoyo swing);

}  // namespace korvale
