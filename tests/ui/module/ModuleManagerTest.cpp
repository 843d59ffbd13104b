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
// Tells what the manager does with it: "Bag(1,Main)" when shown with data 1 and a return module.
struct HeardScreen final : IModule {
    HeardScreen(std::string name, std::string& heard) : name(std::move(name)), heard(heard) {}
    ~HeardScreen() override { heard += '~' + name + ' '; }

    void setData(const std::any& d) override { data = d.has_value() ? std::any_cast<int>(d) : 0; }
    void setReturnModule(const std::string& id) override { back = id; }
    bool isShown() const override { return shown; }
    void show(bool returning) override {
        if (!std::exchange(shown, true)) heard += fmt::format("{}({},{}{}) ", name, data, back, returning ? "!" : "");
    }
    void hide(bool clearReturn) override {
        if (std::exchange(shown, false)) heard += (clearReturn ? "--" : "-") + name + ' ';
    }

    std::string name, back;
    std::string& heard;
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
    std::string heard;  // the screens write to their last
    ModuleManager modules;

    Modules() {
        for (const std::string name : {"Main", "HomeUserInfoBar", "Store", "Recharge", "Bag"})
            ModuleManager::classes()[name + "Control"] = [this, name](const ModuleSetup&) {
                return std::make_unique<HeardScreen>(name, heard);
            };
        modules.tip.connect(scope, [this](auto& text) { heard += text + ' '; });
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
    // What is heard until all loads have ended and a frame more.
    std::string after() {
        rt::stepUntil(frames, [this] { return !frames.hasExternalWork(); });
        frame(), frame();
        return std::exchange(heard, "");
    }
};
}  // namespace

TEST(Modules, AreMadeOnceAndShownInTheNextFrame) {
    Modules game;
    game.modules.openWith("MainModule", 1, "StoreModule");
    EXPECT_EQ(game.heard, "");
    EXPECT_TRUE(game.modules.getModule("MainModule"));
    EXPECT_EQ(game.after(), "Main(1,StoreModule) ");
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

TEST(Modules, WhatHappensDuringALoadCounts) {
    const struct {
        const char* name;
        std::function<void(ModuleManager&)> act;
        const char* heard;
    } cases[] = {
        {"double tap", [](auto& m) { m.openWith("StoreModule", 2, "MainModule"); }, "Store(2,MainModule) "},
        {"close", [](auto& m) { m.close("StoreModule"); }, ""},
        {"close and open", [](auto& m) { m.close("StoreModule"), m.openWith("StoreModule", 3); }, "Store(3,) "},
        {"another of the bundle", [](auto& m) { m.open("RechargeModule"); }, "Store(1,) Recharge(0,) "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Modules game;
        game.modules.openWith("StoreModule", 1);
        c.act(game.modules);
        EXPECT_EQ(game.after(), c.heard);
        EXPECT_EQ(game.library.bundles().size(), 2u);
        game.modules.openWith("StoreModule", 5);
        EXPECT_TRUE(game.modules.getModule("StoreModule")) << "the bundle is there";
    }
}

TEST(Modules, TellThePlayerWhenTheyCantOpen) {
    Modules game;
    game.modules.open("MoreModule");
    game.modules.open("SettingModule");  // no such class yet
    EXPECT_EQ(game.after(), "暂未开放 暂未开放 ");
    game.modules.open("BagModule");
    EXPECT_EQ(game.after(), "资源加载失败，请重试 ");
    EXPECT_TRUE(game.modules.openedList().empty());
    game.bundle("BagAssets", "<skin class='assets.bag.BagPanelSkin'/>");
    game.modules.open("BagModule");
    EXPECT_EQ(game.after(), "Bag(0,) ");

    EXPECT_TRUE(game.device.paths.writeCache(rt::dataOf("cut off"), "swfAssets/StoreAssets.swf"));
    game.modules.open("StoreModule");
    EXPECT_EQ(game.after(), "Store(0,) ") << "the package has a whole one";
}

TEST(Modules, TheRoadsFromAndToTheMainScreen) {
    Modules game;
    game.modules.open("MainModule");
    game.modules.open("StoreModule");
    game.after();
    game.modules.backToMain();
    EXPECT_EQ(game.after(), "--Store HomeUserInfoBar(0,) ");
    game.modules.switchWith("StoreModule", 4);
    EXPECT_EQ(game.after(), "-Main Store(4,MainModule) ");
    game.modules.openWith("BagModule", {}, "StoreModule");  // its bundle doesn't come, and the store stays as it is
    EXPECT_EQ(game.after(), "资源加载失败，请重试 ");
    EXPECT_EQ(static_cast<HeardScreen*>(game.modules.getModule("StoreModule"))->data, 4);
    game.modules.switchTo("BagModule");
    EXPECT_EQ(game.after(), "资源加载失败，请重试 ");
    game.bundle("BagAssets", "<skin class='assets.bag.BagPanelSkin'/>");
    game.modules.switchTo("BagModule");
    EXPECT_EQ(game.heard, "") << "the store stays while the bag is loaded";
    EXPECT_EQ(game.after(), "--Store Main(0,) -Main Bag(0,MainModule) ");
    game.modules.destroyModule("BagModule");
    game.after();
    game.modules.switchTo("BagModule");
    game.modules.backToMain();
    EXPECT_EQ(game.after(), "Main(0,) ") << "the player has thought better of it";
}
