/*
 * Feeds small XML tables to the loaders of a PlayerConfig and checks what its lookups return. The
 * fixture builds a fresh config for every test, so rows loaded in one test can't show up in
 * another. The expected values cover both the normal reading and what is returned when a row or
 * attribute is absent.
 */
#include "data/tables/Load.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace korvale {
namespace {

struct PlayerConfigTest : testing::Test {
    PlayerConfig config;
};

TEST_F(PlayerConfigTest, ListsPlayersThatCanBeScouted) {
    // The rows differ so that the filters can be told apart. Player 2 is open without a place, and
    // player 4 has a place without being open. Player 3 has both but appears in neither list; it's
    // the only row of quality 3.
    load(&PlayerConfig::parseList, "playerses",
         "<p id='1' quality='5' open='1' place='1'/><p id='2' quality='4' open='1' place='0'/>"
         "<p id='3' quality='3' open='1' place='2'/><p id='4' quality='5' open='0' place='4' fetterGroupId='7,9'/>");
    const auto ids = [](const auto& players) {
        std::vector<std::int32_t> ids;
        for (const auto* player : players) ids.push_back(player->configId);
        return ids;
    };
    EXPECT_THAT(ids(config.getOpenPlayers()), testing::ElementsAre(1, 2));
    EXPECT_THAT(ids(config.getPlacedPlayers()), testing::ElementsAre(1, 4));
    EXPECT_THAT(config.getPlayerConfig(4)->fetterGroupId, testing::ElementsAre(7, 9));
    EXPECT_EQ(config.getPlayerConfig(9), nullptr);
}

TEST_F(PlayerConfigTest, ReadsExperienceByGradeAndCard) {
    load(&PlayerConfig::loadExpTable, "playerExps",
         "<e playerLevel='1' qualityD='0' qualityS='0' qualityBD='30' qualityBS='300' quality6='100' quality10='9000'/>"
         "<e playerLevel='2' qualityD='120' qualityS='1200'/><e playerLevel='3' qualityD='480' qualityS='4800'/>");
    // Quality 1 reads the column qualityD and quality 5 reads qualityS. A level begins exactly at
    // its value, so 119 is still level 1 and 120 is level 2.
    EXPECT_EQ(config.getLevelByExp(119, 1), 1);
    EXPECT_EQ(config.getLevelByExp(120, 1), 2);
    EXPECT_EQ(config.getExpAtLevel(3, 5), 4800);
    // Levels past the last row keep the value of the last one, here level 3.
    EXPECT_EQ(config.getExpAtLevel(4, 5), 4800);
    // The 30 of qualityBD from the first row plus the 120 of qualityD at level 2 gives 150. Level
    // 4 has no row, so the card is worth 0 instead of a clamped value.
    EXPECT_EQ(config.getCardExp(1, 2), 150);
    EXPECT_EQ(config.getCardExp(1, 4), 0);
    EXPECT_EQ(config.getCardExp(10, 1), 9000);
    EXPECT_EQ(config.getCardExp(10, 2), 0);
    // One entry for each quality from 6 to 10; columns missing from the table count as 0.
    EXPECT_THAT(config.getExpCardValues(), testing::ElementsAre(100, 0, 0, 0, 9000));
}

TEST_F(PlayerConfigTest, UpgradesRaiseAttributes) {
    load(&PlayerConfig::loadAttributeRatios, "a", "<a initNum='100' ratio='0.1'/><a initNum='300' ratio='0.3'/>");
    load(&PlayerConfig::loadStarAttributes, "s", "<s star='1' initAttr='0.5' levelAttr='0.01'/>");
    load(&PlayerConfig::loadEvolveAttributes, "e", "<e quality='5' famous='2' levelAttr='0.04'/>");
    load(&PlayerConfig::loadSurmountAttributes, "s", "<s evolveStar='2' initAttr='1' levelAttr='0.02'/>");
    // The row with the highest initNum that isn't above the value counts: 299 still gets the ratio
    // of 100, and below 100 the result is 0.
    EXPECT_EQ(config.getAttributeRatio(99), 0);
    EXPECT_EQ(config.getAttributeRatio(299), 0.1);
    EXPECT_EQ(config.getAttributeRatio(300), 0.3);
    // Initial part plus level times levelAttr: 0.5 + 10 * 0.01 = 0.6. Sums like this need the
    // tolerant comparison, while ratios copied from a row are compared exactly.
    EXPECT_DOUBLE_EQ(config.getStarAttributeRatio(1, 10), 0.6);
    EXPECT_EQ(config.getStarAttributeRatio(0, 10), 0);
    EXPECT_DOUBLE_EQ(config.getEvolveAttributeRatio(1, 5, 2, 10), 0.4);
    EXPECT_EQ(config.getSurmountAttributeRatio(1, 10), 0);
    EXPECT_DOUBLE_EQ(config.getSurmountAttributeRatio(2, 10), 1.2);
}

TEST_F(PlayerConfigTest, AddsUpTheCostsOfUpgrades) {
    load(&PlayerConfig::loadStarCosts, "s",
         "<s starLevel='0' quality='4' cardCount='1' specialItemCount='10'/>"
         "<s starLevel='1' quality='4' cardCount='2' specialItemCount='20'/>");
    load(&PlayerConfig::loadStageLevels, "s",
         "<s stageLevel='0' quality='5' maxLevel='60' cardCount='1'/><s stageLevel='1' quality='5' maxLevel='70'/>");
    // The special items come first in StepCost, then the cards. The extra parentheses keep the
    // macro from splitting the braces at the comma.
    EXPECT_EQ(config.getStarCost(4, 1), (StepCost{20, 2}));
    // The total for star 2 adds the steps from 0 and 1: 10 + 20 items and 1 + 2 cards. Star 0 has
    // no step behind it and costs nothing.
    EXPECT_EQ(config.getStarTotalCosts(4, 2), (StepCost{30, 3}));
    EXPECT_EQ(config.getStarTotalCosts(4, 0), StepCost{});
    // 50 is the fallback, both for a quality without rows and for an unknown stage of a known
    // quality. Stage -1 gives the limit of the highest stage, 70.
    EXPECT_EQ(config.getMaxLevel(3, 1), 50);
    EXPECT_EQ(config.getMaxLevel(5, 1), 70);
    EXPECT_EQ(config.getMaxLevel(5, 9), 50);
    EXPECT_EQ(config.getMaxLevel(5, -1), 70);
}

}  // namespace
}  // namespace korvale
