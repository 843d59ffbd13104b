/*
 * Checks the steps of a rolling number and the tip that reports a change of power. One helper
 * sends a power, reads the tip a second later and then lets it leave. The expectations build on
 * each other, because a change is measured from the last power that counted.
 */
#include "ui/TestHud.h"
#include "ui/tips/FightChangeTips.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::ElementsAre;

TEST(NumberRoll, AcceleratesTowardsTheTarget) {
    EXPECT_THAT(NumberRoll::steps(0, 10), ElementsAre(1, 3, 6, 10));
    EXPECT_THAT(NumberRoll::steps(10, 0), ElementsAre(9, 7, 4, 0));
    EXPECT_THAT(NumberRoll::steps(5, 5), ElementsAre(5));
    // The increments grow by about 11 a step (11, 22, 33 and so on), and the last is cut to 139 to
    // land on 1000.
    EXPECT_THAT(NumberRoll::steps(0, 1000), ElementsAre(11, 33, 66, 110, 165, 231, 308, 396, 495, 606, 728, 861, 1000));
    // The difference of four thousand million does not fit into 32 bits.
    EXPECT_EQ(NumberRoll::steps(-2'000'000'000, 2'000'000'000).back(), 2'000'000'000);
}

TEST(FightChangeTips, ShowEachChangeOfALineup) {
    TestHud game;
    FightChangeTips tips;
    const auto shown = [&](std::int32_t power, auto... more) -> std::string {
        FightChangeTips::showTips(power, more...);
        game.run(rt::Seconds(1));
        const auto* tip = game.top().findAs<rt::Container>("FightChange");
        if (!tip) return "";
        const std::string text = tip->findAs<rt::TextField>("txtFight")->text() +
                                 (tip->find("fightUp")->visible() ? "+" : "-") +
                                 tip->findAs<rt::TextField>("txtFightChange")->text();
        game.run(rt::Seconds(2));
        return text;
    };
    // The first power has nothing to be compared with.
    EXPECT_EQ(shown(1000), "");
    EXPECT_EQ(shown(1200), "1200+200");
    EXPECT_EQ(shown(1100), "1100-100");
    EXPECT_EQ(shown(1100), "");
    EXPECT_EQ(shown(700, FightChangeTips::Lineup::League), "");
    EXPECT_EQ(shown(1300, FightChangeTips::Lineup::Main, false), "");
    // Neither the league's 700 nor the silent 1300 became the base, so the change counts from
    // 1100.
    EXPECT_EQ(shown(1400), "1400+300");
    FightChangeTips::showTips(1450);  // followed by another change in the same frame
    EXPECT_EQ(shown(1460), "1460+60");
    // Down to 1400 and back to 1460 within a frame is no change.
    FightChangeTips::showTips(1400);
    EXPECT_EQ(shown(1460), "");
}
