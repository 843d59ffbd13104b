/*
 * Checks which bonuses enter the attributes that the player tip shows.
 */
#include "data/bags/BagData.h"
#include "data/squad/LineupInfo.h"
#include "data/tables/Load.h"
#include "ui/cells/PlayerInfoButtonTip.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

// Medals and the formation only affect players in the line-up.
TEST(PlayerInfoButtonTip, BonusesOnlyApplyToPlayersInTheLineup) {
    GameTables tables;
    BagData bags;
    // Both players have the same speed, so that a difference in the results can only come from the
    // bonuses.
    load(&PlayerConfig::parseList, "playerses",
         "<p id='1' quality='5' place='1' speed='1000'/><p id='2' quality='5' place='1' speed='1000'/>");
    load(&PlayerConfig::loadExpTable, "e", "<e playerLevel='1' qualityS='0' qualityA='0'/>");
    load(&MedalConfig::loadMedals, "medals", "<m id='2009006' speed='100'/>");
    load(&FormationConfig::loadAdditions, "f", "<f id='442' level='1' speed='0.1'/>");
    // The medal counts because it is in the bag; its table entry alone describes only what it
    // adds.
    bags.medalBag.addItem(2009006);

    LineupInfo lineup(LineupInfo::Kind::Main);
    lineup.formID = 442;
    lineup.players[0] = std::make_shared<PlayerInfo>(1, "#1");
    const auto speed = [&](const LineupInfo& in, const PlayerInfo& player) {
        return PlayerInfoButtonTip::attributesIn(in, player)[Attr::Speed];
    };
    // The medal is added before the formation multiplies: (1000 + 100) * 1.1 = 1210. Multiplying
    // first would give 1200.
    EXPECT_EQ(speed(lineup, *lineup.players[0]), 1210);
    EXPECT_EQ(speed(lineup, PlayerInfo(2)), 1000);
    EXPECT_EQ(speed(LineupInfo(LineupInfo::Kind::OtherClub), PlayerInfo(1)), 1000);
}

}  // namespace
}  // namespace korvale
