/*
 * Checks how cells shorten names and counts, and which values a look takes from the game tables.
 * Each test fills a GameTables through load() and then asks for looks by item id, so the tables
 * must be loaded first. The two cell tests also create a TestHud for its bundle, and show one cell
 * repeatedly with different data.
 */
#include "data/device/TestDevice.h"
#include "data/squad/LineupInfo.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/Load.h"
#include "runtime/net/UrlLoader.h"
#include "ui/TestHud.h"
#include "ui/cells/CellLook.h"
#include "ui/cells/ItemCell.h"
#include "ui/cells/PlayerAvatarCard.h"

#include <gtest/gtest.h>

#include <set>

using namespace korvale;

// Six characters with a limit of 5 become four and two dots, while four characters with a limit of
// 3 stay whole. Counts of 0 and 1 show nothing. From 100000 on they are given in units of 10000
// with one decimal, which is cut and not rounded: 129999 is 12.9999 units and shows 12.9. A
// decimal of zero is dropped, so 100999 shows 10.
TEST(CellLook, LongNamesAndCountsAreShortened) {
    EXPECT_EQ(cutName("一二三四五", 5), "一二三四五");
    EXPECT_EQ(cutName("一二三四五六", 5), "一二三四..");
    EXPECT_EQ(cutName("一二三四", 3), "一二三四");
    const std::pair<std::uint32_t, const char*> counts[] = {
        {0, ""},           {1, ""},           {2, "x2"},           {99999, "x99999"},
        {100000, "x10万"}, {100999, "x10万"}, {101000, "x10.1万"}, {129999, "x12.9万"}};
    for (const auto& [count, text] : counts) EXPECT_EQ(countText(count), text);
}

TEST(CellLook, AwardsShowTheValuesOfTheirTables) {
    GameTables tables;
    load(&PlayerConfig::parseList, "p",
         "<p id='5001' name='林峰' quality='5' place='2' famous='3'/>"
         "<p id='5002' name='弗拉基米尔' quality='5' place='2'/>"
         "<p id='5003' name='弗拉基米罗夫' quality='5' place='2'/>");
    load(&ChipConfig::parseList, "c",
         "<c id='7001' playerId='5001' compoundCount='30'/><c id='7002' playerId='5002' compoundCount='30'/>"
         "<c id='7003' playerId='5003' compoundCount='30'/>");
    load(
        &EquipConfig::parseEquips, "e",
        "<e id='3001' name='手套' level='12'/><e id='3002' name='球衣' exclusivePlayer='1' exclusiveClub='2'/>"
        "<e id='3003' name='护膝' exclusivePlace='1' exclusiveClub='2'/><e id='3004' name='球鞋' exclusivePlace='4'/>");

    // A piece has no level of its own, but takes its name, position and fame from the player that
    // its playerId names.
    const CellLook chip = levelledAwardLook(GoodsInfo(7001, 5));
    EXPECT_EQ(chip.name, "林峰碎片");
    EXPECT_EQ(awardLook(GoodsInfo(7002)).name, "弗拉基米尔碎片");
    // The name is shortened before the suffix is added: six characters become four and two dots,
    // and five still fit.
    EXPECT_EQ(awardLook(GoodsInfo(7003)).name, "弗拉基米..碎片") << "the suffix is kept";
    EXPECT_EQ(chip.pos, 2);
    EXPECT_EQ(chip.famous, 3);
    EXPECT_FALSE(chip.level);
    // Equipment takes its level from its table, a player from the third argument of GoodsInfo.
    EXPECT_EQ(levelledAwardLook(GoodsInfo(3001)).level, 12);
    EXPECT_EQ(levelledAwardLook(GoodsInfo(5001, 1, 40)).level, 40);

    // Items 3002 and 3003 have two restrictions each, which fixes the precedence: player before
    // club, club before place.
    const std::pair<std::int32_t, ExclusiveKind> made[] = {{3001, ExclusiveKind::None},
                                                           {3002, ExclusiveKind::Player},
                                                           {3003, ExclusiveKind::Club},
                                                           {3004, ExclusiveKind::Place},
                                                           {5001, ExclusiveKind::None}};
    for (const auto& [id, kind] : made) EXPECT_EQ(exclusiveKind(id), kind) << id;
}

TEST(ItemCell, EachNumberOfStarsLooksDifferent) {
    GameTables tables;
    TestHud game;
    ItemCell cell;
    const rt::Clip& row = cell.clip("mcStars");
    std::set<int> seen;
    // Below five stars the evolution is 0 or 3 here; at five stars each step from 0 to 6 needs a
    // frame of its own. The insertion fails as soon as a frame repeats.
    for (const auto& [stars, evolve] :
         {std::pair{0, 0}, {1, 0}, {4, 3}, {5, 1}, {5, 2}, {5, 3}, {5, 4}, {5, 5}, {5, 6}}) {
        cell.show({.icon = 5001, .name = "林峰", .stars = stars, .evolve = evolve});
        EXPECT_TRUE(seen.insert(row.currentFrame()).second) << stars << " stars, evolved " << evolve;
        EXPECT_EQ(cell.part("mcBg002").visible(), stars > 0);
        EXPECT_EQ(cell.part("mcBg001").visible(), stars == 0);
    }
}

// Lists use this width to arrange the cards.
TEST(PlayerAvatarCard, WidthIsIndependentOfTheStars) {
    TestHud game;
    GameTables tables;
    TestDevice device;
    rt::UrlLoader loader{game.frames};
    ImageCache images;
    load(&PlayerConfig::parseList, "p", "<p id='5001' name='林峰' quality='4' place='2'/>");
    PlayerInfo player(5001);
    PlayerAvatarCard card;
    for (player.star = 0; player.star <= 5; ++player.star) {
        card.show(player, LineupInfo(LineupInfo::Kind::Main));
        EXPECT_EQ(card.width(), 264) << player.star;
    }
}
