/*
 * Sends the requests of the bags to a test server and checks what the answers change on the
 * client. SetUp loads the tables, opens a session from a snapshot and then fills the bags of that
 * session through gains. Each test passes a request to outcomeOf, which returns how it ended, and
 * compares the counts afterwards. A nonzero refusal code makes the server decline, and the last
 * request stays readable in asked.
 */
#include "data/Account.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/user/UserData.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using goods::UniversalChip;
using testing::ElementsAre;

struct BagRequestsTest : AccountTest {
    void SetUp() override {
        AccountTest::SetUp();
        // Player 1 ends up among the squad's players and player 2 among its experience cards,
        // which gives the sale one of each.
        load(&PlayerConfig::parseList, "playerses", "<p id='1' quality='3' place='1'/><p id='2' quality='6'/>");
        load(&EquipConfig::parseEquips, "playerEquips", "<e id='31'/>");
        load(&ChipConfig::parseList, "chips", "<c id='21' playerId='1' compoundCount='40' consumeEuro='300'/>");
        load(&ItemConfig::parseList, "items",
             "<i id='11' itemSonType='0' consume='[{\"id\":12,\"count\":2}]'/><i id='12' itemSonType='0'/>"
             "<i id='13' itemSonType='1'/>");
        load(&BagCapacityConfig::loadTable, "bags",
             "<b time='0' consume='0' item='100'/><b time='1' consume='5' item='105'/>");

        wire::EnterGameRspMsg state;
        for (const int srcID : {1, 2}) {
            wire::Player& player = *state.add_players();
            player.set_id("p" + std::to_string(srcID));
            player.set_srcid(srcID);
        }
        // Equals the item size in the first capacity row, so the next purchase is the second row:
        // 5 diamonds for a size of 105.
        state.mutable_bag_limits()->set_item(100);
        // The session has to exist before the gains below, which go to the bags of the current
        // account.
        session.emplace(state);
        bags().gain(std::make_shared<PlayerEquipInfo>("e1", 31));
        for (const auto& [id, count] : {std::pair{11, 3}, {12, 7}, {13, 1}, {int(UniversalChip), 30}})
            bags().gain(GoodsKind::Item, id, count);
        bags().gain(GoodsKind::PlayerChip, 21, 35);
        bags().gain(GoodsKind::Base, goods::Euro, 1000);
        bags().gain(GoodsKind::Base, goods::Diamonds, 50);
    }
    static BagData& bags() { return BagData::instance(); }
    std::vector<std::uint32_t> counts(std::initializer_list<int> ids) const {
        std::vector<std::uint32_t> all;
        for (const int id : ids) all.push_back(bags().getItemNum(id));
        return all;
    }
};

TEST_F(BagRequestsTest, SoldGoodsAreRemovedUnlessTheServerRefuses) {
    const FormationData& squad = FormationData::instance();
    // Holds copies of the goods, so the list stays valid for the second sale and after the
    // originals have left the squad and the bag.
    const std::vector<GoodsInfo> sold{*squad.findPlayer("p1"), *squad.expCards().front(),
                                      *bags().playerEquipBag.getItem("e1"), GoodsInfo(12, 5), GoodsInfo(21, 35)};
    const auto sell = [&](Done done) { bags().sell(sold, done); };
    refusal = 102;
    EXPECT_EQ(outcomeOf(sell), Outcome::refusal(102));
    EXPECT_EQ(squad.players().size(), 1u);
    // A refused sale leaves the counts as they were.
    EXPECT_THAT(counts({12, 21}), ElementsAre(7, 35));

    refusal = 0;
    EXPECT_EQ(outcomeOf(sell), Outcome::success());
    EXPECT_TRUE(squad.players().empty());
    EXPECT_TRUE(squad.expCards().empty());
    EXPECT_TRUE(bags().playerEquipBag.items().empty());
    EXPECT_THAT(counts({12, 21}), ElementsAre(2, 0));
    std::vector<std::int32_t> types;
    // The cast relies on the sale being the last request sent. Only goods with their own id are in
    // this list: the player and the experience card have type 4, the equipment has type 1. Items
    // and pieces, which are sold by count, don't appear in it.
    for (const auto& piece : static_cast<const wire::SellReqMsg&>(*asked).player_and_equips())
        types.push_back(piece.type());
    EXPECT_THAT(types, ElementsAre(4, 4, 1));
}

TEST_F(BagRequestsTest, UsingAnItemSpendsItAndItsCosts) {
    EXPECT_EQ(outcomeOf([&](Done done) { bags().useItem(11, 2, done); }), Outcome::success());
    // Using two takes 3 - 2 = 1 of item 11, and its cost of 2 per use takes 7 - 4 = 3 of item 12.
    EXPECT_THAT(counts({11, 12}), ElementsAre(1, 3));
    EXPECT_EQ(outcomeOf([&](Done done) { bags().useItem(13, 1, done); }), Outcome::success());
    EXPECT_THAT(counts({13}), ElementsAre(1));  // a skin is worn, not used up
    EXPECT_EQ(UserData::instance().userInfo.currentSkinId, 13);
}

TEST_F(BagRequestsTest, UniversalPiecesReplaceMissingOnes) {
    // The card needs 40 pieces: 35 are there, and 5 of the 30 universal ones fill the gap. After 6
    // are spent, 11 are missing.
    EXPECT_TRUE(bags().canCompound(21));
    bags().spend(21, 6);
    EXPECT_FALSE(bags().canCompound(21));  // it replaces at most ten pieces
    bags().gain(GoodsKind::PlayerChip, 21, 6);
    EXPECT_EQ(outcomeOf([&](Done done) { bags().compoundPlayer(21, done); }), Outcome::success());
    // Own pieces go first, then 5 universal ones (30 - 5 = 25), and 300 Euro (1000 - 300 = 700).
    EXPECT_THAT(counts({21, UniversalChip, goods::Euro}), ElementsAre(0, 25, 700));
    bags().gain(GoodsKind::PlayerChip, 21, 41);
    EXPECT_EQ(outcomeOf([&](Done done) { bags().compoundPlayer(21, done); }), Outcome::success());
    // With 41 own pieces, 40 are used and 1 remains, so the universal ones stay at 25. The Euro
    // price is due again.
    EXPECT_THAT(counts({21, UniversalChip, goods::Euro}), ElementsAre(1, 25, 400));
}

TEST_F(BagRequestsTest, BuyingCapacityEnlargesTheRequestedBag) {
    EXPECT_EQ(outcomeOf([&](Done done) { bags().buyCapacity(BagKind::Item, done); }), Outcome::success());
    EXPECT_EQ(UserData::instance().userInfo.bagCount(BagKind::Item), 105);
    EXPECT_THAT(counts({goods::Diamonds}), ElementsAre(45));
}

}  // namespace
}  // namespace korvale
