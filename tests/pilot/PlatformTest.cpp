/*
 * Feeds events of the publisher's platform into a complete client that a pilot steers by script.
 * One test makes a payment report fail and checks that it is kept in the file cache until a later
 * login delivers it. The others share a script that stops while the game is still loading, then
 * emit a login or logout result at that moment. What counts is the screen the player ends up on.
 */
#include "data/device/FileCacheUtils.h"
#include "data/tables/GameConfigManager.h"
#include "pilot/TestHome.h"
#include "runtime/files/Package.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkHelper.h"
#include "sdk/SdkResultEvent.h"
#include "tools/pilot/Pilot.h"
#include "tools/pilot/Tree.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <string>

// The whole client with events of a publisher's platform.
namespace korvale::pilot {
namespace {

struct PlatformTest : testing::Test {
    TestHome home;
    Pilot pilot{{.storage = home.path, .shots = {}, .package = rt::builtPackage()}};
};

// The payment server can't be reached when the player pays. The server list of the next run contains another one.
TEST_F(PlatformTest, PurchasesAreReportedAgainAtTheNextLogin) {
    const auto stored = [] { return FileCacheUtils::instance().getValue("purchases", true).value_or(""); };
    pilot.run("login anna");
    const ServerZoneVo zone = GameConfigManager::instance().currentZone();
    // Keeps the zone's id and resource address and replaces only the address for payment reports.
    GameConfigManager::instance().readServerList(
        fmt::format("<r><items><z zoneId='{}' resourceURL='{}' notifyURL='http://127.0.0.1:9/'/></items></r>",
                    zone.zoneId, zone.resourceURL));
    SdkHelper::insideNotify({{"succ", true}});
    pilot.run("seconds 1\nframes 2");
    // An empty list is stored as "[]", so more than 10 characters mean that a purchase is waiting.
    EXPECT_GT(stored().size(), 10u);
    pilot.run("restart\nlogin anna\nframes 2");
    EXPECT_EQ(stored(), "[]") << "accepted";
}

// Returns as soon as the loading panel is up and the entry screen is gone, so that a test can step
// in before the main module appears.
constexpr const char* enterGame = R"(server newbie 120
click GameNoticePanel/closeBtn
type mcLogin/txtAccount anna
type mcLogin/txtPassWord secret
click mcLogin/btnLogin
gone loginReg
click btnLogin
wait LoadPanel
gone mcEnterGame)";

TEST_F(PlatformTest, ARepeatedLoginReportDoesntInterruptTheEntry) {
    pilot.run(enterGame);
    SdkResultEvent report{SdkResultEvent::LOGIN_RESULT, ""};
    report.login = GameSDK::instance().loginInfo;
    GameSDK::instance().on(SdkResultEvent::LOGIN_RESULT).emit(report);
    // Checked straight after the event, before another frame could hide the entry screen again.
    EXPECT_TRUE(std::ranges::none_of(findAll(rt::stage(), "mcEnterGame"), [](auto* part) { return isVisible(*part); }));
    pilot.run("wait MainModule");
}

// The player logs out on the platform while the game requests his account.
TEST_F(PlatformTest, ALogoutWhileTheGameLoadsLeadsBackToTheLogin) {
    pilot.run(std::string("server once delay 3 30000\n") + enterGame + "\ngone LoadPanel");
    GameSDK::instance().on(SdkResultEvent::LOGOUT_RESULT).emit({SdkResultEvent::LOGOUT_RESULT, ""});
    // The 40 seconds outlast the delay of 30000 ms, so the late answer arrives while the login is
    // shown and must not pull the player back into the game.
    pilot.run("wait mcLogin/selfLogin\ngone waiting\ngone mcEnterGame\nseconds 40\nwait mcLogin/selfLogin");
}

}  // namespace
}  // namespace korvale::pilot
