/*
 * Checks the choice of kits at three levels: the rule that changes the away team's kit, the
 * colours in the tables, and the kit that reaches the client in a match record. The first two work
 * on the tables while a server exists. The last one dresses an account, plays a battle inside the
 * server and reads the record back over the protocol.
 */
#include "data/tables/squad/ManualConfig.h"
#include "server/rivals/Opponents.h"
#include "server/world/Game.h"
#include "server/world/Kits.h"
#include "tests/server/TestClient.h"

#include "account.pb.h"
#include "match.pb.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <set>

namespace korvale::server {
namespace {

// Kits are named by item id or by club id; both kinds go through the same parameters of guestsKit.
constexpr std::int32_t navy = 2010001, flames = 2010002, white = 1;
constexpr std::int32_t blueClub = 9901, redClub = 9908, blackClub = 9909, otherRedClub = 9915, whiteClub = 9914;
constexpr std::int32_t greenClub = 9920, whiteBlueClub = 9906, yellowClub = 9913, tealClub = 9902, violetClub = 9904;

TEST(Kits, AwayTeamChangesSimilarKits) {
    Server server;
    struct {
        std::int32_t home, guests;
        bool own;  // the away team keeps its own kit
    } const cases[]{{blueClub, redClub, true},
                    {navy, redClub, true},
                    {white, blackClub, true},
                    {blackClub, navy, false},
                    {navy, blackClub, false},
                    {redClub, otherRedClub, false},
                    {flames, redClub, false},
                    {white, whiteClub, false},
                    {0, 0, false},
                    {blueClub, blueClub, false},
                    {whiteClub, whiteClub, false},
                    {redClub, greenClub, false},       // with red-green blindness
                    {navy, violetClub, false},         // the same
                    {flames, tealClub, false},         // the same, with the home team's grey goalkeeper
                    {blueClub, whiteBlueClub, false},  // both striped in blue and white
                    {0, yellowClub, false},            // the home team's goalkeeper wears yellow
                    {yellowClub, blackClub, true},
                    {yellowClub, greenClub, false}};  // the away team's goalkeeper wears yellow
    server.visit([&](Game&) {
        for (const auto& [home, guests, own] : cases) {
            SCOPED_TRACE(testing::Message() << home << " against " << guests);
            const std::int32_t worn = guestsKit(home, guests);
            EXPECT_EQ(worn == guests, own);
            // The choice must be stable: a kit that was picked as the replacement may not itself
            // be replaced when asked again. For blackClub against navy, worn differs from 2010001,
            // and a second call with worn returns worn.
            EXPECT_EQ(guestsKit(home, worn), worn);
        }
    });
}

// At least one colour of each kit, and the goalkeeper's shirt, must differ from the pitch.
TEST(Kits, EachKitStandsOutFromThePitch) {
    constexpr int red = 44, green = 112, blue = 52, seen = 150;
    const auto difference = [=](std::uint32_t colour) {
        // Adds up the differences of the three channels of a colour packed as 0xRRGGBB. White
        // gives 211 + 143 + 203 = 557 and passes; a dark green 0x006400 gives 44 + 12 + 52 = 108
        // and fails.
        return std::abs(int(colour >> 16 & 255) - red) + std::abs(int(colour >> 8 & 255) - green) +
               std::abs(int(colour & 255) - blue);
    };
    Server server;
    server.visit([&](Game&) {
        for (const ManualVo& club : ManualConfig::instance().manuals()) {
            const PlayerClothVo& kit = PlayerClothConfig::instance().getCloth(club.id);
            // The maximum means that one contrasting part of shirt, stripes or pants is enough,
            // while the goalkeeper's shirt has to pass alone.
            const int distance =
                std::max({difference(kit.clothColor), difference(kit.stripeColor), difference(kit.pantsColor)});
            EXPECT_GT(distance, seen) << club.name;
            EXPECT_GT(difference(kit.gkClothColor), seen) << club.name;
        }
    });
}

TEST(Kits, MatchRecordsContainTheChosenKit) {
    Server server;
    server.order("for anna rich");
    server.order("for anna give 2010002 1");
    TestClient anna(server);
    anna.logIn("anna");
    wire::UserUseItemReqMsg dress;
    dress.set_item_id(flames);
    dress.set_item_num(1);
    // Dressing comes before the battle, because the side is built from the account when the battle
    // is played.
    EXPECT_EQ(anna.ask<wire::UserUseItemRspMsg>(dress).err_code(), 0);

    wire::BattleProcessReqMsg watch;
    std::set<std::int32_t> worn;
    server.visit([&](Game& game) {
        const Side club = clubSide("北岸联", "1", "442", 5000, {});
        watch.set_battle_id(game.battles.play(sideOf(game, *game.accounts.byName("anna")), club).battleId);
        for (const char* name : {"北岸联", "曙光竞技", "海港城", "山城联队", "星火", "塞勒蓝鹰"})
            worn.insert(kitOfClub(name));
    });
    EXPECT_EQ(anna.ask<wire::BattleProcessRspMsg>(watch).left_user().skin_id(), flames);
    // Six names are asked, and some may share a kit, so only more than three different ones are
    // required.
    EXPECT_GT(worn.size(), 3u);
    EXPECT_TRUE(worn.contains(blueClub));  // the kit of the club with that name
}

}  // namespace
}  // namespace korvale::server
