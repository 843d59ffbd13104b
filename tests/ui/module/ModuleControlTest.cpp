/*
 * Checks the life of screens and popups: what opening and closing them reports, where the close
 * button leads, and what stays visible behind them. Screens registers factories with the
 * ModuleManager and records the show and hide signals as text, which after() returns and empties.
 * An expected string therefore covers what happened since the previous call of after().
 */
#include "data/Notifiers.h"
#include "data/device/TestDevice.h"
#include "data/tables/GameConfigManager.h"
#include "ui/TestHud.h"
#include "ui/module/FullScreenModuleControl.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/PopUpModuleControl.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <algorithm>

using namespace korvale;

namespace {
// Uses the skin of the message box, because that has a close button.
template <class Base>
struct Popup : Base {
    explicit Popup(std::string id) : Base({std::move(id), rt::library().skin("assets.MessageTipsBoxSkin")}) {}
    explicit Popup(const ModuleSetup& setup) : Popup(setup.id) {}
};
struct Screens : TestHud {
    TestDevice device;
    GameConfigManager config{"1.0.0"};
    ModuleManager modules;
    std::string events;

    Screens() {
        // The manager finds the factory for "MainModule" under "MainControl". The events show the
        // id given to the control, so opening "HomeUserInfoBarModule" is recorded as "+Bar ".
        ModuleManager::classes()["MainControl"] = [](auto&&) { return std::make_unique<Popup<ModuleControl>>("Main"); };
        ModuleManager::classes()["HomeUserInfoBarControl"] = [](auto&&) {
            return std::make_unique<Popup<PopUpModuleControl>>("Bar");
        };
        ModuleNotifier::e().onShowModule.connect(scope, [this](auto& id) { events += "+" + id + " "; });
        ModuleNotifier::e().onHideModule.connect(scope, [this](auto& id) { events += "-" + id + " "; });
    }
    std::string after(double seconds) {
        run(rt::Seconds(seconds));
        return std::exchange(events, "");
    }
    void close() { touch(*director.getLayer(layer::modules).findPath("MessageTipsBoxSkin/closeBtn")); }
};
}  // namespace
TEST(FullScreenModule, TheCloseButtonOpensTheReturnModule) {
    Screens game;
    Popup<FullScreenModuleControl> bag("Bag");
    // The second show() must change nothing, so a single "+Bag " is expected. The call also takes
    // all earlier events out of the record.
    const auto open = [&] {
        bag.show();
        bag.show();
        return game.after(1);
    };
    EXPECT_EQ(open(), "+Bag ");
    game.close();
    EXPECT_EQ(game.after(1), "-Bag ");

    // The module set first stays the return module, although StoreModule is set after it.
    bag.setReturnModule("HomeUserInfoBarModule");
    bag.setReturnModule("StoreModule");
    open();
    game.close();
    EXPECT_EQ(game.after(2), "-Bag +Bar ");
    game.modules.close("HomeUserInfoBarModule");
    EXPECT_EQ(game.after(1), "-Bar ");
    open();
    game.close();
    EXPECT_EQ(game.after(1), "-Bag ");  // the return module is only opened once

    bag.setReturnModule("StoreModule");
    bag.setReturnModule("MainModule");
    // hide() closes the bag without opening another module. After hide(true) the close button
    // doesn't open one either.
    open();
    bag.hide();
    EXPECT_EQ(game.after(1), "-Bag ");
    open();
    bag.hide(true);
    open();
    game.close();
    EXPECT_EQ(game.after(1), "-Bag ");
}

TEST(FullScreenModule, MatchesHideTheBackground) {
    Screens game;
    Popup<FullScreenModuleControl> bag("Bag");
    bag.show();
    const rt::DisplayObject& background = game.director.getLayer(layer::ground).at(0);
    // Both signals must take effect at once, as no frame runs before the checks.
    MatchNotifier::e().onPlayMatchStart.emit();
    EXPECT_FALSE(background.visible());
    MatchNotifier::e().onMatchPlayComplete.emit();
    EXPECT_TRUE(background.visible());
}

TEST(FullScreenModule, TheBackgroundStaysUntilTheNextScreenIsLoaded) {
    Screens game;
    rt::Container& ground = game.director.getLayer(layer::ground);
    Popup<FullScreenModuleControl> store("Store"), bag("Bag");
    store.show();
    const rt::DisplayObject* const seen = &ground.at(0);
    store.hide();
    bag.show();
    bag.hide();  // another screen follows
    // The store's background now lies above that of the bag, so the picture stays the same
    // although both screens are hidden. If no screen follows, both backgrounds are gone within a
    // second.
    ASSERT_EQ(ground.count(), 2u);
    EXPECT_EQ(&ground.at(1), seen);
    game.after(1);
    EXPECT_EQ(ground.count(), 0u);
    bag.show();
    bag.hide();
    // The start of a match removes the background at once instead of waiting for a next screen.
    MatchNotifier::e().onPlayMatchStart.emit();
    EXPECT_EQ(ground.count(), 0u);
}

TEST(FullScreenModule, OnlyTheTopmostIsVisible) {
    const std::vector<std::string> screens{"MainModule", "CopyModule", "PVPModule"};
    std::vector<std::string> closing = screens;
    // next_permutation reports false when it wraps around to the sorted order, so starting there
    // covers all 6 orders of closing.
    std::ranges::sort(closing);
    do {
        SCOPED_TRACE(fmt::format("closed: {}", fmt::join(closing, ", ")));
        Screens game;
        // "MainControl" replaces the factory that Screens has just registered, so this must come
        // after the construction of game.
        for (const char* name : {"MainControl", "CopyControl", "PVPControl"})
            ModuleManager::classes()[name] = [](ModuleSetup setup) {
                return std::make_unique<FullScreenModuleControl>(std::move(setup));
            };
        const rt::Container& layer = game.director.getLayer(layer::modules);
        std::vector<std::string> open;
        const auto expectLast = [&] {
            game.after(0.2);
            ASSERT_EQ(layer.count(), open.size());
            // If no screen is open, the count above guarantees a layer without children, so back()
            // isn't called on an empty list.
            for (const auto& skin : layer.children()) EXPECT_EQ(skin->visible(), skin->name() == open.back());
        };
        for (const std::string& id : screens) {
            game.modules.open(id);
            open.push_back(id);
            expectLast();
        }
        for (const std::string& id : closing) {
            game.modules.close(id);
            std::erase(open, id);
            expectLast();
        }
    } while (std::ranges::next_permutation(closing).found);
}

namespace {
struct Store final : OpenedWith<int, PopUpModuleControl> {
    explicit Store(std::string& events)
        : OpenedWith({"Store", rt::library().skin("assets.MessageTipsBoxSkin")}), events(events) {}
    void onOpen() override {
        events += fmt::format("open({}) ", data() ? std::to_string(*data()) : "");
        // Runs when this opening ends: when the store closes, or when new data opens it again
        // while it is shown.
        openScope_.atEnd([this] { events += "end "; });
    }
    void onClose() override { events += "close "; }
    std::string& events;
};
}  // namespace

TEST(OpenedWith, ProvidesTheDataOfTheLastOpen) {
    Screens game;
    Store store(game.events);
    const auto open = [&](const std::any& data, bool returning = false) {
        store.setData(data);
        store.show(returning);
        return game.after(1);
    };
    EXPECT_EQ(open(3), "open(3) +Store ");
    EXPECT_EQ(open({}), "") << "already open";
    // New data reopens a store that is already shown: the scope of the first opening ends and
    // onOpen() runs again, but there is no second "+Store ".
    EXPECT_EQ(open(4), "end open(4) ");
    game.popLayer.closeAll();
    EXPECT_FALSE(store.isShown());
    EXPECT_EQ(game.after(1), "end close -Store ");
    // On a return without data, the store gets the data of its last opening, here 4.
    EXPECT_EQ(open({}, true), "open(4) +Store ") << "the user comes back";
    store.hide();
    EXPECT_EQ(game.after(1), "end close -Store ");
    // A value that isn't an int counts as no data, and the earlier 4 must not appear in its place.
    EXPECT_EQ(open(std::string("no number")), "open() +Store ");
}
