/*
 * Loads a few rows into each progress table and checks the lookups built on them: purchases, VIP
 * levels, gifts, bag sizes, tips, sources, leagues and opponents. The loading helper is given a
 * reading function but no object, so the table or the whole set of tables has to exist before the
 * rows are loaded. Many rows are out of order or lack attributes on purpose, so that a lookup
 * relying on file order gives a wrong answer.
 */
#include "data/tables/Load.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

namespace korvale {
namespace {

using testing::ElementsAre;

TEST(UserExpConfig, PricesThePurchasesOfADay) {
    UserExpConfig config;
    load(&UserExpConfig::loadQuickBuys, "buys",
         "<b id='21' buyType='2' buyCount='1' obtain='[{\"id\":9000002,\"count\":8000}]'/>"
         "<b id='31' buyType='3' buyCount='1'/><b id='23' buyType='2' buyCount='3'/><b id='22' buyType='2' "
         "buyCount='2'/>");
    // The number already bought selects the next purchase: 2 bought leads to buyCount 3, which is
    // id 23. Past the last row the last one stays in force, so 20 bought still gives 23.
    const struct {
        std::int32_t type, bought, id;
    } cases[] = {{2, 0, 21}, {2, 1, 22}, {2, 2, 23}, {2, 20, 23}, {3, 5, 31}};
    for (const auto& c : cases) EXPECT_EQ(config.getQuickBuy(c.type, c.bought)->id, c.id);
    EXPECT_EQ(config.getQuickBuy(5), nullptr);
    EXPECT_EQ(config.getQuickBuy(2)->itemCount(), 8000);
    // Row 31 has no obtain list, which counts as zero items and not as an error.
    EXPECT_EQ(config.getQuickBuy(3)->itemCount(), 0);
}

TEST(VipConfig, FindsTheNextLevelWithAHigherLimit) {
    VipConfig config;
    load(&VipConfig::init, "vips",
         "<v vipLevel='0' resetKingClubCount='1'/><v vipLevel='2' vipExp='360' resetKingClubCount='2'/>"
         "<v vipLevel='1' vipExp='60' resetKingClubCount='1'/><v vipLevel='3' vipExp='1000' resetKingClubCount='2'/>");
    // Level 1 has the same limit as level 0 and is skipped, so the next raise is at level 2. Level
    // 3 repeats the limit of level 2, which leaves nothing to find from there.
    EXPECT_EQ(config.findNextRaise(0, &VipVo::resetKingClubCount)->vipLevel, 2);
    EXPECT_EQ(config.findNextRaise(2, &VipVo::resetKingClubCount), nullptr);
    EXPECT_EQ(config.findNextRaise(3, &VipVo::resetKingClubCount), nullptr);
    // Reaching a threshold exactly is enough for its level.
    EXPECT_EQ(config.getVipLevelByExp(360), 2);
    EXPECT_EQ(config.maxVipLevel(), 3);
    EXPECT_EQ(config.getVip(4), nullptr);
}

TEST(VipConfig, JoinsRepeatedLineBreaksAndReadsPacks) {
    VipConfig config;
    load(&VipConfig::loadPrivilegeTexts, "vipTexts", "<v vipLv='1' privilege='a&#10;&#10;&#10;b&#10;c'/>");
    load(&VipConfig::loadVipGifts, "gifts", "<g vipLv='1' price='100' discountPrice='60' obtain='[{\"id\":5}]'/>");
    load(&VipConfig::loadTimeBuys, "buys", "<b id='200030' price='40'/>");
    // A run of three line breaks becomes one, while the single break before c stays.
    EXPECT_EQ(*config.getPrivilegeText(1), "a\nb\nc");
    // The price is the discounted 60, not the 100 of the price attribute.
    EXPECT_EQ(config.getGiftPrice(1), 60);
    EXPECT_EQ(config.getGiftGoods(1).size(), 1u);
    EXPECT_TRUE(config.getGiftGoods(7).empty());
    EXPECT_EQ(config.getTimeBuy(TimeBuyVo::VIP_TIME_BUY_KING, 3)->price, 40);
}

// The XML parser turns the doubled escape into a single one, so the text still holds quot
// entities. They have to be decoded once more before the list can be parsed as JSON.
TEST(GiftConfig, ReadsAwardsThatAreEscapedTwice) {
    GiftConfig config;
    load(&GiftConfig::init, "newSGifts",
         "<g signDay='2' award='[{&amp;quot;id&amp;quot;:4001,&amp;quot;itemType&amp;quot;:4}]'/>");
    EXPECT_EQ(config.getNewcomerGift(2)->awards.at(0).id, 4001);
    load(&GiftConfig::loadLevelGifts, "g", "<g level='10'/><g level='5'/>");
    // Level 5 stands second in the rows but comes first in the list, which is ordered by level.
    EXPECT_EQ(config.levelGifts().at(0).lv, 5);
}

TEST(BagCapacityConfig, OffersTheNextStep) {
    BagCapacityConfig config;
    load(&BagCapacityConfig::loadTable, "bags",
         "<b time='0' player='100'/><b time='1' player='105'/><b time='2' player='110'/>");
    // The argument is the present capacity, not the step: 100 leads to 105, and 110 is the last
    // size and has no successor.
    EXPECT_EQ(config.getNextCapacity(100, BagKind::Player)->player, 105);
    EXPECT_EQ(config.getNextCapacity(110, BagKind::Player), nullptr);
    EXPECT_FALSE(config.isAtMaxCapacity(105, BagKind::Player));
    EXPECT_TRUE(config.isAtMaxCapacity(110, BagKind::Player));
}

TEST(AwardTipsConfig, PicksTipsUpToTheLevel) {
    AwardTipsConfig config;
    load(&AwardTipsConfig::init, "awardTips",
         "<t describe='a' level='1'/><t describe='b' level='1'/><t describe='c' level='5'/>");
    std::set<std::string> seen;
    // Draws are random, so many are collected: both tips of level 1 must turn up, and the tip of
    // level 5 must not.
    for (int i = 0; i < 200; ++i) seen.insert(config.getRandomTip(3));
    EXPECT_THAT(seen, ElementsAre("a", "b"));
    EXPECT_EQ(config.getRandomTip(0), "");
    const std::vector<std::string> told{"a", "b"};
    // Tips already told are left out, so after a only b remains. Once all have been told, the
    // choice starts over instead of returning an empty text. Repeating the draw keeps a lucky pick
    // from passing.
    for (int i = 0; i < 20; ++i) {
        EXPECT_EQ(config.getRandomTip(3, std::span(told).first(1)), "b");
        EXPECT_NE(config.getRandomTip(3, told), "");
    }
}

TEST(PlayerWayConfig, ReadsAllFormatsOfASource) {
    PlayerWayConfig config;
    load(&PlayerWayConfig::init, "playerWays",
         "<w id='1' module0='生涯' moduleId0='XT00401-20817' module1='' moduleId1='null' module2='球探' "
         "moduleId2='XT00600'/>");
    // The first source splits at the hyphen into a function and a club. The second has an empty
    // name and the text null as its id, and is dropped, so two of three remain.
    const auto places = config.map().find(1)->places();
    ASSERT_EQ(places.size(), 2u);
    EXPECT_EQ(places[0].functionId, "XT00401");
    EXPECT_EQ(places[0].clubId, 20817);
    EXPECT_EQ(places[1].functionId, "XT00600");
}

TEST(LeagueConfig, FindsChaptersAndClubs) {
    LeagueConfig config;
    load(&LeagueConfig::init, "leagues",
         "<l leagueId='102'><clubs><c clubId='301' type='1'/></clubs></l>"
         "<l leagueId='100'><clubs><c clubId='101' type='1' players='7,8'><award "
         "invariableAward='[{\"id\":5,\"count\":2}]' "
         "randomAward=''/></c><c clubId='102' type='1'/><c clubId='103' type='2'/></clubs></l>"
         "<l leagueId='101'><clubs><c clubId='201'/></clubs></l>");
    // The index follows the league ids and not the rows: 100, 101, 102 puts 101 at 1, although its
    // row is last. An unknown league gives 0, the same as the first one.
    EXPECT_EQ(config.getLeagueIndex(101), 1);
    EXPECT_EQ(config.getLeagueIndex(999), 0);
    EXPECT_EQ(config.getLeagueOfClub(201)->leagueId, 101);
    // Two clubs of type 1 and one of type 2 make 7, so the type of a club affects how many stars
    // it adds.
    EXPECT_EQ(config.getLeague(100)->starTotal(), 7);
    EXPECT_THAT(config.getClub(101)->playerList, ElementsAre(7, 8));
    EXPECT_EQ(config.getClub(101)->awards.at(0).num, 2u);
}

TEST(OpponentConfig, ListsTheAwardsOfEachMode) {
    GameTables tables;
    load(&ExcellentConfig::init, "excellents",
         "<e id='12000'><succeedObtain randomAward='[{\"id\":0},{\"id\":6,\"count\":2}]' "
         "invariableAward='[{\"id\":7}]'/></e>"
         "<e id='12001'><succeedObtain randomAward='[]' invariableAward='[]'/></e>");
    load(&KingConfig::init, "otherClubs",
         "<k id='1'><succeedAward invariableAward='[{\"id\":9000002,\"minCount\":220000,\"maxCount\":320000}]'/></k>");
    load(&TopBattleConfig::init, "otherClubs",
         "<k id='1'><succeedAward invariableAward='[{\"id\":5,\"count\":9}]' "
         "randomAward='[{\"id\":5},{\"id\":6}]'/></k>");
    const auto awards = [](const auto& club) {
        std::vector<std::pair<std::int32_t, std::uint32_t>> list;
        for (const GoodsInfo& each : club->awards) list.emplace_back(each.srcID, each.num);
        return list;
    };
    // Random awards come before the fixed ones, the entry with id 0 is dropped, and a missing
    // count means 1.
    EXPECT_THAT(awards(tables.excellents.getExcellent(12000)), ElementsAre(std::pair(6, 2), std::pair(7, 1)));
    // Where an award gives a range, the lower bound is the number shown.
    EXPECT_THAT(awards(tables.kings.getKingClub(1)), ElementsAre(std::pair(9000002, 220000)));
    // The result matches the random list alone; the fixed award with its count of 9 does not show.
    EXPECT_THAT(awards(tables.topBattles.getTopClub(1)), ElementsAre(std::pair(5, 1), std::pair(6, 1)));
    EXPECT_THROW(load(&AdCardMatchConfig::loadAdCardMatches, "adCardMatches", "<a firstTimeConsume='[{\"id\":1}]'/>"),
                 TableError);
}

}  // namespace
}  // namespace korvale
