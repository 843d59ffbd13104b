/*
 * Covers what the client keeps on disk: stored values, cached resources, and the settings and log
 * of each player. Most checks write through one object and read the file or a second object, to
 * prove that the data really got there. Settings and log belong to a player id, so
 * AppDataManager::init comes before their use.
 */
#include "data/device/GameLog.h"
#include "data/device/TestDevice.h"
#include "data/tables/GameConfigManager.h"
#include "runtime/base/Log.h"

#include <gmock/gmock.h>

#include <thread>

using namespace korvale;
using testing::ContainsRegex;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

TEST(LocalFiles, StoreValuesByKey) {
    TestDevice device;
    // The flag selects the lasting store, and the default is written there as well as returned.
    // The dot of the key becomes an underscore in the file name.
    EXPECT_EQ(device.files.getValue("a.b", "-1", true), "-1");
    EXPECT_EQ(device.text("files/lasting/a_b.cache"), "-1");
    // Without the flag the other store is asked. The two keep separate values under the same key,
    // as the next lines show.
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
    // A path that leads out of the cache folder is refused.
    EXPECT_FALSE(device.paths.writeCache(rt::dataOf("picture"), "../../../a.png"));
    EXPECT_TRUE(device.paths.writeCache(rt::dataOf("picture"), "img/a.png"));
    // Once a copy is in the cache, it wins over both the package and the remote address.
    EXPECT_EQ(device.paths.resolve("img/a.png"), cached);
    EXPECT_EQ(device.paths.resolveRemote("img/a.png"), cached);

    TestDevice desktop("windows");
    EXPECT_FALSE(desktop.paths.writeCache(rt::dataOf("picture"), "img/a.png"));
}

TEST(LocalFiles, EachPlayerHasOwnSettingsAndLog) {
    TestDevice device;
    device.appData.appendLog("dropped");
    // Settings that can't be read must give way to the defaults, which have six entries.
    device.storage.write("8_appData.prop", "damaged");
    // One byte above the limit is enough for init() to start a new log, so the file begins with
    // the header and not with an x.
    device.storage.write("8_debug.log", std::string(AppDataManager::maxLogSize + 1, 'x'));
    device.appData.init(8);
    EXPECT_EQ(device.appData.settings["set"].size(), 6u);
    EXPECT_THAT(device.text("8_debug.log"), StartsWith("\n\n\n////"));

    device.appData.settings["set"][1] = 0;
    device.appData.save();
    // The switch to player 9 must bring his own default of 1. The 0 of player 8 has to come back
    // from the disk.
    device.appData.init(9);
    EXPECT_EQ(device.appData.settings["set"][1], 1);
    device.appData.init(8);
    EXPECT_EQ(device.appData.settings["set"][1], 0);

    GameLog::Data("updateStore: ", 3, 12);
    GameLog::Assets("off");
    // The Data line is still the last one, so the Assets call wrote nothing after it. The parts of
    // a line are joined with commas.
    EXPECT_THAT(device.text("8_debug.log"), EndsWith("]|Data|updateStore: ,3,12\n"));
}

TEST(LocalFiles, ThePlayersLogContainsWarningsOfAllThreadsAndStaysSmall) {
    TestDevice device;
    device.appData.init(8, "version 1.0.0");
    // The join makes sure that the error is in the log before the warning follows.
    std::thread([] { rt::logError("no decoder"); }).join();
    rt::logInfo("account check: 0");
    rt::logWarning("no picture");
    const std::string log = device.text("8_debug.log");
    // The warning comes directly after the error, which shows that the info line between them is
    // left out.
    EXPECT_THAT(log, ContainsRegex(" version 1.0.0\n-[^|]*[|]Error[|]no decoder\n-[^|]*[|]Warning[|]no picture\n$"));

    // 2,500,000 characters push the log over its limit. The full log moves to the .last file, and
    // the new one starts with the version again.
    for (int i = 0; i < 25; ++i) rt::logWarning("{}", std::string(100'000, 'x'));
    EXPECT_LT(device.text("8_debug.log").size(), AppDataManager::maxLogSize);
    EXPECT_THAT(device.text("8_debug.log"), HasSubstr("version 1.0.0"));
    EXPECT_GT(device.text("8_debug.log.last").size(), AppDataManager::maxLogSize);
}

// A log that reports its own failure would wait for itself.
TEST(LocalFiles, AFullDiskDoesNotBlockTheLog) {
    TestDevice device;
    // Writing this file first makes sure that the folder exists, as creating a symlink does not
    // create its parent.
    device.storage.write("9_appData.prop", "");
    // On Linux /dev/full can be opened, but writes to it fail as on a full disk.
    std::filesystem::create_symlink("/dev/full", device.storage.root() / "9_debug.log");
    device.appData.init(9);
    for (int i = 0; i < 3; ++i) rt::logWarning("no picture");
    GameLog::Data("still running");
}

TEST(LocalFiles, ANewVersionDropsTheCopiesOfPackageFiles) {
    // Versions have to be compared number by number: as text 1.9.0 would be greater than 1.10.0,
    // and its old copies would stay. Copies stored by an equal or newer version are kept.
    for (const char* stored : {"1.9.0", "1.10.0", "1.11.0"}) {
        TestDevice device;
        device.files.setValue("version", stored);
        for (const char* file : {"FontAssets.swf", "swfAssets/HUD.swf", "configs/vip.xml", "imgAssets/a.png"})
            EXPECT_TRUE(device.paths.writeCache(rt::dataOf("old"), file));
        // The constructor does the clearing, so the object itself isn't used.
        const GameConfigManager config("1.10.0");
        const bool stay = std::string_view(stored) != "1.9.0";
        for (const char* file : {"FontAssets.swf", "swfAssets/HUD.swf", "configs/vip.xml"}) {
            EXPECT_EQ(device.paths.isCached(file), stay) << stored << " " << file;
            EXPECT_EQ(device.files.cache().has(file), stay) << stored << " " << file;
        }
        // Images are not among the dropped files, whatever version was stored.
        EXPECT_TRUE(device.paths.isCached("imgAssets/a.png"));
    }
}

TEST(LocalFiles, TwoClientsKeepEachOthersSettings) {
    TestDevice device;
    device.appData.init(8);
    {
        // The second client saves after the first has read its settings. The first doesn't know
        // the new key, so its own save must merge with the file instead of replacing it.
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
    // A plain file now takes the place of the folder for lasting values, which makes the next
    // write fail.
    device.storage.write("files/lasting", "no folder");
    device.files.setValue("a", "x", true);
    EXPECT_EQ(unsaved, 1);
}
