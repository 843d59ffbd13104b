/*
 * Moves a row to its place from 24 units further out while it fades in.
 */
#include "ui/celebration/CelebrationRows.h"

#include "engine/Design.h"
#include "runtime/motion/Tweens.h"

namespace korvale {

void slideRowIn(rt::Scope& scope, rt::DisplayObject& row, float place, std::size_t index) {
    constexpr float comesFrom = 24;
    constexpr double time = 0.15, gap = 0.04;
    row.setX(place + (place < design::width / 2 ? -comesFrom : comesFrom));
    row.setAlpha(0);
    // Index 3 starts after 0.12 s, while the row before it still moves.
    rt::tweens().to(scope, row, time, {{rt::Property::X, place}, {rt::Property::Alpha, 1}},
                    {.delay = rt::Seconds(gap * double(index))});
}

}  // namespace korvale
