/*
 * Checks what the client tells the platform and the statistics service about the player. Role data
 * is submitted on demand and needs a player in the game, while usage reports follow from changes
 * of the bags and from notifiers. Both end as calls recorded by scripted extensions, which the
 * tests read with take() and compare as text.
 */
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/BagData.h"
#include "sdk/SdkHelper.h"
#include "sdk/TestSession.h"
#include "sdk/UsageReports.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::HasSubstr;

TEST(RoleData, IsSentToThePlatformAndTheStatistics) {
    TestSession player;
    player.config.readServerList("<l><items><z zoneId='3' zoneName='三区'/></items></l>");
    // Start-up has already made calls; they are discarded so that the next text begins with the
    // submission.
    player.publisher->take();
    player.analytics->take();
    SdkHelper::submitExtendData();
    const std::string call = player.publisher->take();
    ASSERT_TRUE(call.starts_with("submitExtendData("));
    // "submitExtendData(" has 17 characters and the call ends with a bracket and a space, so 19
    // characters aren't JSON.
    const auto data = nlohmann::json::parse(call.substr(17, call.size() - 19));
    EXPECT_EQ(data.size(), 12u);
    for (const auto& [name, value] : std::map<std::string, nlohmann::json>{{"id", "enterServer"},
                                                                           {"userId", "7"},
                                                                           {"nickname", "梅西"},
                                                                           {"serverId", "3"},
                                                                           {"partyId", "0"},
                                                                           {"fightNum", 0},
                                                                           {"partyName", "无帮会"}})
        EXPECT_EQ(data[name], value) << name;
    EXPECT_THAT(player.analytics->take(), testing::StartsWith("gameServer(三区) accountLevel("));
}

TEST(RoleData, IsNotSentBeforeEnteringTheGame) {
    // A phone without a session: there is no player whose data could be sent. The platform gets
    // nothing, and the helper is told which submission failed.
    TestPhone phone;
    SdkHelper::submitExtendData(SdkHelper::SUBMIT_EXTEND_EXIT);
    EXPECT_EQ(phone.publisher->take(), "");
    EXPECT_THAT(phone.helper->take(), HasSubstr("submitExtendData id=exitServer error!"));
}

TEST(UsageReports, ReportsGainsAndSpending) {
    TestSession player;
    // Has to exist while the bags change, although no line uses it: the object does the reporting.
    const UsageReports reports;
    BagData& bags = BagData::instance();
    player.analytics->take();
    bags.gain(GoodsKind::Base, goods::Diamonds, 20);
    // The session starts with 500 diamonds, so 20 more make 520, and spending 120 leaves 400. Each
    // change reports the new balance first.
    EXPECT_EQ(player.analytics->take(), "coinBalance(520,钻石) coinGain(获得,钻石,20,520) ");
    bags.spend(goods::Diamonds, 120);
    EXPECT_EQ(player.analytics->take(), "coinBalance(400,钻石) coinLost(消耗,钻石,120,400) ");
    bags.gain(GoodsKind::Item, 11, 3);
    bags.spend(11, 3);
    EXPECT_EQ(player.analytics->take(), "itemGet(11,11,3,获得) itemConsume(11,11,3,消耗) ");
    // A mere refresh of the bag isn't a gain and must not be counted as one.
    BagNotifier::e().onUpdateItemBg.emit(11);
    EXPECT_EQ(player.analytics->take(), "");
    UserNotifier::e().onUserLvUpgrade.emit(5);
    EXPECT_EQ(player.analytics->take(), "accountLevel(5) ");
    UsageNotifier::e().onTaskComplete.emit("射手");
    EXPECT_EQ(player.analytics->take(), "taskComplete(射手) ");
}
