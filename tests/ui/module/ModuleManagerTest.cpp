/*
 * Checks how the ModuleManager creates, shows, switches and destroys screens, and what it does
 * while their skins are being loaded or can't be. The factories return recording screens, which
 * append their changes to one string. The skins of the main screen are in the library from the
 * start, the store's bundle lies in the package, and the bag's is missing until a test writes it.
 * after() waits for the loads and returns the record.
 */
#include "data/device/SWFBytesLoader.h"
#include "data/device/TestDevice.h"
#include "data/tables/GameConfigManager.h"
#include "engine/TestEngine.h"
#include "runtime/files/Zip.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/skin/Library.h"
#include "ui/module/ModuleManager.h"
#include "ui/module/PopLayerManager.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {
// Records the manager's calls: "Bag(1,Main)" if shown with data 1 and a return module.
struct RecordingScreen final : IModule {
    RecordingScreen(std::string name, std::string& events) : name(std::move(name)), events(events) {}
    ~RecordingScreen() override { events += '~' + name + ' '; }

    // No data becomes 0, so "Store(0,) " is a store opened without data. The cast throws if the
    // data is not an int.
    void setData(const std::any& d) override { data = d.has_value() ? std::any_cast<int>(d) : 0; }
    void setReturnModule(const std::string& id) override { back = id; }
    bool isShown() const override { return shown; }
    // Records a change of state, so a second show() adds nothing. The data and the return module
    // are part of the text and must be set before. The "!" marks a return.
    void show(bool returning) override {
        if (!std::exchange(shown, true)) events += fmt::format("{}({},{}{}) ", name, data, back, returning ? "!" : "");
    }
    // Two dashes mark a hide that also asks to forget the return module.
    void hide(bool clearReturn) override {
        if (std::exchange(shown, false)) events += (clearReturn ? "--" : "-") + name + ' ';
    }

    std::string name, back;
    std::string& events;
    int data = 0;
    bool shown = false;
};

struct Modules : TestEngine {
    TestDevice device;
    rt::UrlLoader loader;
    rt::Library library;
    SWFBytesLoader bundles;
    GameConfigManager config{"1.0.0"};
    PopLayerManager popLayer;
    std::string events;  // outlives the screens, which write to it when they are destroyed
    ModuleManager modules;

    Modules() {
        // classes() is static, and these factories write to the events of this fixture. Each new
        // fixture therefore replaces them before its manager is used.
        for (const std::string name : {"Main", "HomeUserInfoBar", "Store", "Recharge", "Bag"})
            ModuleManager::classes()[name + "Control"] = [this, name](const ModuleSetup&) {
                return std::make_unique<RecordingScreen>(name, events);
            };
        modules.tip.connect(scope, [this](auto& text) { events += text + ' '; });
        library.load("HUD", zip("<skin class='com.app.main'/><skin class='assets.HomeUserInfoBarSkin'/>"));
        bundle("StoreAssets", "<skin class='assets.StorePanelSkin'/><skin class='assets.RechargePanelSkin'/>");
    }
    rt::Data zip(const std::string& skins) {
        std::filesystem::create_directories(device.place);
        return rt::zipOf(device.place / "new.zip", {{"skins.xml", "<skins>" + skins + "</skins>"}});
    }
    void bundle(const std::string& name, const std::string& skins) {
        device.package.write("swfAssets/" + name + ".swf", zip(skins));
    }
    // Returns the events until all loads have ended, and of two more frames.
    std::string after() {
        rt::stepUntil(frames, [this] { return !frames.hasExternalWork(); });
        frame(), frame();
        return std::exchange(events, "");
    }
};
}  // namespace

TEST(Modules, AreCreatedOnceAndShownInTheNextFrame) {
    Modules game;
    game.modules.openWith("MainModule", 1, "StoreModule");
    EXPECT_EQ(game.events, "");
    EXPECT_TRUE(game.modules.getModule("MainModule"));
    EXPECT_EQ(game.after(), "Main(1,StoreModule) ");
    // The screen is shown already, so the recorder stays silent.
    game.modules.openWith("MainModule", 2);
    EXPECT_EQ(game.after(), "");
    game.modules.close("MainModule");
    game.modules.openWith("MainModule", 3, "BagModule", true);
    EXPECT_EQ(game.after(), "-Main Main(3,BagModule!) ");
    game.modules.destroyModule("MainModule");
    EXPECT_FALSE(game.modules.getModule("MainModule"));
    EXPECT_EQ(game.after(), "--Main ~Main ");
    EXPECT_TRUE(game.modules.openedList().empty());
}

TEST(Modules, CallsDuringALoadAreApplied) {
    const struct {
        const char* name;
        std::function<void(ModuleManager&)> act;
        const char* events;
    } cases[] = {
        {"double tap", [](auto& m) { m.openWith("StoreModule", 2, "MainModule"); }, "Store(2,MainModule) "},
        {"close", [](auto& m) { m.close("StoreModule"); }, ""},
        {"close and open", [](auto& m) { m.close("StoreModule"), m.openWith("StoreModule", 3); }, "Store(3,) "},
        {"another module of the bundle", [](auto& m) { m.open("RechargeModule"); }, "Store(1,) Recharge(0,) "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Modules game;
        game.modules.openWith("StoreModule", 1);
        // No frame has run since the call above, so the bundle of the store is still being loaded.
        c.act(game.modules);
        EXPECT_EQ(game.after(), c.events);
        // These are HUD and StoreAssets. The bundle is loaded once even for two of its modules,
        // and also if the store is closed meanwhile.
        EXPECT_EQ(game.library.bundles().size(), 2u);
        // With its skin in the library, the screen exists as soon as the call returns, without a
        // frame in between.
        game.modules.openWith("StoreModule", 5);
        EXPECT_TRUE(game.modules.getModule("StoreModule")) << "the bundle is loaded";
    }
}

TEST(Modules, ShowAMessageIfTheyCantOpen) {
    Modules game;
    // Neither module has a factory here, and each call gives the tip that it is not open yet.
    game.modules.open("MoreModule");
    game.modules.open("SettingModule");  // no such class yet
    EXPECT_EQ(game.after(), "暂未开放 暂未开放 ");
    // This factory exists, but its bundle doesn't, so the tip asks to try again. The failure isn't
    // remembered: the same call works once the bundle is written.
    game.modules.open("BagModule");
    EXPECT_EQ(game.after(), "资源加载失败，请重试 ");
    EXPECT_TRUE(game.modules.openedList().empty());
    game.bundle("BagAssets", "<skin class='assets.bag.BagPanelSkin'/>");
    game.modules.open("BagModule");
    EXPECT_EQ(game.after(), "Bag(0,) ");

    // The cached copy is no valid archive, so the load has to go on to the package.
    EXPECT_TRUE(game.device.paths.writeCache(rt::dataOf("cut off"), "swfAssets/StoreAssets.swf"));
    game.modules.open("StoreModule");
    EXPECT_EQ(game.after(), "Store(0,) ") << "the file in the package is complete";
}

TEST(Modules, SwitchFromAndToTheMainScreen) {
    Modules game;
    game.modules.open("MainModule");
    game.modules.open("StoreModule");
    game.after();
    // Main is still shown below the store and needs no new show(), but the user info bar is opened
    // with it.
    game.modules.backToMain();
    EXPECT_EQ(game.after(), "--Store HomeUserInfoBar(0,) ");
    // Main is hidden and becomes the return module of the store.
    game.modules.switchWith("StoreModule", 4);
    EXPECT_EQ(game.after(), "-Main Store(4,MainModule) ");
    game.modules.openWith("BagModule", {}, "StoreModule");  // its bundle can't be loaded, so the store stays as it is
    EXPECT_EQ(game.after(), "资源加载失败，请重试 ");
    // The failed call must not have passed on its empty data, which would be stored as 0. The cast
    // is valid because the factory for this name returns a RecordingScreen.
    EXPECT_EQ(static_cast<RecordingScreen*>(game.modules.getModule("StoreModule"))->data, 4);
    game.modules.switchTo("BagModule");
    EXPECT_EQ(game.after(), "资源加载失败，请重试 ");
    game.bundle("BagAssets", "<skin class='assets.bag.BagPanelSkin'/>");
    game.modules.switchTo("BagModule");
    EXPECT_EQ(game.events, "") << "the store stays while the bag is loaded";
    // The switch goes through the main screen: the store closes, Main opens, and then Main hides
    // and becomes the return module of the bag.
    EXPECT_EQ(game.after(), "--Store Main(0,) -Main Bag(0,MainModule) ");
    game.modules.destroyModule("BagModule");
    game.after();
    // The bundle is loaded by now, but the switch still waits for a frame, so backToMain() comes
    // in time.
    game.modules.switchTo("BagModule");
    game.modules.backToMain();
    EXPECT_EQ(game.after(), "Main(0,) ") << "backToMain() cancels the switch";
}
