/*
 * Provides short tweens that run in the caller's scope. Both kinds of flight share begin(), and
 * differ in what they do on arrival: fly() hides the object, flyPicture() removes the picture it
 * made. yoyo() chains two tweens, the second started by the end of the first.
 */
#include "ui/util/Motions.h"

#include "runtime/display/Picture.h"
#include "runtime/skin/Library.h"

#include <utility>

namespace korvale {
namespace {

void begin(rt::Scope& scope, rt::DisplayObject& object, const Flight& flight, std::function<void()> arrived) {
    object.setPosition(flight.from);
    object.setVisible(true);
    rt::tweens().to(
        scope, object, flight.time,
        {{rt::Property::X, flight.to.x}, {rt::Property::Y, flight.to.y}, {rt::Property::Scale, flight.shrinksTo}},
        {.ease = rt::Ease::QuadIn, .delay = flight.delay, .onEnd = std::move(arrived)});
}

}  // namespace

void fly(rt::Scope& scope, rt::DisplayObject& object, Flight flight) {
    // `keeps` is captured only to be held: it is released together with this callback.
    begin(scope, object, flight, [&object, keeps = flight.keeps] { object.setVisible(false); });
}

void flyPicture(rt::Scope& scope, rt::Container& ground, std::string_view picture, Flight flight, rt::Point size) {
    const auto object = rt::make<rt::Picture>(rt::library().picture(picture));
    if (size.x > 0) object->setBox(size);
    ground.add(object);
    // A plain pointer is enough, as the container holds the picture until it is removed here.
    begin(scope, *object, flight, [object = object.get(), keeps = flight.keeps] { object->removeFromParent(); });
}

void yoyo(rt::Scope& scope, rt::DisplayObject& object, Yoyo swing) {
    // With a turn in the middle the movement speeds up towards it, otherwise it slows down before
    // coming back.
    const rt::Ease ease = swing.turned ? rt::Ease::QuadIn : rt::Ease::QuadOut;
    const auto back = [&scope, &object, swing] {
        if (swing.turned) swing.turned();
        rt::tweens().to(scope, object, swing.time, {{swing.property, swing.home}}, {.onEnd = swing.ended});
    };
    rt::tweens().to(scope, object, swing.time, {{swing.property, swing.there}},
                    {.ease = ease, .delay = swing.delay, .onEnd = back});
}

}  // namespace korvale
