#include "ui/util/Motions.h"

#include "runtime/display/Picture.h"
#include "runtime/skin/Library.h"

#include <utility>

namespace korvale {
namespace {

void begin(rt::Scope& scope, rt::DisplayObject& thing, const Flight& flight, std::function<void()> arrived) {
    thing.setPosition(flight.from);
    thing.setVisible(true);
    rt::tweens().to(
        scope, thing, flight.time,
        {{rt::Property::X, flight.to.x}, {rt::Property::Y, flight.to.y}, {rt::Property::Scale, flight.shrinksTo}},
        {.ease = rt::Ease::QuadIn, .delay = flight.delay, .onEnd = std::move(arrived)});
}

}  // namespace

void fly(rt::Scope& scope, rt::DisplayObject& thing, Flight flight) {
    begin(scope, thing, flight, [&thing, keeps = flight.keeps] { thing.setVisible(false); });
}

void flyPicture(rt::Scope& scope, rt::Container& ground, std::string_view picture, Flight flight, rt::Point size) {
    const auto thing = rt::make<rt::Picture>(rt::library().picture(picture));
    if (size.x > 0) thing->setBox(size);
    ground.add(thing);
    begin(scope, *thing, flight, [thing = thing.get(), keeps = flight.keeps] { thing->removeFromParent(); });
}

void yoyo(rt::Scope& scope, rt::DisplayObject& thing, Yoyo swing) {
    const rt::Ease ease = swing.turned ? rt::Ease::QuadIn : rt::Ease::QuadOut;
    const auto back = [&scope, &thing, swing] {
        if (swing.turned) swing.turned();
        rt::tweens().to(scope, thing, swing.time, {{swing.property, swing.home}}, {.onEnd = swing.ended});
    };
    rt::tweens().to(scope, thing, swing.time, {{swing.property, swing.there}},
                    {.ease = ease, .delay = swing.delay, .onEnd = back});
}

}  // namespace korvale
