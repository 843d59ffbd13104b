#include "data/device/GameLog.h"
#include "data/device/TestDevice.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::EndsWith;
using testing::StartsWith;

TEST(LocalFiles, StoreValuesByKey) {
    TestDevice device;
    EXPECT_EQ(device.files.getValue("a.b", "-1", true), "-1");
    EXPECT_EQ(device.text("files/lasting/a_b.cache"), "-1");
    EXPECT_FALSE(device.files.hasValue("a.b"));
    device.files.setValue("a.b", "二");
    EXPECT_EQ(device.files.getValue("a.b"), "二");
    EXPECT_EQ(device.files.getValue("a.b", true), "-1");
    device.files.setValue("../outside/a", "x");
    EXPECT_EQ(device.files.getValue("none"), std::nullopt);
}

TEST(LocalFiles, CachedResourcesArePreferred) {
    TestDevice device;
    device.paths.resourceBase = "http://127.0.0.1/res/";
    const std::string cached = device.files.cache().root() / "img/a.png";
    EXPECT_EQ(device.paths.resolve("img/a.png"), device.place / "package/img/a.png");
    EXPECT_EQ(device.paths.resolveRemote("img/a.png"), "http://127.0.0.1/res/img/a.png");
    EXPECT_FALSE(device.paths.writeCache(rt::dataOf("picture"), "../../../a.png"));
    EXPECT_TRUE(device.paths.writeCache(rt::dataOf("picture"), "img/a.png"));
    EXPECT_EQ(device.paths.resolve("img/a.png"), cached);
    EXPECT_EQ(device.paths.resolveRemote("img/a.png"), cached);

    TestDevice desktop("windows");
    EXPECT_FALSE(desktop.paths.writeCache(rt::dataOf("picture"), "img/a.png"));
}

TEST(LocalFiles, EachPlayerHasOwnSettingsAndLog) {
    TestDevice device;
    device.appData.appendLog("dropped");
    device.storage.write("8_appData.prop", "damaged");
    device.storage.write("8_debug.log", std::string(AppDataManager::maxLogSize + 1, 'x'));
    device.appData.init(8);
    EXPECT_EQ(device.appData.settings["set"].size(), 6u);
    EXPECT_THAT(device.text("8_debug.log"), StartsWith("\n\n\n////"));

    device.appData.settings["set"][1] = 0;
    device.appData.save();
    device.appData.init(9);
    EXPECT_EQ(device.appData.settings["set"][1], 1);
    device.appData.init(8);
    EXPECT_EQ(device.appData.settings["set"][1], 0);

    GameLog::Data("updateStore: ", 3, 12);
    GameLog::Assets("off");
    EXPECT_THAT(device.text("8_debug.log"), EndsWith("]|Data|updateStore: ,3,12\n"));
}

TEST(LocalFiles, TwoClientsKeepEachOthersSettings) {
    TestDevice device;
    device.appData.init(8);
    {
        AppDataManager other(device.storage);
        other.init(8);
        other.settings["theirs"] = 1;
        other.save();
    }
    device.appData.settings["ours"] = 2;
    device.appData.save();
    device.appData.init(8);
    EXPECT_EQ(device.appData.settings["theirs"], 1);
    EXPECT_EQ(device.appData.settings["ours"], 2);
}

TEST(LocalFiles, FailedWritesEmitASignal) {
    TestDevice device;
    int unsaved = 0;
    device.files.unsaved.connect([&] { ++unsaved; });
    device.files.setValue("a", "x");
    EXPECT_EQ(unsaved, 0);
    device.storage.write("files/lasting", "no folder");
    device.files.setValue("a", "x", true);
    EXPECT_EQ(unsaved, 1);
}
