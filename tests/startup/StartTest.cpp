/*
 * Runs the complete client from its first frame to the login screen and beyond, without a window
 * and with a clock that moves only when the test moves it. The fixture builds a package of links
 * in the test device's folder, which a test can damage before it calls begin. Then until steps
 * frames until a condition holds, and the tests read the texts on the stage and tap at fixed
 * points. Further tests use the started client to check the back key, the music and the loading
 * panel.
 */
#include "data/Notifiers.h"
#include "data/device/SoundManager.h"
#include "data/device/TestDevice.h"
#include "runtime/files/Package.h"
#include "runtime/net/Loopback.h"
#include "runtime/system/Application.h"
#include "runtime/text/TextField.h"
#include "startup/LoadPanel.h"
#include "startup/ZaruvUruv.h"
#include "ui/module/IModule.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/ModuleNotifier.h"

#include <gtest/gtest.h>

#include <fstream>

namespace fs = std::filesystem;
using namespace korvale;

namespace {

// A login module without graphics that only remembers whether it is shown.
struct Login final : IModule {
    void setData(const std::any&) override {}
    void setReturnModule(const std::string&) override {}
    // The state is set before the event, so listeners already find the module shown.
    void show(bool) override { shown = true, ModuleNotifier::e().onShowModule.emit("LoginModule"); }
    void hide(bool) override { shown = false; }
    bool isShown() const override { return shown; }
    bool shown = false;
};

// The whole client, with a package whose files the test can remove.
struct Start : testing::Test {
    Start() {
        const fs::path real = rt::builtPackage();
        for (const char* folder : {"swfAssets", "configs"}) {
            // The folders are real and only their files are links. If a folder were a link,
            // renaming a file in it would change the built package itself.
            fs::create_directories(package / folder);
            for (const auto& file : fs::directory_iterator(real / folder))
                fs::create_symlink(file.path(), package / folder / file.path().filename());
        }
        for (const char* file : {"FontAssets.swf", "bgNew.mp3"}) fs::create_symlink(real / file, package / file);
        std::ofstream(package / "servers.xml") << "<r><items><z zoneId='1' zoneName='一区'/></items></r>";
    }
    // Apart from the constructor, so that a test can remove files first. It can be called again
    // after the client has been reset.
    void begin() {
        client.emplace((package / "servers.xml").string());
        ModuleManager::classes()["LoginControl"] = [](const ModuleSetup&) { return std::make_unique<Login>(); };
    }
    template <class F>
    bool until(F holds) {
        // Each check first advances the clock by 5 ms, so delays and animations pass without real
        // waiting.
        return rt::stepUntil(rt::frames(), [&] { return clock.advance(rt::Millis(5)), holds(); });
    }
    std::string text(const std::string& name = "txtDes") {
        const auto* field = rt::stage().findAs<rt::TextField>("topLayer/StartScreen/" + name);
        // Also empty when the start screen is gone, which the tests take as the sign that the
        // startup is over.
        return field ? field->text() : "";
    }

    // The order of the members matters: the package lies in the device's folder, the application
    // needs both the package and the clock, and the client is destroyed first.
    TestDevice device;
    fs::path package = device.place / "package";
    rt::ManualClock clock;
    rt::Application application{{.id = "korvale",
                                 .version = "1.0.0",
                                 .title = "",
                                 .window = false,
                                 .storage = device.place / "storage",
                                 .package = package},
                                clock};
    std::optional<ZaruvUruv> client;
};

}  // namespace

TEST_F(Start, ShowsTheLoginScreen) {
    begin();
    ASSERT_TRUE(until([&] { return text().empty(); }));
    EXPECT_TRUE(ModuleManager::instance().getModule("LoginModule")->isShown());
}

TEST_F(Start, RetryRepeatsTheFailedStep) {
    const struct {
        const char *file, *message;
    } steps[] = {{"FontAssets.swf", "字体加载失败，请重试"},
                 {"swfAssets/HUD.swf", "界面资源加载失败，请重试"},
                 {"swfAssets/LoaderMovie.swf", "界面资源加载失败，请重试"},
                 {"servers.xml", "服务器列表请求失败，请重试"},
                 {"configs/vip.xml", "游戏数据加载失败，请重试"},
                 {"swfAssets/LoginAssets.swf", "登录界面加载失败，请重试"}};
    // All files are missing from the beginning. The table follows the order of loading, so each
    // file put back must uncover the failure of the next.
    for (const auto& step : steps) fs::rename(package / step.file, package / (std::string(step.file) + "-"));
    begin();
    for (const auto& step : steps) {
        EXPECT_TRUE(until([&] { return text() == step.message; })) << step.file << ": " << text();
        // The file has to be back before the tap, because the tap on the retry button starts the
        // step again at once.
        fs::rename(package / (std::string(step.file) + "-"), package / step.file);
        rt::stage().pointerDown({1000, 580});
        rt::stage().pointerUp({1000, 580});
    }
    EXPECT_TRUE(until([&] { return text().empty(); })) << text();
}

TEST_F(Start, AFileThatStaysDamagedNeedsANewInstallation) {
    fs::remove(package / "FontAssets.swf");
    begin();
    EXPECT_TRUE(until([&] { return text() == "字体加载失败，请重试"; })) << text();
    // The player sees only a general reason; the file's path must not appear in it.
    EXPECT_EQ(text("txtReason"), "文件缺失或已损坏") << "no path";
    rt::stage().pointerDown({1000, 580});
    rt::stage().pointerUp({1000, 580});
    // The file is still missing at the second attempt, so the text now asks for a new installation
    // instead of another try.
    EXPECT_TRUE(until([&] { return text() == "字体加载失败，请重新安装游戏"; })) << text();
}

TEST_F(Start, RetryReadsAnIncompleteBundleAgain) {
    const fs::path fonts = package / "FontAssets.swf", kept = package / "fonts";
    fs::rename(fonts, kept);
    // The fonts' name now leads to the login bundle: a file that can be read but lacks the fonts.
    fs::copy_symlink(package / "swfAssets/LoginAssets.swf", fonts);
    begin();
    EXPECT_TRUE(until([&] { return text() == "字体加载失败，请重试"; })) << text();
    // Replaces the wrong link. The retry succeeds only if the bundle is read from the file again
    // and not reused from the first attempt.
    fs::rename(kept, fonts);
    rt::stage().pointerDown({1000, 580});
    rt::stage().pointerUp({1000, 580});
    EXPECT_TRUE(until([&] { return text().empty(); })) << text();
}

TEST_F(Start, BackKeyShowsOneExitDialog) {
    // Returns whether the client handled the key; an unhandled one leaves the application.
    const auto back = [] {
        rt::KeyEvent key{rt::key::Back};
        rt::stage().keyDown.emit(key);
        return key.handled;
    };
    begin();
    EXPECT_FALSE(back()) << "exits without asking during the startup";
    ASSERT_TRUE(until([&] { return text().empty(); }));
    rt::Container& top = *rt::stage().findAs<rt::Container>("topLayer");
    EXPECT_TRUE(back());
    const std::size_t withDialog = top.count();
    // The second press is handled too but must not put another dialog on top, so the count stays
    // the same.
    EXPECT_TRUE(back());
    EXPECT_EQ(top.count(), withDialog);
    const auto answer = [&](float x) {
        // Waits until the dialog has reached its final position, since a tap during its movement
        // could miss the button.
        EXPECT_TRUE(until([&] { return top.findAs<rt::Container>("MessageTipsBoxSkin")->position() == rt::Point{}; }));
        rt::stage().pointerDown({x, 470});
        rt::stage().pointerUp({x, 470});
    };
    // The left button cancels: the dialog goes and no exit code is set. The one at 780 confirms
    // and ends with code 0.
    answer(500);
    EXPECT_TRUE(until([&] { return !top.find("MessageTipsBoxSkin"); }));
    EXPECT_FALSE(application.exitCode());
    back();
    answer(780);
    EXPECT_TRUE(until([&] { return application.exitCode() == 0; }));
}

TEST_F(Start, MusicStopsInTheBackgroundAndDuringMatches) {
    begin();
    ASSERT_TRUE(until([&] { return text().empty() && SoundManager::instance().musicPlaying(); }));
    SoundManager& sounds = SoundManager::instance();
    // The steps build on one another. Background and match each silence the music, so returning to
    // the foreground isn't enough while the match goes on.
    const struct {
        const char* name;
        std::function<void()> act;
        bool plays;
    } steps[] = {{"in the background", [&] { application.deactivated.emit(); }, false},
                 {"a match starts meanwhile", [&] { MatchNotifier::e().onPlayMatchStart.emit(); }, false},
                 {"in the foreground again", [&] { application.activated.emit(); }, false},
                 {"the match is over", [&] { MatchNotifier::e().onMatchPlayComplete.emit(); }, true},
                 {"switched off", [&] { sounds.switchSound(); }, false}};
    for (const auto& step : steps) {
        step.act();
        EXPECT_EQ(sounds.musicPlaying(), step.plays) << step.name;
    }
    // A second client on the same storage must still find the sound switched off, so the setting
    // was saved.
    client.reset();
    begin();
    ASSERT_TRUE(until([&] { return text().empty(); }));
    EXPECT_FALSE(SoundManager::instance().soundOn());
}

TEST(System, IsDetectedFromTheDeviceText) {
    // The text names both systems, and Windows has to win.
    EXPECT_EQ(ZaruvUruv::systemOf("Windows 10, not Linux"), "windows");
    EXPECT_EQ(ZaruvUruv::systemOf("Linux 6.1"), "android");
    EXPECT_EQ(ZaruvUruv::systemOf("Darwin"), "ios");
}

// The calls after 3, 5 and 7 seconds.
TEST_F(Start, LoadPanelCallsFunctionsAsTheBarAdvances) {
    begin();
    ASSERT_TRUE(until([&] { return text().empty(); }));
    LoadPanel& panel = LoadPanel::instance();
    std::string calls;
    // Makes a function that appends its name, so the string shows which calls were made and in
    // what order.
    const auto record = [&](const char* name) { return [&calls, name] { calls += name; }; };
    // The bar passes 90 % between 3 and 5 seconds and ends before 7. In the first case both
    // functions are set, but only the one for 90 % is called. Hiding the panel cancels a function
    // already set, while one set after hiding is called at once.
    const struct {
        const char* name;
        std::function<void()> set;
        const char *at3, *at5, *at7;
        bool shownAt5;
    } cases[] = {
        {"at 90 %", [&] { panel.setFun(record("90 ")), panel.setFun2(record("end ")); }, "", "90 ", "90 ", true},
        {"at 90 %, hiding", [&] { panel.setFun(record("90 "), true); }, "", "90 ", "90 ", false},
        {"at the end", [&] { panel.setFun2(record("end ")); }, "", "", "end ", true},
        {"after a failure", [&] { panel.setFun2(record("end ")), panel.hide(); }, "", "", "", false},
        {"too late", [&] { panel.hide(), panel.setFun(record("late ")); }, "late ", "late ", "late ", false},
    };
    const auto pass = [&](int seconds) {
        // 30 frames a second: pass(3) makes 90 steps of 33,333,333 ns, just under 3 seconds in
        // all.
        for (int i = 0; i < seconds * 30; ++i) clock.advance(rt::Nanos(1'000'000'000 / 30)), rt::frames().step();
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        calls.clear();
        // The panel is shown before the functions are set, so each case starts with the bar at its
        // beginning.
        panel.show();
        c.set();
        pass(3);
        EXPECT_EQ(calls, c.at3);
        pass(2);
        EXPECT_EQ(calls, c.at5);
        EXPECT_EQ(panel.skin().onStage(), c.shownAt5);
        pass(2);
        EXPECT_EQ(calls, c.at7);
        EXPECT_FALSE(panel.skin().onStage());
    }
    // If the player has to wait longer, the waiting panel is shown.
    rt::Scope answer;
    // The waiting panel stays for as long as the scope lasts, and ending the scope removes it.
    panel.waitBeyond(answer);
    EXPECT_TRUE(rt::stage().findPath("topLayer/waiting"));
    answer.end();
    EXPECT_FALSE(rt::stage().findPath("topLayer/waiting"));
}
