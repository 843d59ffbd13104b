/*
 * Checks the bags on small tables that SetUp loads, with no server involved. A bag set is either
 * built from an account snapshot or filled by hand, and then read back through counts, sorted
 * lists and affordability checks. Gains and costs also go out through the shared notifiers, so a
 * test connects its listeners before it changes a bag. The energy test works on the same bags
 * through a reservation that is opened, settled and possibly overtaken by a new snapshot.
 */
#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/bags/EnergyReserve.h"
#include "data/tables/Load.h"

#include "account.pb.h"

#include <gmock/gmock.h>

#include <limits>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct BagDataTest : testing::Test {
    GameTables tables;
    BagData bags;

    void SetUp() override {
        // The sort ids run against the item ids, so a list in table order differs from one in id
        // order.
        load(&ItemConfig::parseList, "items", "<i id='11' sortId='2'/><i id='12' sortId='1'/>");
        load(&PlayerConfig::parseList, "playerses", "<p id='1' quality='3'/><p id='2' quality='5'/>");
        load(&ChipConfig::parseList, "chips",
             "<c id='21' playerId='1' compoundCount='10'/><c id='22' playerId='2' compoundCount='20'/>");
        load(&EquipConfig::parseEquips, "playerEquips", "<e id='31' quality='2'/><e id='32' quality='4'/>");
        load(&AdCardConfig::parseAdCards, "adCards", "<c id='41' consume='[{\"id\":51},{\"id\":52,\"count\":9}]'/>");
        load(&AdCardConfig::parseAdChips, "adChips", "<c id='51'/><c id='52'/>");
    }
    // Keeps the bag's own order, so comparisons with it check the sorting as well as the counts.
    static std::vector<std::pair<int, unsigned>> listed(const GoodsBag& bag) {
        std::vector<std::pair<int, unsigned>> all;
        for (const GoodsInfo& goods : bag.items()) all.emplace_back(goods.srcID, goods.num);
        return all;
    }
};

// Entries with the same id are added up: 11 arrives as 2 and 3 and ends as 5. The negative count
// is dropped without harming the later 4 of item 12. An item without a table row stays, behind the
// known ones, while a piece of equipment without a row (77) is left out.
TEST_F(BagDataTest, SkipsInvalidEntriesOfTheSnapshot) {
    wire::EnterGameRspMsg state;
    const auto add = [](auto* item, int id, int num) { item->set_id(id), item->set_num(num); };
    add(state.add_item_bag(), 11, 2);
    add(state.add_item_bag(), 12, -1);
    add(state.add_item_bag(), 99, 1);  // not in any table
    add(state.add_item_bag(), 12, 4);
    add(state.add_item_bag(), 11, 3);
    for (const int srcID : {31, 77, 32}) {
        wire::AdditionInfo& piece = *state.add_equip_bag();
        piece.set_id("e" + std::to_string(srcID));
        piece.set_srcid(srcID);
        piece.set_level(2);
    }
    const BagData filled(state);
    EXPECT_THAT(listed(filled.itemBag), ElementsAre(std::pair(12, 4), std::pair(11, 5), std::pair(99, 1)));
    // Stops the test on a wrong size, because the next check indexes the list.
    ASSERT_EQ(filled.playerEquipBag.items().size(), 2u);
    EXPECT_EQ(filled.playerEquipBag.items()[0]->id, "e32");  // sorted by quality
    EXPECT_EQ(filled.playerEquipBag.getItem("e31")->level, 2);
}

TEST_F(BagDataTest, FindsCountsInAllBags) {
    bags.itemBag.addItem(11, 3);
    bags.propBag.addItem(11, 50);
    bags.propBag.addItem(goods::Euro, 100);
    bags.adCardBag.addItem(std::make_shared<AdCardItemInfo>("a", 41));
    bags.adCardBag.addItem(std::make_shared<AdCardItemInfo>("b", 41));
    // The 50 that the prop bag holds under the same id don't count here. Cards are counted by
    // pieces, so "a" and "b" make 2.
    EXPECT_EQ(bags.getItemNum(11), 3u);
    EXPECT_EQ(bags.getItemNum(41), 2u);
    EXPECT_EQ(bags.getItemNum(12), 0u);
    EXPECT_TRUE(bags.hasEnough(12, 0));

    // The first price asks for exactly the 3 items owned, which is enough. The second is one Euro
    // short, and a single short entry fails the whole check.
    const ConsumeVo price[] = {{11, 3}, {goods::Euro, 101}};
    EXPECT_TRUE(bags.checkConsumes(std::span(price).first(1)));
    EXPECT_FALSE(bags.checkConsumes(price, false));

    // Card 41 consumes 51 and 52, so one of them satisfies the first check and both are needed for
    // the second.
    EXPECT_FALSE(bags.hasAnyAdChip(41));
    bags.adChipBag.addItem(51);
    EXPECT_TRUE(bags.hasAnyAdChip(41));
    EXPECT_FALSE(bags.hasAllAdChips(41));
    bags.adChipBag.addItem(52);
    EXPECT_TRUE(bags.hasAllAdChips(41));
}

TEST_F(BagDataTest, NotifiesOfGainsAndCostsAfterApplyingThem) {
    rt::Scope scope;
    std::vector<std::pair<int, unsigned>> news;
    // Reads the bag inside the listener, so the recorded number proves that the change was applied
    // before the notification.
    const auto note = [&](std::int32_t id) { news.emplace_back(id, bags.getItemNum(id)); };
    BagNotifier::e().onUpdatePropBag.connect(scope, note);
    BagNotifier::e().onUpdateItemBg.connect(scope, note);
    BagNotifier::e().onUpdatePlayerChipBag.connect(scope, note);

    bags.gain(GoodsKind::Base, goods::Euro, 500);
    bags.gain(GoodsKind::Item, 11, 2);
    bags.gain(GoodsKind::PlayerChip, 21);
    bags.spend(goods::Euro, 200);
    bags.spend(11, 5);  // more than the bag has
    bags.spend(12);     // the bag has none
    // Six calls give five entries: spending 5 of 2 items stops at 0 and still notifies, while
    // spending an item that isn't there stays silent.
    EXPECT_THAT(news, ElementsAre(std::pair(goods::Euro, 500), std::pair(11, 2), std::pair(21, 1),
                                  std::pair(goods::Euro, 300), std::pair(11, 0)));
    EXPECT_THAT(listed(bags.itemBag), IsEmpty());
    // Counts are limited to the largest 32-bit integer.
    constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max();
    // The sum would be 2147483648, one more than the limit.
    for (const std::int32_t count : {1, most}) bags.gain(GoodsKind::Item, 11, count);
    EXPECT_EQ(bags.itemBag.getItemNum(11), std::uint32_t(most));
    EXPECT_THROW(bags.gain(GoodsKind::Item, 11, 0), BadEntry);
    EXPECT_THROW(bags.gain(GoodsKind::Player, 1, 1), BadEntry);
}

TEST_F(BagDataTest, LostMatchesRefundMostOfTheEnergy) {
    EnergyReserve reserve;
    // Without an open reservation there is nothing to settle.
    EXPECT_FALSE(reserve.settle(false));
    // A loss keeps a small part: 6 gives back 5, 10 gives back 8 and 3 gives back 2. A win gives
    // back nothing, so 100 - 6 leaves 94.
    for (const auto& [amount, won, left] : {std::tuple(6, false, 99), {10, false, 98}, {3, false, 99}, {6, true, 94}}) {
        bags.propBag.setItemNum(goods::Energy, 100);
        EXPECT_TRUE(reserve.reserve(amount));
        // At least 90 energy is left, so it is the open reservation that blocks a second one.
        EXPECT_FALSE(reserve.reserve(50));
        EXPECT_EQ(bags.propBag.energy(), 100 - amount);
        EXPECT_TRUE(reserve.settle(won));
        EXPECT_EQ(bags.propBag.energy(), left) << amount;
    }

    EXPECT_TRUE(reserve.reserve(6));
    ResyncNotifier::e().onStateReceived.emit(wire::EnterGameRspMsg());
    const std::int32_t refunded = bags.propBag.energy();
    // The reservation is still open after the snapshot, so settling succeeds, but it must not pay
    // the refund a second time.
    EXPECT_TRUE(reserve.settle(false));
    EXPECT_EQ(bags.propBag.energy(), refunded) << "account snapshots contain the refund";
}

TEST_F(BagDataTest, FindsThePieceClosestToCompletingACard) {
    EXPECT_EQ(bags.playerChipBag.getBestCompoundChip(), nullptr);
    bags.playerChipBag.addItem(21, 3);
    bags.playerChipBag.addItem(22, 8);
    // Piece 22 wins although it lacks 12 and piece 21 only 7: 8 of 20 is 40%, 3 of 10 is 30%.
    EXPECT_EQ(bags.playerChipBag.getBestCompoundChip()->srcID, 22);
    EXPECT_THAT(listed(bags.playerChipBag), ElementsAre(std::pair(22, 8), std::pair(21, 3)));
    bags.playerChipBag.addItem(21, 8);  // more than the card needs
    EXPECT_THAT(listed(bags.playerChipBag), ElementsAre(std::pair(21, 11), std::pair(22, 8)));
    EXPECT_EQ(bags.playerChipBag.getChipByPlayer(1)->num, 11u);
}

}  // namespace
}  // namespace korvale
