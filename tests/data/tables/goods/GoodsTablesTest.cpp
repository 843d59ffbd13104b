/*
 * Builds one small set of goods tables before each test and checks names, icons, prices, power and
 * display texts computed from it. The rows refer to each other by id: a piece names its player,
 * and exclusive equipment points to bonus rows that name a player or a place. Several lookups
 * therefore need more than one table to be loaded. Equipment is read twice, once for its
 * attributes and once for its growth values.
 */
#include "data/tables/Load.h"
#include "data/tables/goods/PropConfigUtil.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace korvale {
namespace {

using testing::ElementsAre;

struct GoodsTablesTest : testing::Test {
    GameTables tables;

    void SetUp() override {
        load(&PlayerConfig::parseList, "p",
             "<p id='5001' name='林峰' quality='5' place='1' clubId='12' resourceId='p1'/>");
        // Id 3001 is also used by the equipment below, which lets a test see which table is asked
        // first.
        load(&ItemConfig::parseList, "i",
             "<i id='1' name='卡包' iconId='a'/><i id='2' name='金币' itemSonType='0'/>"
             "<i id='3001' name='手套券' iconId='b'/>");
        load(&ChipConfig::parseList, "c", "<c id='7001' playerId='5001' compoundCount='30'/>");
        load(&NpcPlayerConfig::init, "npcPlayers", "<n srcId='90' name='陪练' icon='n1'/>");
        load(&EquipConfig::parseEquips, "playerEquips",
             "<e id='3001' name='手套' level='12' icon='e1'/>"
             "<e id='3002' name='球衣' quality='4' pass='100' speed='50'/>"
             "<e id='3003' name='护膝' pass='100' help='40' exclusivePlayer='1' exclusivePlace='1'/>"
             "<e id='3004' name='球鞋' pass='140'/>");
        // Growth values are kept apart from the attributes, under the same ids. Row 3002 has every
        // price and limit, while the other two carry just what the power tests need.
        load(&EquipStrengthenConfig::loadTable, "playerEquips",
             "<e id='3002' att='0.1' levelMax='3' strengthenBasePrice='100' strengthenIncrPrice='10' attRefine='0.5' "
             "refineMaxLevel='2' refineBasePrice='1000' refineIncrPrice='200' refineDebrisType='2000073' "
             "refineBaseDebris='5' refineIncrDebris='2.5'/><e id='3003' exclusivePlayer='1' exclusivePlace='1'/>"
             "<e id='3004' att='0.1' attRefine='0.1'/>");
        load(&EquipExclusiveConfig::loadExclusivePlayers, "equipPlayers", "<x id='1' player='5001' pass='0.5'/>");
        load(&EquipExclusiveConfig::loadExclusivePlaces, "equipPlaces", "<x id='1' place='1' pass='0.2'/>");
    }
    const PlayerConfigInfo& lin() { return *tables.players.getPlayerConfig(5001); }
};

TEST_F(GoodsTablesTest, FirstTableWithAnIdIsUsed) {
    // A piece takes icon and quality from its player and adds a suffix to the name. Id 90 has a
    // row with a name, yet the id itself is shown as the name and only the icon is found. An id
    // without any row also yields itself as the name, but asking for its icon throws.
    const struct {
        std::int32_t id;
        const char* name;
        const char* icon;  // null: no icon
        const char* quality;
    } cases[] = {{1, "卡包", "imgAssets/items/a.png", "-"},
                 {3001, "手套券", "imgAssets/items/b.png", "-"},  // the equipment with the same id is ignored
                 {5001, "林峰", "imgAssets/player/p1.png", "S"},
                 {7001, "林峰碎片", "imgAssets/player/p1.png", "S"},
                 {90, "90", "imgAssets/player/n1.png", "-"},
                 {4444, "4444", nullptr, "-"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.id);
        EXPECT_EQ(PropConfigUtil::getName(c.id), c.name);
        EXPECT_EQ(PropConfigUtil::getQualityName(c.id), c.quality);
        if (c.icon)
            EXPECT_EQ(PropConfigUtil::getIconUrl(c.id), c.icon);
        else
            EXPECT_THROW(PropConfigUtil::getIconUrl(c.id), std::runtime_error);
    }
    // Asking for an equipment level goes to the equipment table, even though the item with this id
    // wins for names.
    EXPECT_EQ(PropConfigUtil::getEquipLevel(3001), 12);
}

TEST_F(GoodsTablesTest, ItemsHaveSkinTypesAndCosts) {
    // A missing itemSonType tests as true; an explicit 0 tests as false.
    EXPECT_TRUE(tables.items.getItemConfig(1)->itemSonType());
    EXPECT_FALSE(tables.items.getItemConfig(2)->itemSonType());
    const ConsumeVo euro{2, 5, 0, 2}, item{1, 1, 0, 0};
    // Costs are joined without a separator.
    EXPECT_EQ(tables.items.getConsumeText(std::array{euro, euro}), "金币x5金币x5");
    EXPECT_THROW(tables.items.getConsumeText(std::array{item}), std::runtime_error);
}

TEST_F(GoodsTablesTest, PiecesThatSufficeForACardComeFirst) {
    const ChipConfigInfo& chip = *tables.chips.getChipByPlayer(5001);
    // A smaller key comes first. The card needs 30 pieces, and the key keeps falling as the number
    // held grows.
    EXPECT_LT(ChipConfig::sortKey(chip, 31), ChipConfig::sortKey(chip, 30));
    EXPECT_LT(ChipConfig::sortKey(chip, 30), ChipConfig::sortKey(chip, 2));
}

TEST_F(GoodsTablesTest, StrengtheningCostsGrowByStep) {
    const EquipStrengthenConfig& config = tables.equipStrengthen;
    // Prices are asked for by the level to be reached: level 2 costs the base of 100, level 3
    // costs 100 + 10. Level 4 is above levelMax and costs 0, so 0 means that no such step exists.
    EXPECT_EQ(config.getStrengthenPrice(3002, 2), 100);
    EXPECT_EQ(config.getStrengthenPrice(3002, 3), 110);
    EXPECT_EQ(config.getStrengthenPrice(3002, 4), 0);
    EXPECT_EQ(config.getRefinePrice(3002, 2), 1200);
    EXPECT_EQ(config.getRefinePrice(3002, 3), 0);
    // The last step needs 5 + 2.5 = 7.5 pieces, cut to 7.
    EXPECT_EQ(config.getConfig(3002)->getRefineDebris(9), 7);  // same as for the last step

    const auto spent = [&](std::int32_t level, std::int32_t refineLevel) {
        std::map<std::int32_t, std::uint32_t> goods;
        for (const GoodsInfo& each : config.getSpentGoods(3002, level, refineLevel)) goods[each.srcID] = each.num;
        return goods;
    };
    // Equipment starts at level 1 without refinement, so nothing has been spent yet.
    EXPECT_THAT(spent(1, 0), ElementsAre());
    // Steps to levels 2 and 3: 100 + 110.
    EXPECT_THAT(spent(3, 0), ElementsAre(std::pair(goods::Euro, 210)));
    // Two refinements take 5 + 7 pieces, each step cut to a whole number before adding, and 1000 +
    // 1200 in money.
    EXPECT_THAT(spent(1, 2), ElementsAre(std::pair(2000073, 12), std::pair(goods::Euro, 2200)));
}

TEST_F(GoodsTablesTest, ExclusiveEquipmentFavoursItsPlayer) {
    const EquipConfigInfo& plain = *tables.equips.getConfig(3002);
    const EquipConfigInfo& exclusive = *tables.equips.getConfig(3003);
    const PlayerConfigInfo stranger;
    EXPECT_EQ(plain.getPower(lin(), 1, 0), plain.cost());
    EXPECT_EQ(plain.getPower(lin(), 2, 1), 240);                           // 150 × (1.1 + 0.5)
    // By hand this is 140 × 1.4 = 196 for the level and 140 × 0.2 = 28 for the refinement.
    EXPECT_EQ(tables.equips.getConfig(3004)->getPower(lin(), 5, 2), 224);  // a single product gives 223
    EXPECT_EQ(exclusive.getPower(lin(), 1, 0), 150 + 40);                  // only the player's bonus
    EXPECT_EQ(exclusive.getPower(stranger, 1, 0), 140);
    EXPECT_DOUBLE_EQ(tables.equipStrengthen.getExclusiveBonus(&lin(), 3003)[Attr::Pass], 0.7);  // sum of bonuses
    // Both parts lose their fractions: 101 × 1.1 = 111.1 gives 111, and 101 × 0.5 = 50.5 gives 50.
    EXPECT_EQ(tables.equipStrengthen.getAttributeValue(3002, 101, 2, 1, nullptr, Attr::Pass), 111 + 50);
}

std::string listed(const std::vector<AttributeGrowth>& values) {
    std::string text;
    for (const auto& [attribute, value, refined] : values)
        text += fmt::format("{} {}+{} ", attributeName(attribute), value, refined);
    return text;
}

TEST_F(GoodsTablesTest, EquipmentTextsListAttributesInTheirFixedOrder) {
    EXPECT_EQ(tables.equips.getConfig(3003)->getAttributeText("|"), "传球+100|扑救+40");
    EXPECT_EQ(tables.equips.getConfig(3003)->getExclusiveText(ExclusiveKind::Player), "传球+0.5");
    // Pass grows from 100 to 110 and speed from 50 to 55 at level 2, and one refinement adds half
    // of the base value to each.
    EXPECT_EQ(listed(tables.equips.getConfig(3002)->getGrowth(2, 1)), "传球 110+50 速度 55+25 ");
}

TEST_F(GoodsTablesTest, EndorsementCardsKeepTheOrderOfTheirRow) {
    // Steal stands before pass, the reverse of the fixed order used for equipment, and the zero
    // for help must not appear in any text.
    const char* rows =
        "<c id='8' steal='1.5' pass='0.015' help='0' consume='[{\"id\":81,\"count\":1,\"itemType\":5}]' "
        "att='0.01' base='100' attRefine='20.5'/>";
    // The same row feeds two tables: one keeps the attributes and the cost, the other the growth
    // values.
    load(&AdCardConfig::parseAdCards, "adCards", rows);
    load(&EquipStrengthenConfig::loadAdCardTable, "adCards", rows);
    const AdCardVo& card = *tables.adCards.getAdCardByConsume(81);
    EXPECT_EQ(card.joinAttrs("|"), "断球+150%|传球+1.5%");
    EXPECT_EQ(card.cost, 1);
    // The list cuts 1.5% to 1%, unlike the joined text above. The 120 is 100 + 20.5 without its
    // fraction.
    EXPECT_EQ(listed(card.getGrowth(1, 1)), "断球 +150%+120 传球 +1%+120 ");
    // Ten levels above the first add 10%: 120.5 × 1.1 = 132.55, cut to 132.
    EXPECT_EQ(tables.equipStrengthen.getAdCardPower(8, 11, 1), 132);
    EXPECT_EQ(tables.adCards.getAdCardByConsume(82), nullptr);
}

}  // namespace
}  // namespace korvale
