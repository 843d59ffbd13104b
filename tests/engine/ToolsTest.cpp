/*
 * Tests the smaller engine tools one by one: per-thread notifiers, the debug console, tweens,
 * asset loading, text helpers, the GPU context request and the context menu. Most tests build
 * their own TestEngine and record callbacks in a string or counter, so that the order of calls is
 * checked too. Tweens and asset loads advance only while the test steps frames.
 */
#include "engine/AppStage.h"
#include "engine/AssetManager.h"
#include "engine/DebugConsole.h"
#include "engine/Notifier.h"
#include "engine/StringUtil.h"
#include "engine/TestEngine.h"
#include "runtime/base/Log.h"
#include "runtime/gpu/Offscreen.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <optional>
#include <thread>

using namespace korvale;
using testing::HasSubstr;
using testing::Not;

// A server on another thread has its own models, which must not get the client's events.
TEST(Notifier, NotifiesOnlyItsOwnThread) {
    struct Events : Notifier<Events> {
        rt::Signal<> changed;
    };
    int calls = 0;
    Events::e().changed.connect([&] { ++calls; });
    // e() gives the new thread an instance of its own, without the handler. The join makes sure
    // its emit is over before calls is read.
    std::thread([] { Events::e().changed.emit(); }).join();
    EXPECT_EQ(calls, 0);
    Events::e().changed.emit();
    EXPECT_EQ(calls, 1);
}

TEST(DebugConsole, RunsCommandsAndAppliesSettings) {
    TestEngine game;
    DebugConsole console;
    console.show(layer::top);
    // Clears the console, writes one line at the level and tells whether the console shows
    // anything.
    const auto logged = [&](LogManager::Level level) {
        console.enter("clear");
        game.director.log.writeLog(level, "Tag", "a line");
        return !console.shownText().empty();
    };
    // Before a debug level is entered, not even errors are shown.
    EXPECT_FALSE(logged(LogManager::Level::Error));
    // One entry can hold several settings and commands, separated by spaces.
    console.enter("debug=4 log 0,2");
    EXPECT_TRUE(logged(LogManager::Level::Socket));
    EXPECT_FALSE(logged(LogManager::Level::Loader));
    // A level that isn't a number turns the output off, even for errors.
    console.enter("debug=abc");
    EXPECT_FALSE(logged(LogManager::Level::Error));
    // isPerfectFilter changes a field of the director, while isTrace is read back as text from its
    // paraments.
    console.enter("debug=15 isTrace=1 isPerfectFilter=false");
    EXPECT_TRUE(game.director.canOpenDebugConsole);
    EXPECT_FALSE(game.director.isPerfectFilter);
    EXPECT_EQ(game.director.paraments.getParamentValue("isTrace"), "1");

    ObjectRegistry registry;
    const auto forgotten = TestEngine::plate(10, 10);
    registry.objects["Plate"].push_back(forgotten);
    console.objectMangerInstance = &registry;
    // The plate is in the registry but not on the stage until addobject puts it there.
    console.enter("clear objects addobject");
    EXPECT_THAT(console.shownText(), HasSubstr("共个数为1"));
    EXPECT_TRUE(forgotten->onStage());
    // The test still holds the plate, so the count falls to 0 through the commands and not because
    // the object is gone.
    console.enter("removeobject disposeobject clear objects lineto 0");
    EXPECT_THAT(console.shownText(), HasSubstr("共个数为0"));
}

TEST(TweenManager, TweensOfOneObjectRunAtTheSameTime) {
    struct Counted : Tween {
        using Tween::Tween;
        // Counted apart from onEnd, since both must run when the tween ends.
        void onComplete() override { ++ended; }
        int ended = 0;
    };
    TestEngine game;
    TweenManager& tweens = game.director.tweens;
    const auto plate = TestEngine::plate(10, 10);
    std::string calls;
    const auto right = std::make_shared<Counted>(*plate, 0.5, std::vector<rt::TweenedValue>{{rt::Property::X, 100}},
                                                 rt::TweenOptions{.onEnd = [&] { calls += "end "; }});
    // The final false keeps this tween in the manager after its end, unlike the first one.
    const auto down = std::make_shared<Tween>(*plate, 0.2, std::vector<rt::TweenedValue>{{rt::Property::Y, 50}},
                                              rt::TweenOptions{}, false);
    tweens.to(right);
    tweens.from(down);
    // from() sets the start value at once, before any frame; the tween then leads back to the
    // earlier y of 0.
    EXPECT_EQ(plate->y(), 50);
    game.run(rt::Seconds(0.6));
    EXPECT_EQ(plate->position(), (rt::Point{100, 0}));
    EXPECT_EQ(right->ended, 1);
    EXPECT_EQ(calls, "end ");
    EXPECT_EQ(tweens.count(*plate), 1u) << "the second one stays until it is killed";
    // A finished tween can be started again. killAll comes before the next frame, so x must stay
    // where setX puts it.
    tweens.to(right);
    tweens.killAll(*plate);
    plate->setX(0);
    game.run(rt::Seconds(0.6));
    EXPECT_EQ(plate->x(), 0);
}

TEST(AssetManager, LoadsEachFileOnceAndReportsFinishedGroups) {
    TestEngine game;
    rt::UrlLoader loader;
    // An optional lets the test destroy the manager in the middle of a load while the scope and
    // the loader live on.
    std::optional<AssetManager> manager(std::in_place);
    AssetManager& assets = *manager;
    // The process id keeps test runs at the same time out of each other's files.
    const rt::Folder folder(std::filesystem::path(testing::TempDir()) / fmt::format("assets-{}", getpid()));
    folder.write("a.txt", "A");
    folder.write("b.txt", "B");
    const std::string a = folder.root() / "a.txt", b = folder.root() / "b.txt", none = folder.root() / "none";
    std::string calls;
    std::size_t readBytes = 0;
    EXPECT_TRUE(assets.registerNewType("txt", [&](auto&, const rt::Data& data) { readBytes += data.size(); }));
    // The second registration of a type is refused and the first reader stays, which is why
    // readBytes still counts below.
    EXPECT_FALSE(assets.registerNewType("txt", {}));
    const auto record = [&](const rt::Data* data) { calls += data ? rt::textOf(*data) : "-"; };
    // Writes the name if the whole group was loaded and an exclamation mark if a file failed.
    const auto end = [&](const char* name) { return [&, name](bool allLoaded) { calls += allLoaded ? name : "!"; }; };
    // Both requests for a get an answer from one read. The second request for group "ab" comes
    // while the first is under way, and its callback doesn't run.
    assets.getAsset(game.scope, a, record);
    assets.getAsset(game.scope, a, record);
    assets.getGroupAssets(game.scope, "ab", {a, b}, end("ab"));
    assets.getGroupAssets(game.scope, "ab", {a}, end("again"));
    ASSERT_TRUE(rt::stepUntil(game.frames, [&] { return calls == "AAab"; })) << calls;
    EXPECT_EQ(readBytes, 2u) << "each file once";
    // A finished group's name can be used again. The empty group counts as loaded and reports
    // before the group with the missing file fails.
    assets.getGroupAssets(game.scope, "ab", {b, none}, end("ab"));
    assets.getGroupAssets(game.scope, "empty", {}, end("()"));
    EXPECT_TRUE(rt::stepUntil(game.frames, [&] { return calls == "AAab()!"; })) << calls;
    assets.getGroupAssets(game.scope, "late", {none}, end("late"));
    manager.reset();  // while a group is loading
    std::filesystem::remove_all(folder.root());
}

TEST(StringUtil, FormatsAndChecksTexts) {
    using namespace StringUtil;
    EXPECT_EQ(transformToSicientNumber(1234567), "1,234,567");
    EXPECT_EQ(transformToSicientNumber(-999), "-999");
    // Digits are cut, not rounded to 12.35, yet 0.05 with one place gives 0.1 instead of 0.
    EXPECT_EQ(remainFloatNum(12.3456, 2), "12.34");
    EXPECT_EQ(remainFloatNum(0.05, 1), "0.1");
    EXPECT_EQ(remainFloatNum(3, 2), "3");
    // The comma becomes h, the point d and 万 w.
    EXPECT_EQ(handlerMsg("1,234.5万"), "1h234d5w");
    EXPECT_EQ(trimAll("a\tb"), "ab");
    EXPECT_TRUE(isStringExceedMaxChars("ab中", 3));
    EXPECT_FALSE(isStringExceedMinChars("⚽😀", 6));
    EXPECT_TRUE(isChinese("ab中") && !isChinese("ab"));
    std::tm moment{};
    // tm counts years from 1900 and months from 0, so 117 and 2 mean March 2017. With tm_isdst at
    // -1, mktime finds out itself whether summer time applies.
    moment.tm_year = 117, moment.tm_mon = 2, moment.tm_mday = 5;
    moment.tm_hour = 8, moment.tm_min = 7, moment.tm_sec = 9, moment.tm_isdst = -1;
    EXPECT_EQ(timeFormat(std::mktime(&moment)), "2017-3-5 8:7:9");
    // 中 takes three bytes in UTF-8; zeros fill the rest up to the length of 5.
    EXPECT_EQ(toByteArray("中", 5), (std::vector<std::uint8_t>{0xE4, 0xB8, 0xAD, 0, 0}));
    EXPECT_TRUE(checkMailString("to: a.b@c-d.org!") && !checkMailString("a@b"));
}

TEST(AppStage, RequestsTheConstrainedProfileOnceForOldDrivers) {
    // In the second row the first answer leads to a request for the constrained profile, and the
    // second answer is accepted as old. The third stands for a restored context and causes neither
    // another request nor another complete.
    const struct {
        std::vector<const char*> drivers;  // one for each request, then those after a lost context
        std::size_t requests;
        std::string_view type;
        bool open = true;
    } cases[] = {
        {{"OpenGL oldDriver", "OpenGL"}, 1, DriverType::INFO_3D},
        {{"DirectX11", "DirectX11", "DirectX11"}, 2, DriverType::INFO_OLD},
        {{"software oldDriver", "DirectX9"}, 2, DriverType::INFO_3D},
        {{"software userDisabled"}, 1, DriverType::INFO_USER_DISABLED, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.drivers[0]);
        TestEngine game;
        std::vector<AppStage::Profile> asked;
        AppStage stage([&](AppStage::Profile profile) { asked.push_back(profile); });
        int completed = 0;
        stage.complete.connect([&] { ++completed; });
        // There is no driver type until a context has been created.
        EXPECT_THROW(stage.driverType(), std::runtime_error);
        stage.requestGpuContext();
        for (const char* driver : c.drivers) stage.onContextCreated(driver);
        EXPECT_EQ(asked.size(), c.requests);
        EXPECT_EQ(asked.back(), c.requests == 1 ? AppStage::Profile::Usual : AppStage::Profile::Constrained);
        EXPECT_EQ(completed, 1);
        EXPECT_EQ(stage.driverType(), c.type);
        EXPECT_EQ(stage.isOpenDriver(), c.open);
    }
}

TEST(AppStage, LogsTheMessagesOfTheDriver) {
    std::vector<std::string> lines;
    rt::addLogSink([&](rt::LogLevel, std::string_view line) { lines.emplace_back(line); });
    TestEngine game;
    rt::gpu::Offscreen gpu;
    AppStage stage([](auto) {});
    stage.onContextCreated(gpu.context.driver());
    const auto messages = [&] {
        // The negative width throws with or without error checking; only the driver's log lines
        // depend on the setting.
        EXPECT_THROW(gpu.device->makeTexture({.width = -1, .height = 1}), std::runtime_error);
        return std::ranges::count_if(lines, [](auto& line) { return line.starts_with("GPU driver: "); });
    };
    EXPECT_EQ(messages(), 0);
    stage.enableErrorChecking(true);
    const auto found = messages();
    EXPECT_GT(found, 0);
    stage.enableErrorChecking(false);
    // The count covers all lines so far, so an equal number means that nothing was added.
    EXPECT_EQ(messages(), found);
    // The sink refers to the local lines and must not outlive them.
    rt::clearLogSinks();
}

TEST(RightMenu, CallsTheFirstEntryWithTheTitle) {
    TestEngine game;
    RightMenu& menu = game.director.contextMenu;
    std::string calls;
    // The first entry removes itself while it runs. That takes away one entry of this title, so
    // the next select reaches the second; "b" has no entry and does nothing.
    menu.pushRightMenu("a", [&] { calls += '1', menu.removeRightMenu("a"); });
    menu.pushRightMenu("a", [&] { calls += '2'; });
    menu.select("a"), menu.select("a"), menu.select("b");
    EXPECT_EQ(calls, "12");
}
