/*
 * Drops, drags and removes a pass that hangs on a card, and checks after each that pass and band
 * return to their resting place within a second.
 */
#include "modules/user/ManagerPass.h"
#include "ui/TestHud.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(ManagerPass, ComesToRestAfterDropDragAndRemoval) {
    TestHud game;
    BaseView card("assets.OtherUserInfoPanelSkin");
    ManagerPass pass(card.clip("pass"), card.part("band"));
    const rt::DisplayObject& held = pass.content();
    const float home = held.y();
    // Compares exactly, so an animation has to end on its start values and not merely near them.
    const auto hangsStill = [&] { return held.y() == home && held.rotation() == 0 && card.part("band").y() == 0; };
    const auto show = [&] { game.director.addToLayer(layer::pop, card.content().shared_from_this()); };

    show();
    pass.drop();
    EXPECT_LT(held.y(), 0);
    game.run(rt::Seconds(1));
    EXPECT_TRUE(hangsStill());

    game.stage.pointerDown({214, 560});
    game.stage.pointerMove({314, 560});
    EXPECT_LT(held.rotation(), -3) << "follows the finger";
    game.stage.pointerUp({314, 560});
    game.run(rt::Seconds(1));
    EXPECT_TRUE(hangsStill());

    pass.drop();
    game.run(rt::Seconds(0.1));
    // Taken off the stage 0.1 seconds into the drop, the pass must not stay stuck halfway when the
    // card returns.
    card.removeFromParent();
    show();
    game.run(rt::Seconds(1));
    EXPECT_TRUE(hangsStill());
}

}  // namespace
}  // namespace korvale
