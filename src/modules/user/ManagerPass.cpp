/*
 * Animates a hanging pass. drop() lets the pass and its band fall together from one design height
 * above, then swing() lets it settle, as it does after a drag. The tweens share moving_, which
 * turn() and swing() end first so that two of them don't compete for the rotation. Leaving the
 * stage also ends them and restores the resting pose.
 */
#include "modules/user/ManagerPass.h"

#include "engine/Design.h"
#include "runtime/motion/Tweens.h"

#include <algorithm>

namespace korvale {

using rt::Property;

ManagerPass::ManagerPass(rt::Clip& pass, rt::DisplayObject& band) : BaseView(Skin(pass)), band_(band) {
    drag_.canMove = [] { return true; };
    drag_.pressed.connect(scope_, [this] { dragOrigin_ = content().rotation(); });
    drag_.moved.connect(scope_, [this] { turn(); });
    drag_.released.connect(scope_, [this] {
        // A press that stayed within the slop has not turned the pass, so there is nothing to
        // swing back.
        if (drag_.exceededSlop()) swing();
    });
    content().leavingStage.connect(scope_, [this] {
        moving_.end();
        content().setRotation(0);
        content().setY(restY_);
        band_.setY(0);
    });
}

void ManagerPass::drop() {
    constexpr double time = 0.3;
    constexpr float tilted = -6;
    content().setRotation(tilted);
    content().setY(restY_ - design::height);
    band_.setY(-design::height);
    rt::tweens().to(moving_, content(), time, {{Property::Y, restY_}});
    rt::tweens().to(moving_, band_, time, {{Property::Y, 0}}, {.onEnd = [this] { swing(); }});
}

void ManagerPass::turn() {
    constexpr float widest = 14, perUnit = 0.06f;
    if (!drag_.exceededSlop()) return;
    moving_.end();
    // Dragging 100 units to the right turns the pass by -6 degrees from where it was pressed, up
    // to 14 degrees to either side.
    content().setRotation(std::clamp(dragOrigin_ - drag_.offset().x * perUnit, -widest, widest));
}

void ManagerPass::swing() {
    constexpr double half = 0.3;
    moving_.end();
    // Released at 14 degrees, it swings to -7 and then to 0.
    rt::tweens().to(
        moving_, content(), half, {{Property::Rotation, -content().rotation() / 2}},
        {.ease = rt::Ease::QuadInOut, .onEnd = [this] {
             rt::tweens().to(moving_, content(), half, {{Property::Rotation, 0}}, {.ease = rt::Ease::QuadInOut});
         }});
}

}  // namespace korvale
