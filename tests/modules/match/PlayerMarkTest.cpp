/*
 * Moves a player's mark to points in the middle, near the edges and outside, and checks where its
 * name plate ends up. The long name makes the plate wide enough to matter at the sides.
 */
#include "modules/match/PlayerMark.h"
#include "ui/TestHud.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(PlayerMark, NameStaysInsideThePicture) {
    TestHud game;
    game.bundle("gameUI.swf");
    PlayerMark mark;
    MatchPlayerData player;
    player.name = "克拉雷博夫斯基";
    mark.show(player, {});
    mark.setWide(false);
    // Spans x from -160 to 1440, so 1430 is just inside and 1500 outside.
    const rt::Rect picture{-160, 0, 1600, 720};
    const auto& parts = dynamic_cast<const rt::Container&>(mark.content());
    const auto& tag = dynamic_cast<const rt::Container&>(parts.at(parts.count() - 1));
    const auto placeOfName = [&](rt::Point at) {
        mark.moveTo(at, picture, true);
        const rt::DisplayObject& plate = *tag.find("plate");
        // Goes from the plate through its parents, outermost matrix first, into the coordinates of
        // `picture`.
        return (parts.matrix() * tag.matrix() * plate.matrix()).bound(plate.localBounds());
    };
    const rt::Rect free = placeOfName({640, 360});
    EXPECT_LT(free.bottom(), 360) << "above the player's head";
    for (const rt::Point at : {rt::Point{640, 20}, {-155, 300}, {1430, 300}, {1500, -90}, {300, 900}}) {
        const rt::Rect name = placeOfName(at);
        // The intersection equals the plate just when the plate lies wholly inside.
        EXPECT_EQ(name.intersected(picture), name) << at.x << ", " << at.y;
    }
    mark.showTag();
    for (const bool celebrates : {true, false}) {
        mark.moveTo({1500, 300}, picture, celebrates);
        // Outside the picture the tag is kept for a celebrating player and hidden otherwise.
        EXPECT_EQ(tag.visible(), celebrates) << "outside the picture";
        mark.moveTo({1430, 300}, picture, celebrates);
        EXPECT_TRUE(tag.visible());
    }
}

}  // namespace
}  // namespace korvale
