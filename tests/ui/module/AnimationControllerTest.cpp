/*
 * Checks when clips advance under their controllers: on the stage, with no panel open, and up to
 * the frame where they have to wait. A signal counts the rounds or states, while run() passes the
 * time in which a clip may or may not move.
 */
#include "ui/TestHud.h"
#include "ui/module/AnimationController.h"
#include "ui/module/GameStartAnimation.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(AnimationController, PausesWhilePanelsAreOpen) {
    TestScreen game;
    const auto arrow = TestScreen::clip(10, 10, 10), panel = TestScreen::clip(10, 10);
    int rounds = 0;
    AnimationController looped(*arrow, true);
    looped.roundComplete.connect(game.scope, [&] { ++rounds; });
    looped.play();
    game.run(rt::Seconds(1));
    EXPECT_EQ(arrow->currentFrame(), 1);  // not on the stage yet
    game.director.addToLayer(layer::modules, arrow);
    game.run(rt::Seconds(1));
    EXPECT_EQ(rounds, 3);

    // A clip on layer::pop is enough to hold the arrow. The held second adds no round, so the
    // total below is 3 + 0 + 3 = 6.
    game.director.addToLayer(layer::pop, panel);
    const int held = arrow->currentFrame();
    game.run(rt::Seconds(1));
    EXPECT_EQ(arrow->currentFrame(), held);
    panel->removeFromParent();
    game.run(rt::Seconds(1));
    EXPECT_EQ(rounds, 6);

    const auto movie = TestScreen::clip(10, 10, 10);
    AnimationController once(*movie);
    once.play(5);
    game.director.addToLayer(layer::modules, movie);
    game.run(rt::Seconds(1));
    EXPECT_EQ(movie->currentFrame(), 10);
}

TEST(GameStartAnimation, StopsWhenBothClubsAreShown) {
    TestHud game;
    GameStartAnimation start;
    int states = 0;
    start.state1.connect(game.scope, [&] { ++states; });
    game.show(start);
    start.play();
    game.run(rt::Seconds(6));
    // The clip waits at frame 128 until leave() lets it run on to 146.
    EXPECT_EQ(start.skin().currentFrame(), 128);
    start.leave();
    game.run(rt::Seconds(2));
    EXPECT_EQ(start.skin().currentFrame(), 146);
    EXPECT_EQ(states, 1);
}
