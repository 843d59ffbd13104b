/*
 * Checks that initSDK() combines the zone from the server list, the channel's settings and the
 * client version into one JSON argument.
 */
#include "sdk/SdkHelper.h"
#include "sdk/TestPhone.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(SdkHelper, InitialisesThePlatformWithTheZone) {
    TestPhone phone;
    phone.config.readServerList("<l><items><z zoneId='3' zoneName='三区'/></items></l>");
    phone.config.channelConfig.appKey = "key";
    phone.config.channelConfig.enableLogout = true;
    SdkHelper::initSDK();
    const std::string call = phone.publisher->take();
    ASSERT_TRUE(call.starts_with("initSDK("));
    // Cuts off "initSDK(" with 8 characters and the closing bracket and space.
    const auto info = nlohmann::json::parse(call.substr(8, call.size() - 10));
    EXPECT_EQ(info["serverId"], "3");
    EXPECT_EQ(info["serverName"], "三区");
    EXPECT_EQ(info["appKey"], "key");
    EXPECT_EQ(info["version"], "1.0.0");
    EXPECT_EQ(info["enableLogout"], true);
    // The key is sent twice, at the top and among the variable parameters.
    EXPECT_EQ(info["variableParam"]["appKey"], "key");
    EXPECT_EQ(info.size(), 14u);
}
