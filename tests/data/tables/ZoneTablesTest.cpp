/*
 * Switches one ZoneTables between several config folders and checks after each step which tables
 * are in use. The packaged tables are loaded first and serve as the starting point. Each step
 * starts a load, advances the frames until the callback reports, and compares the outcome with the
 * expected gifts. The steps share their state, so their order matters: a failed step must keep
 * what the step before it left.
 */
#include "data/device/TestDevice.h"
#include "data/tables/ZoneTables.h"
#include "runtime/base/SourceFolder.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"

#include <fstream>
#include <optional>

namespace korvale {
namespace {
namespace fs = std::filesystem;

// The zone's own tables differ from the package's by an empty list of gifts.
TEST(ZoneTables, ReplaceThePackagesTablesCompletelyOrNotAtAll) {
    TestDevice device;
    const fs::path configs = rt::sourceFolder() + "/configs";
    // The page folder offers a well-formed document that is no table, and partial lacks the file
    // altogether.
    const struct {
        const char *folder, *levelGifts;
    } zones[] = {{"own", "<root><items/></root>"}, {"page", "<html><body/></html>"}, {"partial", nullptr}};
    for (const auto& zone : zones) {
        const fs::path folder = device.place / "package" / zone.folder;
        fs::create_directories(folder);
        // The rank awards are left out of every folder, so finding them later proves that they
        // came from the package.
        for (const auto& file : fs::directory_iterator(configs))
            if (file.path().filename() != "levelgift.xml" && file.path().filename() != "rankdayaward.xml")
                fs::create_symlink(file.path(), folder / file.path().filename());
        if (zone.levelGifts) std::ofstream(folder / "levelgift.xml") << zone.levelGifts;
    }

    rt::ManualClock clock;
    rt::Frames frames(clock);
    rt::UrlLoader loader(frames);
    GameTables package;
    const TableSource packaged = tablesInFolder(configs);
    ConfigLoader().loadAll(packaged, [](const std::string& error) { ASSERT_EQ(error, ""); });
    ZoneTables tables("configs", packaged);
    const auto hasGifts = [] { return !GiftConfig::instance().levelGifts().empty(); };

    // Gifts tell the tables apart: true means the package's, false the zone's own. After own, the
    // failing partial keeps false, so a failure does not fall back to the package. The last two
    // steps load the same zone twice.
    const struct {
        const char* url;
        bool succeeds, gifts;
    } steps[] = {{"configs", true, true}, {"page", false, true}, {"own", true, false}, {"partial", false, false},
                 {"configs", true, true}, {"own", true, false},  {"own", true, false}};
    for (const auto& step : steps) {
        SCOPED_TRACE(step.url);
        const bool before = hasGifts();
        // The scope has to live until the frames have delivered the result, so it belongs to the
        // whole step.
        rt::Scope scope;
        std::optional<bool> succeeded;
        tables.load(scope, step.url, [&](bool result) { succeeded = result; });
        EXPECT_TRUE(succeeded || hasGifts() == before) << "the former tables are used during the download";
        EXPECT_TRUE(rt::stepUntil(frames, [&] { return succeeded.has_value(); }));
        EXPECT_EQ(succeeded, step.succeeds);
        EXPECT_EQ(hasGifts(), step.gifts);
        EXPECT_TRUE(RankAwardConfig::instance().bandOf(1)) << "always from the package";
    }
}

}  // namespace
}  // namespace korvale
