#include "data/Markup.h"
#include "data/bags/ShopInfo.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/Load.h"
#include "ui/cells/FormationSlotCell.h"
#include "ui/cells/GoodsPriceCell.h"
#include "ui/cells/RecoveryCheckCell.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(CellRules, ATacticsRaisesThePlacesThatItFavours) {
    GameTables tables;
    load(&TacticsConfig::loadAdditionPlaces, "tacticsFormations", "<t id='1' formationId='442' additionPlace='5,6'/>");
    load(&TacticsConfig::loadUps, "tacticsUps",
         "<t id='1' level='1' consumes='[]' speed='1000' pass='800' additionS='0.3' additionF='0.15'/>");
    AttrSet<double> swift, slow;
    swift[Attr::Speed] = slow[Attr::Speed] = 1000;
    swift[Attr::Pass] = 800, slow[Attr::Pass] = 799;

    const auto bonus = [](std::int32_t level, std::int32_t place, const AttrSet<double>& player) {
        return tacticsBonus(1, level, 442, place, player);
    };
    ASSERT_TRUE(bonus(1, 5, swift) && bonus(1, 6, slow));
    EXPECT_TRUE(bonus(1, 5, swift)->fits);
    EXPECT_EQ(bonus(1, 5, swift)->share, 0.3);
    EXPECT_FALSE(bonus(1, 6, slow)->fits);
    EXPECT_EQ(bonus(1, 6, slow)->share, 0.15);
    EXPECT_FALSE(bonus(1, 7, swift)) << "a place that it doesn't favour";
    EXPECT_FALSE(bonus(9, 5, swift)) << "a level that there isn't";
}

TEST(CellRules, OffersSayHowManyAreLeft) {
    const struct {
        std::int32_t bought, most;
        bool limited;
        std::string text;
    } cases[] = {{4, 0, false, ""},
                 {1, 3, false, "今日可买" + highlight(2) + "件"},
                 {5, 3, false, "今日可买" + highlight(0) + "件"},
                 {0, 1, true, "限购" + highlight(1) + "次"}};
    for (const auto& c : cases) {
        ShopGoodsInfo goods;
        goods.buyTimes = c.bought, goods.buyMaxTimes = c.most, goods.isLimited = c.limited;
        EXPECT_EQ(purchaseLimit(goods), c.text);
    }
}

TEST(CellRules, RecyclingRatesPiecesByWhatTheyGive) {
    GameTables tables;
    load(&EquipConfig::parseEquips, "playerEquips", "<e id='31' pass='1010' speed='505'/>");
    load(&EquipStrengthenConfig::loadTable, "playerEquips", "<e id='31' att='0.1' attRefine='0.5'/>");
    load(&AdCardConfig::parseAdCards, "adCards", "<c id='41' consume='[]' speed='0.01' pass='0.01'/>");
    load(&EquipStrengthenConfig::loadAdCardTable, "adCards", "<c id='41' base='100' attRefine='25'/>");
    EXPECT_EQ(recoveryPower(PlayerEquipInfo("", 31)), "15");
    EXPECT_EQ(recoveryPower(PlayerEquipInfo("", 31, 3, 1)), "25");
    EXPECT_EQ(recoveryPower(AdCardItemInfo("", 41)), "-");
    EXPECT_EQ(recoveryPower(AdCardItemInfo("", 41, 1, 1)), "2.5");
    EXPECT_EQ(recoveryPower(AdCardItemInfo("", 41, 1, 2)), "3");
}
