/*
 * Checks how ChannelConfig reads JSON settings, with flags and numbers given as text, and what it
 * writes back.
 */
#include "data/tables/ChannelConfig.h"

#include <gtest/gtest.h>

namespace korvale {
namespace {

TEST(ChannelConfig, DividesAmountsInDebugModeOnly) {
    // A moneyRadio of 10 counts only with debugMode "1"; "0" and "true" leave it at 1. Zero also
    // becomes 1, so it can serve as a divisor.
    const struct {
        const char* settings;
        std::int32_t moneyRadio;
    } cases[] = {{R"({"debugMode":"1","moneyRadio":"10"})", 10},
                 {R"({"debugMode":"0","moneyRadio":"10"})", 1},
                 {R"({"debugMode":1,"moneyRadio":"0"})", 1},
                 {R"({"debugMode":"true","moneyRadio":"10"})", 1},
                 {"{}", 1}};
    for (const auto& c : cases)
        EXPECT_EQ(ChannelConfig(nlohmann::json::parse(c.settings)).moneyRadio, c.moneyRadio) << c.settings;
}

TEST(ChannelConfig, KeepsUnknownFields) {
    const ChannelConfig config({{"sdkChannel", "x7"}, {"channelId", "12"}, {"isQQLogin", "1"}});
    // Only sdkChannel is unknown here, yet toJson() returns known and unknown fields alike.
    EXPECT_EQ(config.extra.size(), 1u);
    EXPECT_EQ(config.toJson()["sdkChannel"], "x7");
    EXPECT_EQ(config.toJson()["channelId"], "12");
    EXPECT_TRUE(config.isQQLogin);
    // A missing switch is off if there are other settings, but on if the settings are null.
    EXPECT_FALSE(config.enableSwitchAccount);
    EXPECT_TRUE(ChannelConfig(nlohmann::json()).enableSwitchAccount);  // no settings at all
}

}  // namespace
}  // namespace korvale
