/*
 * Follows one purchase across two runs of the client. A successful payment is signalled while the
 * notify address of the current zone leads nowhere, so the report has to stay in the file cache.
 * After a restart and a new login the stored list must be empty again.
 */
#include "data/device/FileCacheUtils.h"
#include "data/tables/GameConfigManager.h"
#include "runtime/files/Package.h"
#include "sdk/SdkHelper.h"
#include "tools/pilot/Pilot.h"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>
#include <unistd.h>

namespace korvale::pilot {
namespace {

// The payment server can't be reached when the player pays. The server list of the next run contains another one.
TEST(Purchases, AreReportedAgainAtTheNextLogin) {
    // The process id keeps test processes that run at the same time out of each other's folders.
    const auto home = std::filesystem::path(testing::TempDir()) / ("purchases-" + std::to_string(getpid()));
    const auto stored = [] { return FileCacheUtils::instance().getValue("purchases", true).value_or(""); };
    {
        Pilot pilot({.storage = home, .shots = {}, .patience = rt::Millis(60'000), .package = rt::builtPackage()});
        pilot.run("login anna");
        const ServerZoneVo zone = GameConfigManager::instance().currentZone();
        GameConfigManager::instance().readServerList(
            fmt::format("<r><items><z zoneId='{}' resourceURL='{}' notifyURL='http://127.0.0.1:9/'/></items></r>",
                        zone.zoneId, zone.resourceURL));
        SdkHelper::insideNotify({{"succ", true}});
        pilot.run("seconds 1\nframes 2");
        // More than the two characters of an empty list "[]".
        EXPECT_GT(stored().size(), 10u);
        pilot.run("restart\nlogin anna\nframes 2");
        EXPECT_EQ(stored(), "[]") << "accepted";
    }
    // The inner block has ended the client by now, so nothing writes into the folder any more.
    std::filesystem::remove_all(home);
}

}  // namespace
}  // namespace korvale::pilot
