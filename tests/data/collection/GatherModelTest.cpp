/*
 * Checks when the collection shows tips for awards and for players that can be activated, and on
 * which side of the current index they lie. The fixture loads seven small groups; the tests then
 * push the server's collection state or start with an owned player, and move the index to see the
 * tips change sides.
 */
#include "data/ModelTest.h"
#include "data/bags/BagData.h"
#include "data/collection/GatherModel.h"
#include "data/squad/FormationData.h"

#include "account.pb.h"

namespace korvale {
namespace {

struct GatherModelTest : ModelTest {
    BagData bags;

    void SetUp() override {
        ModelTest::SetUp();
        std::string groups;
        // Group 6, for example, gets id 106 and the players 61 and 62. Its awards need one and two
        // active players.
        for (int group = 0; group < 7; ++group)
            groups += fmt::format("<m id='{}' players='{},{}' finish0='1' finish1='2'/>", 100 + group, 10 * group + 1,
                                  10 * group + 2);
        load(&ManualConfig::init, "manuals", groups);
        load(&PlayerConfig::parseList, "playerses",
             "<p id='1' quality='3' place='1'/><p id='61' quality='3' place='1'/>");
    }
};

TEST_F(GatherModelTest, TipsShowAwardsOnOtherPages) {
    FormationData squad{wire::EnterGameRspMsg()};
    GatherModel gather;
    const auto tips = [&] { return std::tuple(gather.hasTipBefore(), gather.hasTip(), gather.hasTipBehind()); };
    EXPECT_EQ(tips(), std::tuple(false, false, false));

    // Group 777 is not in the table and must be skipped. Its player 5 belongs to no group, which
    // is why isActivated(5) has no value instead of false.
    serverSends<wire::ManualInfoPushRspMsg>("manual { id: 106 player_id: 61 } manual { id: 777 player_id: 5 }");
    EXPECT_EQ(tips(), std::tuple(false, true, true));
    EXPECT_EQ(gather.isActivated(61), true);
    EXPECT_EQ(gather.isActivated(62), false);
    EXPECT_EQ(gather.isActivated(5), std::nullopt);
    // Group 106 is the last one, so at index 6 its tip lies neither before nor behind.
    gather.index = 6;
    EXPECT_EQ(tips(), std::tuple(false, true, false));

    const ManualVo& group = tables.manuals.manuals().back();
    // Index 0 marks the first award as taken. The next one needs two active players, and 61 is the
    // only one so far.
    serverSends<wire::ManualInfoPushRspMsg>("manual { id: 106 player_id: 61 index: 0 }");
    EXPECT_EQ(gather.nextAward(group), 1);
    EXPECT_FALSE(gather.canTakeAward(group));
    serverSends<wire::ManualInfoPushRspMsg>("manual { id: 106 player_id: 61 player_id: 62 index: 0 index: 1 }");
    EXPECT_EQ(gather.nextAward(group), std::nullopt);
}

TEST_F(GatherModelTest, OwnPlayersCanBeActivated) {
    // The owned player has srcid 1 and so belongs to group 100. He isn't active yet, which is
    // reason enough for a tip.
    const FormationData squad(parseMessage<wire::EnterGameRspMsg>("players { id: 'a' srcid: 1 }"));
    GatherModel gather;
    EXPECT_TRUE(gather.hasTip());
    gather.index = 3;
    EXPECT_TRUE(gather.hasTipBefore());
    // Player 1 is now active and the first award taken; the second needs player 2 as well, so no
    // tip is left.
    serverSends<wire::ManualInfoPushRspMsg>("manual { id: 100 player_id: 1 index: 0 }");
    EXPECT_FALSE(gather.hasTip());
}

}  // namespace
}  // namespace korvale
