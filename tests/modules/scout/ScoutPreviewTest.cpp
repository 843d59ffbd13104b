/*
 * Fills the player table with a few rows and checks which of them the scouting preview lists,
 * under which tab and in what order.
 */
#include "data/bags/BagData.h"
#include "data/squad/LineupInfo.h"
#include "data/tables/Load.h"
#include "modules/scout/ScoutLookPlayersPanel.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(ScoutPreview, ListsFamousPlayersFirstThenByPower) {
    GameTables tables;
    const BagData bags;
    load(&PlayerConfig::parseList, "players",
         "<p id='1' place='1' quality='5' open='1' shooting='100'/>"
         "<p id='2' place='1' quality='5' open='1' shooting='300'/>"
         "<p id='3' place='1' quality='4' open='1' famous='1' shooting='50'/>"
         "<p id='4' place='4' quality='4' open='1'/>"
         "<p id='5' place='1' quality='3' open='1'/>"
         "<p id='6' place='1' quality='5' open='0'/>"
         "<p id='7' place='0' quality='5' open='1'/>");
    const ScoutPreview preview = scoutPreview(LineupInfo(LineupInfo::Kind::Main));
    const auto ids = [&](std::size_t tab) {
        std::vector<std::int32_t> found;
        for (const PlayerConfigInfo* player : preview[tab]) found.push_back(player->configId);
        return found;
    };
    // Player 3 leads by fame despite the lowest shooting value, then 300 comes before 100. Players
    // 5, 6 and 7 are left out for quality 3, for not being open and for place 0.
    EXPECT_EQ(ids(0), (std::vector<std::int32_t>{3, 2, 1}));
    // Place 4 belongs to tab 3, as tabs count from zero.
    EXPECT_EQ(ids(3), std::vector<std::int32_t>{4});
}
