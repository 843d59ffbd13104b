#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Scope.h"
#include "runtime/display/Container.h"
#include "runtime/motion/Tweens.h"

#include <functional>
#include <memory>
#include <string_view>

namespace korvale {

// A thing flies into another one and is gone there: a coin into a purse, a stamp into a button.
struct Flight {
    rt::Point from, to;  // on the ground over which it flies
    double time = 0.4;
    rt::Seconds delay{0};              // it waits where it is
    float shrinksTo = 1;               // its scale when it arrives
    std::shared_ptr<void> keeps = {};  // until then, like the goods that are told of when it has arrived
};

void fly(rt::Scope& scope, rt::DisplayObject& thing, Flight flight);
// A picture that is there for its flight alone; `size` 0: as large as it was drawn.
void flyPicture(rt::Scope& scope, rt::Container& ground, std::string_view picture, Flight flight, rt::Point size = {});

// A thing swells, fades or narrows, and comes back. With `turned` it changes where it turns, like a card on its edge.
struct Yoyo {
    rt::Property property;
    double there, home = 1;
    double time;  // of either way
    rt::Seconds delay{0};
    std::function<void()> turned = {}, ended = {};
};
void yoyo(rt::Scope& scope, rt::DisplayObject& thing, Yoyo swing);

}  // namespace korvale
