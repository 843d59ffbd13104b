/*
 * Emits rewards through ObtainNotifier, or puts panels straight into the queue, and follows what
 * opens on the pop layer. Panels are shown one after another, so a later one appears only when the
 * one before has closed. A level-up after a match is held back until the queue is told to release
 * it. Level-up panels are replaced by a counter, which keeps the tests to the order of events.
 */
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/tables/GameTables.h"
#include "data/user/UserData.h"
#include "protocol/ObtainSource.h"
#include "ui/TestHud.h"
#include "ui/rewards/RewardPanels.h"
#include "ui/rewards/TakeGiftResultPanel.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {

struct LevelPanel : IPopPanel {
    explicit LevelPanel(int& shown) : shown(shown) {}
    // Closes itself within show(), so the queue moves on at once and the count is the only trace.
    void show() override { ++shown, closed(); }
    int& shown;
};

struct RewardPanelsTest : testing::Test {
    TestHud game;
    GameTables tables;
    ImageCache images;
    BagData bags;
    UserData user;
    PopPanelQueue queue;
    RewardPanels panels;
    int levelsShown = 0;

    RewardPanelsTest() {
        // Must be set before a reward with a level-up arrives, or the real panel would be made.
        panels.makeLevelUpPanel = [this](auto&) { return std::make_shared<LevelPanel>(levelsShown); };
    }
    static void obtain(std::int32_t source, std::vector<GoodsInfo> goods, bool levelUp = false) {
        Obtained obtained;
        obtained.sourceId = source;
        obtained.goods = std::move(goods);
        if (levelUp) obtained.levelUp = {1, 2, 0, 0};
        ObtainNotifier::e().onObtain.emit(obtained);
    }
};

TEST_F(RewardPanelsTest, ShowsAPanelForEachReward) {
    int closed = 0;
    rt::Scope scope;
    panels.closed.connect(scope, [&] { ++closed; });
    obtain(ObtainSource::OTHER, {GoodsInfo(goods::Euro, 5)}, true);
    obtain(ObtainSource::SELL, {GoodsInfo(goods::Energy, 7)});
    game.run(rt::Seconds(1));
    ASSERT_EQ(game.popLayer.openPanels().size(), 1u);
    // The level-up belongs to the first reward but waits until its goods panel has closed.
    EXPECT_EQ(levelsShown, 0);
    game.touch(*game.director.getLayer(layer::pop).findPath("takeGiftResultPanelSkin/closeBtn"));
    game.run(rt::Seconds(1));
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(levelsShown, 1);
    EXPECT_EQ(game.popLayer.openPanels().size(), 1u);  // for the second reward
}

TEST_F(RewardPanelsTest, ATapAnywhereClosesThePanel) {
    rt::Container& layer = game.director.getLayer(layer::pop);
    obtain(ObtainSource::OTHER, {GoodsInfo(goods::Euro, 5), GoodsInfo(goods::Energy, 7)});
    game.run(rt::Seconds(0.1));
    game.click(40, 700);
    // The first tap came about 0.1 seconds after the reward and must have no effect; the one at
    // about 0.28 closes the panel.
    game.run(rt::Seconds(0.1));
    EXPECT_EQ(game.popLayer.openPanels().size(), 1u) << "input is blocked at first";
    game.run(rt::Seconds(0.08));
    game.click(40, 700);
    EXPECT_TRUE(game.popLayer.openPanels().empty());
    // The panel counts as closed at once, but its content needs a little longer to leave the
    // layer.
    game.run(rt::Seconds(0.4));
    EXPECT_EQ(layer.count(), 0u);
}

TEST_F(RewardPanelsTest, TheStageStaysLitBetweenConsecutiveRewards) {
    rt::Container& layer = game.director.getLayer(layer::pop);
    const std::shared_ptr<CelebrationStage> stage = CelebrationStage::shared();
    for (const std::int32_t thing : {goods::Euro, goods::Energy})
        queue.add(std::make_shared<TakeGiftResultPanel>(std::vector{GoodsInfo(thing, 5)}));
    queue.run();
    game.run(rt::Seconds(1));
    game.click(640, 360);
    // Checks 0.8 seconds in steps of 0.02, because a brief flicker between the two panels would be
    // missed by looking only at the end.
    for (int i = 0; i < 40; ++i) {
        game.run(rt::Seconds(0.02));
        ASSERT_EQ(stage->content().parent(), &layer);
        EXPECT_EQ(stage->content().alpha(), 1);
    }
    game.click(640, 360);
    game.run(rt::Seconds(0.2));
    // No panel follows this time, so the stage fades out and is gone after 0.4 seconds.
    EXPECT_LT(stage->content().alpha(), 0.9f);
    game.run(rt::Seconds(0.2));
    EXPECT_FALSE(stage->content().onStage());
}

TEST_F(RewardPanelsTest, ShowsNoPanelWithoutGoods) {
    obtain(ObtainSource::OTHER, {});
    game.run(rt::Seconds(1));
    EXPECT_TRUE(game.popLayer.openPanels().empty());
}

TEST_F(RewardPanelsTest, AfterAMatchTheLevelUpPanelIsDeferred) {
    obtain(ObtainSource::LEAGUE, {GoodsInfo(goods::UserExp, 5)}, true);
    EXPECT_TRUE(game.popLayer.openPanels().empty());
    EXPECT_EQ(levelsShown, 0);
    // The result tells that something was waiting; the panel is shown within this call.
    EXPECT_TRUE(queue.releaseDeferred());
    EXPECT_EQ(levelsShown, 1);
}

}  // namespace
