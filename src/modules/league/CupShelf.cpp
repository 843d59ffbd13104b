/*
 * Shows the cups of a cabinet and plays the arrival of newly won ones. CupShelf chooses the row of
 * slots by the number of cups and passes one cup to each slot. A slot first shows the number
 * already seen and, if there are more now, lets the cup fall in and then settles on the new
 * number.
 */
#include "modules/league/CupShelf.h"

#include "data/ThemeColour.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>

namespace korvale {

void CupPlace::show(const ShelfCup& cup, int cloth) {
    // Ends an arrival still running from an earlier call; its later steps would otherwise
    // overwrite the new cup's state.
    coming_.end();
    picture("cup/body/picture").setImage(rt::library().picture(cup.picture));
    picture("outline").setImage(rt::library().picture(cup.outline));
    clip("lit/cloth").gotoAndStop(cloth);
    text("title").setText(cup.name);
    text("place").setText(cup.place);
    // With 1 seen and 2 won, the slot shows "X 1" first and "X 2" after the cup has landed.
    rest(cup.before);
    if (cup.count > cup.before) bring(cup.count);
}

// Also resets the position, alpha and scale that bring() moves, so that a cut-off animation leaves
// no trace.
void CupPlace::rest(std::uint32_t count) {
    const bool won = count > 0;
    setPosition(x(), 0);
    for (const char* name : {"lit", "brass", "cup"}) {
        part(name).setVisible(won);
        part(name).setAlpha(1);
    }
    part("cup/body").setY(0);
    part("cup/body").setScale(1);
    part("outline").setVisible(!won);
    text("num").setText(fmt::format("X {}", count));
    text("num").setTextColour(won ? themeColour("hi") : themeColour("text2"));
    for (const char* name : {"title", "place"}) text(name).setTextColour(won ? 0x2A1804 : 0xE9E2D6);
}

// The lamp goes on, the cup falls into its outline, the shelf bends, and the plaque turns to brass.
void CupPlace::bring(std::uint32_t count) {
    // One step starts the next: 0.1 + 0.35 + 0.06 + 0.06 + 0.15 = 0.72 seconds in all.
    constexpr double lamp = 0.1, fall = 0.35, give = 0.06, brass = 0.15;
    constexpr float high = 190, gives = 4;
    using rt::Property;
    part("lit").setVisible(true);
    rt::tweens().from(coming_, part("lit"), lamp, {{Property::Alpha, 0}});
    const auto turn = [this, count] {
        // The count, the colours and the hidden outline change only here, after the landing.
        rest(count);
        rt::tweens().from(coming_, part("brass"), brass, {{Property::Alpha, 0}});
    };
    const auto land = [this, turn] {
        rt::tweens().to(coming_, content(), give, {{Property::Y, gives}}, {.onEnd = [this, turn] {
                            rt::tweens().to(coming_, content(), give, {{Property::Y, 0}}, {.onEnd = turn});
                        }});
    };
    part("cup").setVisible(true);
    rt::tweens().from(coming_, part("cup/body"), fall, {{Property::Y, -high}, {Property::Scale, 1.16}},
                      {.ease = rt::Ease::QuadIn, .delay = rt::Seconds(lamp), .onEnd = land});
}

CupShelf::CupShelf(Skin skin) : BaseView(std::move(skin)) {
    for (int i = 0; i < 4; ++i) league_.push_back(std::make_unique<CupPlace>(clip(fmt::format("league/cup{}", i))));
    for (int i = 0; i < 3; ++i) first_.push_back(std::make_unique<CupPlace>(clip(fmt::format("first/cup{}", i))));
}

void CupShelf::show(const std::vector<ShelfCup>& cups, int cloth) {
    // Exactly four cups go to the league row. Any other list goes to the other row and must hold
    // at least three.
    const bool isLeague = cups.size() == league_.size();
    part("league").setVisible(isLeague);
    part("first").setVisible(!isLeague);
    auto& places = isLeague ? league_ : first_;
    for (std::size_t i = 0; i < places.size(); ++i) places[i]->show(cups[i], cloth);
}

}  // namespace korvale
