/*
 * Plays two upgrade movies one after the other and checks that each calls back once, that both
 * remain on the top layer, and that clear removes them together.
 */
#include "ui/Hud.h"
#include "ui/tips/PlayerUpgradeEffect.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(PlayerUpgradeEffect, MoviesStayAtTheirEndUntilTheyAreCleared) {
    Hud game;
    game.bundle("PlayerDevelopAssets.swf");
    PlayerUpgradeEffect effect;
    int ended = 0;
    for (const auto kind : {PlayerUpgradeEffect::UPTYPE_LV, PlayerUpgradeEffect::UPTYPE_STAGE}) {
        effect.play(game.scope, kind, [&] { ++ended; });
        game.run(rt::Seconds(5));
    }
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(game.top().count(), 2u);
    effect.clear();
    EXPECT_EQ(game.top().count(), 0u);
}
