#include "ui/module/ModuleControl.h"

#include "data/Notifiers.h"
#include "startup/Device.h"
#include "startup/GameConfigManager.h"
#include "startup/ModuleManager.h"
#include "startup/ModuleNotifier.h"
#include "ui/Hud.h"

#include <gtest/gtest.h>

using namespace korvale;

namespace {
// Made over the message box's skin: it has a close button.
template <class Base>
struct Panel : Base {
    explicit Panel(const char* id) : Base(id) {}
    void setSkin(std::shared_ptr<rt::Clip>) override {
        this->template use<ModuleView>(rt::library().skin("assets.MessageTipsBoxSkin"));
    }
};
struct Modules : Hud {
    Device device;
    GameConfigManager config{"1.0.0"};
    ModuleManager modules;
    std::string heard;

    Modules() {
        library.define<IModule>("MainControl", [] { return std::make_unique<Panel<ModuleControl>>("Main"); });
        library.define<IModule>("HomeUserInfoBarControl",
                                [] { return std::make_unique<Panel<PopUpModuleControl>>("Bar"); });
        ModuleNotifier::e().onShowModule.connect(scope, [this](auto& id) { heard += "+" + id + " "; });
        ModuleNotifier::e().onHideModule.connect(scope, [this](auto& id) { heard += "-" + id + " "; });
    }
    std::string after(double seconds) {
        run(rt::Seconds(seconds));
        return std::exchange(heard, "");
    }
    void close() { touch(*director.getLayer(layer::modules).findPath("MessageTipsBoxSkin/closeBtn")); }
};
}  // namespace

TEST(FullScreenModule, ItsCloseButtonLeadsBack) {
    Modules game;
    Panel<FullScreenModuleControl> bag("Bag");
    bag.setSkin({});
    const auto open = [&] {
        bag.show();
        bag.show();
        return game.after(1);
    };
    EXPECT_EQ(open(), "+Bag ");
    game.close();
    EXPECT_EQ(game.after(1), "-Bag ");

    bag.setReturnModule("HomeUserInfoBarModule");
    bag.setReturnModule("StoreModule");
    open();
    game.close();
    EXPECT_EQ(game.after(2), "-Bag +Bar ");
    game.modules.close("HomeUserInfoBarModule");
    EXPECT_EQ(game.after(1), "-Bar ");
    open();
    game.close();
    EXPECT_EQ(game.after(1), "-Bag ");  // it was used

    bag.setReturnModule("StoreModule");
    bag.setReturnModule("MainModule");
    open();
    bag.hide();
    EXPECT_EQ(game.after(1), "-Bag ");
    open();
    bag.hide(true);
    open();
    game.close();
    EXPECT_EQ(game.after(1), "-Bag ");
}

TEST(FullScreenModule, AMatchIsPlayedInPlaceOfItsBackground) {
    Modules game;
    Panel<FullScreenModuleControl> bag("Bag");
    bag.setSkin({});
    bag.show();
    const rt::DisplayObject& background = game.director.getLayer(layer::ground).at(0);
    MatchNotifier::e().onPlayMatchStart.emit();
    EXPECT_FALSE(background.visible());
    MatchNotifier::e().onMatchPlayComplete.emit();
    EXPECT_TRUE(background.visible());
}

TEST(FullScreenModule, ItsBackgroundStaysUntilTheNextScreenCanHaveCome) {
    Modules game;
    rt::Container& ground = game.director.getLayer(layer::ground);
    Panel<FullScreenModuleControl> store("Store"), bag("Bag");
    store.setSkin({});
    bag.setSkin({});
    store.show();
    const rt::DisplayObject* const seen = &ground.at(0);
    store.hide();
    bag.show();
    bag.hide();  // on the way to another
    ASSERT_EQ(ground.count(), 2u);
    EXPECT_EQ(&ground.at(1), seen);
    game.after(1);
    EXPECT_EQ(ground.count(), 0u);
    bag.show();
    bag.hide();
    MatchNotifier::e().onPlayMatchStart.emit();
    EXPECT_EQ(ground.count(), 0u);
}
