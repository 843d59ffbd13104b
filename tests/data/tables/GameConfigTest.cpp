/*
 * Builds a test device first and then a configuration on top of it, and checks module lookup, the
 * choice of a login zone and the version kept between starts. Results are read both from the
 * configuration and from the device's stored values. The zone cases share one device and one
 * configuration, so each case starts from what the one before it saved.
 */
#include "data/device/TestDevice.h"
#include "data/tables/GameConfigManager.h"

using namespace korvale;

TEST(GameConfig, ReadsTheModules) {
    const TestDevice device;
    const GameConfigManager config("1.0.0");
    ASSERT_TRUE(config.module("BagModule"));
    EXPECT_EQ(config.module("BagModule")->enterClass, "BagControl");
    EXPECT_EQ(config.module("BagModule")->sourceSwf, "swfAssets/BagAssets.swf");
    EXPECT_EQ(config.module("MainModule")->sourceSwf, "");
    EXPECT_FALSE(config.module("MoreModule"));
}

TEST(GameConfig, SelectsTheZoneOfTheLastLogin) {
    TestDevice device;
    GameConfigManager config("1.0.0");
    const auto zones = [](std::string rows) { return "<list><items>" + rows + "</items></list>"; };
    const std::string three = zones(R"(<z zoneId="3"/><z zoneId="7" port="9001" resourceURL="http://r/" configURL="c"/>
                                       <z zoneId="9"/>)");
    // With nothing stored, or with an id that is missing or no number, the last zone in the list
    // wins: 8 and x both give 9.
    const struct {
        std::string stored;
        int chosen;
    } cases[] = {{"", 9}, {"7", 7}, {"8", 9}, {"x", 9}, {"3", 3}};
    for (const auto& c : cases) {
        if (!c.stored.empty()) device.files.setValue("lastZoneId", c.stored, true);
        config.readServerList(three);
        EXPECT_EQ(config.currentZone().zoneId, c.chosen) << c.stored;
        EXPECT_EQ(device.files.getValue("lastZoneId", true), std::to_string(c.chosen));
    }
    EXPECT_EQ(config.currentZone().configURL, "configs");
    config.selectZone(config.zoneList()[1]);
    EXPECT_EQ(config.currentZone().configURL, "c");
    EXPECT_EQ(device.paths.resourceBase, "http://r/");

    // A list that can't be used throws and leaves the former three zones in place.
    for (const std::string& broken : {zones(""), std::string("<list/>"), std::string("<html>no"), std::string()})
        EXPECT_THROW(config.readServerList(broken), std::runtime_error) << broken;
    EXPECT_EQ(config.zoneList().size(), 3u);
}

TEST(GameConfig, ComparesVersions) {
    const TestDevice device;
    EXPECT_EQ(GameConfigManager("1.9.2").version(), "1.9.2");
    EXPECT_EQ(GameConfigManager("1.10.0").version(), "1.10.0");
    EXPECT_EQ(device.files.getValue("version"), "1.10.0");
    // The stored 1.10.0 outranks 1.9.3 because the parts compare as numbers; compared as text,
    // 1.9.3 would win.
    EXPECT_EQ(GameConfigManager("1.9.3").version(), "1.10.0");
}
