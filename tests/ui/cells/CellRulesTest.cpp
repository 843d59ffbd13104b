/*
 * Checks the small rules behind the texts and marks of cells: remaining purchases, the look of
 * player pieces and the power shown for recycling. The functions are called directly, without a
 * stage. All but the first test read tables that they load beforehand.
 */
#include "data/Markup.h"
#include "data/bags/ShopInfo.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/Load.h"
#include "ui/cells/GoodsPriceCell.h"
#include "ui/cells/RecoveryCheckCell.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(CellRules, OffersShowTheRemainingPurchases) {
    // A maximum of 0 means no limit and gives no text. Otherwise the rest is shown, 3 - 1 = 2, and
    // it stops at 0 when more was bought than allowed.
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

TEST(CellRules, PiecesShowThePositionOfTheirPlayer) {
    GameTables tables;
    load(&PlayerConfig::parseList, "playerses", "<p id='5' name='甲' quality='5' famous='2' place='3' isNew='true'/>");
    load(&ChipConfig::parseList, "chips", "<c id='6' playerId='5'/>");
    const CellLook piece = itemLook(GoodsInfo(6, 3));
    EXPECT_EQ(piece.pos, 3);
    EXPECT_EQ(piece.famous, 2);
    EXPECT_EQ(playerLook(*PlayerConfig::instance().getPlayerConfig(5)).mark, CellMark::None);
}

TEST(CellRules, RecyclingPowerIsComputedFromAttributes) {
    GameTables tables;
    // The plain item has 1010 + 505 = 1515 and shows 15, a hundredth without its fraction.
    load(&EquipConfig::parseEquips, "playerEquips", "<e id='31' pass='1010' speed='505'/>");
    load(&EquipStrengthenConfig::loadTable, "playerEquips", "<e id='31' att='0.1' attRefine='0.5'/>");
    load(&AdCardConfig::parseAdCards, "adCards", "<c id='41' consume='[]' speed='0.01' pass='0.01'/>");
    // The refined cards fit (100 + 25) * 0.02 = 2.5 and (100 + 50) * 0.02 = 3; an unrefined card
    // shows a dash.
    load(&EquipStrengthenConfig::loadAdCardTable, "adCards", "<c id='41' base='100' attRefine='25'/>");
    EXPECT_EQ(recoveryPower(PlayerEquipInfo("", 31)), "15");
    EXPECT_EQ(recoveryPower(PlayerEquipInfo("", 31, 3, 1)), "25");
    EXPECT_EQ(recoveryPower(AdCardItemInfo("", 41)), "-");
    EXPECT_EQ(recoveryPower(AdCardItemInfo("", 41, 1, 1)), "2.5");
    EXPECT_EQ(recoveryPower(AdCardItemInfo("", 41, 1, 2)), "3");
}
