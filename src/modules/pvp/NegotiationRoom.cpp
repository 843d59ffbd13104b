/*
 * Shows how one of five people ends the talks: nodding at the desk, in doubt, or walking out. A
 * call of play cancels what the previous ending left running, resets the pose, chooses the visible
 * parts and then starts the matching animation. The animations share one scope, so a new ending
 * can cut them short.
 */
#include "modules/pvp/NegotiationRoom.h"

#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace korvale {
namespace {

int seatOf(int person) {
    // Picture names count from 0, so person 1 gives 0 and 5 gives 4. Values outside the range take
    // the nearest person: 9 also gives 4.
    return std::clamp(person, 1, 5) - 1;
}

}  // namespace

void Negotiator::show(int person, Mood mood) {
    // Must keep the order of Mood, whose value is the index.
    constexpr const char* moods[] = {"calm", "warm", "doubts", "sad"};
    picture("man").setImage(rt::library().picture(fmt::format("talks.person{}", seatOf(person))));
    picture("mood").setImage(
        rt::library().picture(fmt::format("talks.{}{}", moods[std::size_t(mood)], seatOf(person))));
}

void NegotiationRoom::play(int person, Ending ending) {
    playing_.end();
    rt::tweens().stop(&nods_);
    nods_ = 0;
    him_.content().setY(seat_);
    const bool stays = ending == Ending::Stays, leaves = ending == Ending::Leaves;
    part("seat").setVisible(!leaves);
    part("empty").setVisible(leaves);
    part("beam").setVisible(!leaves);
    part("beam").setAlpha(stays ? 1 : 0.5f);
    him_.show(person, stays ? Negotiator::Mood::Warm : Negotiator::Mood::Doubts);
    if (stays) nod();
    if (leaves) leave(person);
}

void NegotiationRoom::nod() {
    constexpr float deep = 10, twice = 2;
    rt::tweens().to(playing_, &nods_, 0.6, {{nods_, twice}},
                    {.ease = rt::Ease::Linear, .delay = rt::Seconds(0.3), .onStep = [this] {
                         // The squared sine is 0 at 0, 1 and 2 and reaches 1 at 0.5 and 1.5, which
                         // gives two nods of 10 units. Without the square, the second one would go
                         // up.
                         const float down = std::sin(nods_ * std::numbers::pi_v<float>);
                         him_.content().setY(seat_ + deep * down * down);
                     }});
}

// He walks out through the door, then its light goes out.
void NegotiationRoom::leave(int person) {
    constexpr float near = 0.9f, far = 0.7f;
    rt::DisplayObject &man = part("empty/leaving"), &door = part("empty/door");
    picture("empty/leaving/back").setImage(rt::library().picture(fmt::format("talks.back{}", seatOf(person))));
    // An earlier exit leaves him small and transparent and the door dim, so all three values are
    // set again.
    man.setScale(near);
    man.setAlpha(1);
    door.setAlpha(1);
    rt::tweens().to(playing_, man, 1.2, {{rt::Property::Scale, far}},
                    {.ease = rt::Ease::Linear, .onEnd = [this, &man, &door] {
                         rt::tweens().to(playing_, man, 0.3, {{rt::Property::Alpha, 0}});
                         rt::tweens().to(playing_, door, 0.3, {{rt::Property::Alpha, 0.12}});
                     }});
}

}  // namespace korvale
