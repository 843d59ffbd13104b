/*
 * Checks against the game's tables which obstacle stops a growth step of a footballer, and what
 * retraining or recycling one gives back. The tables are loaded once for the suite into a static
 * pointer, so the helpers that pick footballers work only between set-up and tear-down.
 */
#include "data/bags/BagData.h"
#include "data/squad/GrowthRules.h"
#include "data/squad/RecycleRules.h"
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "runtime/base/SourceFolder.h"

#include <gtest/gtest.h>

#include <map>
#include <memory>

// Costs and refunds of upgrades, with the game's own tables.
namespace korvale {
namespace {

struct GrowthRulesTest : testing::Test {
    static inline std::unique_ptr<GameTables> tables;
    BagData bags;

    static void SetUpTestSuite() {
        tables = std::make_unique<GameTables>();
        // The loader is a temporary and is gone after this statement, which works because a folder
        // source answers within loadAll(). It isn't passed the tables, so they are created first.
        ConfigLoader().loadAll(tablesInFolder(rt::sourceFolder() + "/configs"),
                               [](const std::string& error) { ASSERT_EQ(error, ""); });
    }
    static void TearDownTestSuite() { tables.reset(); }

    // Returns the first match in table order and skips rows whose pos is 0. It throws if there is
    // none, so a changed table fails the test instead of yielding a wrong footballer.
    static const PlayerConfigInfo& footballer(std::int32_t quality, std::int32_t famous) {
        for (const PlayerConfigInfo& player : tables->players.players())
            if (player.quality == quality && player.famous == famous && player.pos > 0) return player;
        throw std::runtime_error("nobody like this");
    }
    static PlayerInfo player(std::int32_t quality, std::int32_t level, std::int32_t stage = 0, std::int32_t star = 0,
                             std::int32_t evolve = 0) {
        PlayerInfo made(footballer(quality, quality == 5 ? 1 : 0).configId);
        made.stage = stage;
        made.star = star;
        made.evolve = evolve;
        // The level is set through experience, and the amount for a level depends on the quality.
        made.rawExp = tables->players.getExpAtLevel(level, quality);
        return made;
    }
    // Assigns rather than adds, so two entries with the same id would show only the last amount.
    // Tests thereby notice a yield that doesn't merge its entries.
    static std::map<std::int32_t, std::uint32_t> counted(const RecycleRules::Yield& yield) {
        std::map<std::int32_t, std::uint32_t> counts;
        for (const GoodsInfo& goods : yield.goods()) counts[goods.srcID] = goods.num;
        return counts;
    }
};

TEST_F(GrowthRulesTest, ObstaclesNameTheReason) {
    using enum GrowthStep;
    // Many cases sit on either side of a limit: quality 4 at level 50 can't level up but can raise
    // its stage, and at 49 it is the reverse.
    const struct {
        GrowthStep step;
        PlayerInfo player;
        const char* why;
    } cases[]{
        {Level, player(3, 50), "球员已达最大等级，无法继续升级"},
        {Level, player(4, 50), "球员已达当前最大等级，您可以提升球员品阶后再进行升级"},
        {Level, player(4, 49), ""},
        {Star, player(3, 50), "白/绿/蓝色球员无法升星"},
        {Star, player(4, 1, 0, 5), "球员已达最大星级，无法继续升星"},
        {Star, player(4, 1, 0, 4), ""},
        {Stage, player(3, 50), "白/绿/蓝色球员无法升阶"},
        {Stage, player(4, 49), "球员达到当前最大等级后才能升阶"},
        {Stage, player(4, 50), ""},
        {Stage, player(5, 120, 3), "球员已达最大品阶，无法继续升阶"},
        {Evolve, player(4, 110, 3, 5), "只有金色球员能进行进化！"},
        {Evolve, player(5, 100, 2, 5), "球员未达到101级，无法进化！"},
        {Evolve, player(5, 110, 3, 4), "球员未满5星，无法进化！"},
        {Evolve, player(5, 110, 3, 5), ""},
        {Surmount, player(5, 110, 3, 5, 5), ""},
        {Surmount, player(5, 110, 3, 5, 6), "球员达到最大突破，无法继续突破"},
    };
    for (const auto& [step, player, why] : cases)
        EXPECT_EQ(GrowthRules::obstacle(step, player).text, why)
            << int(step) << " at level " << player.lv() << " of quality " << player.config.quality;
}

TEST_F(GrowthRulesTest, RecyclingReturnsTheCostsOfAPlayer) {
    const PlayerConfigInfo& star = footballer(5, 1);
    const RecycleRules::Growth growth{.exp = 45000, .stage = 2, .star = 3};
    // The Euro amount equals the experience, 45000, and the footballer comes back as an item.
    // Whole maps are compared, so a surplus item fails too.
    const std::map<std::int32_t, std::uint32_t> expected{
        {6001, 1}, {8001, 2}, {goods::Euro, 45000}, {2000058, 150}, {9020, 1}, {2000057, 350}, {star.configId, 1}};
    EXPECT_EQ(counted(RecycleRules::retrained(star, growth)), expected);
    EXPECT_EQ(RecycleRules::retrainPrice(star, growth), 150);

    // Two separate entries of 125 would be counted as 125, so 250 also proves that they are
    // merged.
    RecycleRules::Yield two;
    for (int i = 0; i < 2; ++i) RecycleRules::addRecycledPlayer(two, footballer(4, 0));
    EXPECT_EQ(counted(two), (std::map<std::int32_t, std::uint32_t>{{goods::ContractGold, 250}}));
}

}  // namespace
}  // namespace korvale
