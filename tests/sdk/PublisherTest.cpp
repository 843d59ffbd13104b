/*
 * Starts the real client with scripted extensions in place of the publisher, the helper and the
 * statistics, and follows it by the calls these record. The prepared reports carry it onwards:
 * initSDK is answered with InitBack, login with LoginBack and exitSDK with ExitBack, and after
 * each answer the test waits for the next call the client should make. The extensions are
 * installed before the client is created, so that its first calls already reach them.
 */
#include "data/device/TestDevice.h"
#include "data/tables/GameConfigManager.h"
#include "runtime/files/Package.h"
#include "runtime/net/Loopback.h"
#include "runtime/system/Application.h"
#include "sdk/AnalyticsPlatformSDK.h"
#include "sdk/Brindle.h"
#include "sdk/GameAne.h"
#include "sdk/ScriptedExtension.h"
#include "startup/ZaruvUruv.h"

#include <gmock/gmock.h>

using namespace korvale;
using testing::HasSubstr;
using testing::Not;

// The whole client on a publisher's phone, from the start until the player exits.
TEST(Publisher, PlatformHandlesLoginAndExit) {
    const TestDevice device;
    device.storage.write("servers.xml", "<r><items><z zoneId='1' zoneName='一区'/></items></r>");
    // Time moves only when waitForCall advances it, so the client's delays pass without real
    // waiting.
    rt::ManualClock clock;
    rt::Application application{{.id = "korvale",
                                 .version = "1.0.0",
                                 .title = "",
                                 .window = false,
                                 .storage = device.place / "storage",
                                 .package = rt::builtPackage()},
                                clock};
    const auto publisher = ScriptedExtension::install(GameAne::extensionId);
    const auto helper = ScriptedExtension::install(Brindle::extensionId);
    const auto analytics = ScriptedExtension::install(AnalyticsPlatformSDK::extensionId);
    publisher->answers = {{"hasFun(login)", true}, {"hasFun(exitSDK)", true}};
    publisher->reports = {
        {"initSDK", {{"type", "InitBack"}, {"data", {{"succ", true}}}}},
        {"login", {{"type", "LoginBack"}, {"data", {{"succ", true}, {"accid", "acc7"}, {"session", "s3cret"}}}}},
        {"exitSDK", {{"type", "ExitBack"}, {"data", {{"succ", true}}}}}};
    // Searches all calls recorded since the start, since nothing here empties them. A text that
    // has already occurred would therefore be found at once, so each step waits for a call that is
    // new.
    const auto waitForCall = [&](const ScriptedExtension& extension, std::string_view call) {
        return rt::stepUntil(rt::frames(), [&] {
            clock.advance(rt::Millis(5));
            return extension.calls.find(call) != std::string::npos;
        });
    };

    ZaruvUruv client("");
    int ready = 0;
    client.initComplete.connect([&] { ++ready; });
    // The channel is filled in before the first frame is stepped. The server list is the file
    // written at the top, so no network is needed.
    ChannelConfig& channel = GameConfigManager::instance().channelConfig;
    channel.channelId = "mi";
    channel.serverListUrl = device.storage.root() / "servers.xml";
    EXPECT_TRUE(waitForCall(*publisher, "login({"));
    EXPECT_EQ(ready, 1) << "the platform has started and the login screen is shown";
    EXPECT_TRUE(waitForCall(*publisher, "createFloatButton() showFloatButton("));
    EXPECT_THAT(analytics->calls, HasSubstr("event(账号登录成功)"));

    rt::KeyEvent back{rt::key::Back};
    rt::stage().keyDown.emit(back);
    EXPECT_TRUE(waitForCall(*helper, "exit_function()"));
    // The publisher must have finished its own exit and been released by the time the application
    // ends.
    EXPECT_THAT(publisher->calls, HasSubstr("exitSDK() dealloc()"));
    EXPECT_EQ(application.exitCode(), 0);
    // The helper also receives the log lines, so neither the session nor the account may appear
    // among its calls.
    EXPECT_THAT(helper->calls, Not(testing::AnyOf(HasSubstr("s3cret"), HasSubstr("acc7"))));
}
