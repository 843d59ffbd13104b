#include "engine/TestEngine.h"
#include "ui/MaskUtil.h"
#include "ui/module/PopLayerManager.h"
#include "ui/module/PopPanelQueue.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <stdexcept>

using namespace korvale;

namespace {
struct Panel : IModuleTarget, IPopPanel {
    explicit Panel(std::string name, std::string& heard) : name(std::move(name)), heard(heard) {}
    ~Panel() override { shape->removeFromParent(); }

    rt::DisplayObject& target() override { return *shape; }
    rt::DisplayObject* backdrop() override { return stands.get(); }
    bool survivesScreenChange() const override { return stays; }
    void onTargetShow() override { heard += name + "+ "; }
    void onTargetHide() override { heard += name + "- ", closed(); }
    void show() override { PopLayerManager::instance().openPanel(*this); }

    std::string name;
    std::string& heard;
    std::shared_ptr<rt::Shape> shape = TestEngine::plate(1280, 720);
    std::shared_ptr<rt::Shape> stands;
    bool stays = false;
};

struct PopUps : TestEngine {
    PopLayerManager layers;
    PopPanelQueue queue;
    std::string heard;

    // What is heard until then.
    std::string after(double seconds) {
        run(rt::Seconds(seconds));
        return std::exchange(heard, "");
    }
    // Whether a touch reaches a button of the screen below.
    bool screenIsAlive() {
        int clicks = 0;
        auto button = plate(1280, 720);
        button->clicked.connect(scope, [&](auto&) { ++clicks; });
        director.addToLayer(layer::modules, button);
        click(640, 360);
        director.removeToLayer(layer::modules, *button);
        return clicks == 1;
    }
};
}  // namespace

TEST(PopLayer, ZoomsInAndOutOverTheDimmer) {
    PopUps game;
    Panel a("a", game.heard);
    game.layers.openPanel(a);
    EXPECT_TRUE(game.layers.covered());
    EXPECT_LT(a.shape->scaleX(), 0.1f);
    EXPECT_EQ(game.after(0.5), "a+ ");
    EXPECT_EQ(a.shape->position(), rt::Point());
    EXPECT_FLOAT_EQ(a.shape->scaleX(), 1);
    EXPECT_EQ(MaskUtil::instance().count(), 1u);
    game.layers.closePanel(a);
    EXPECT_FALSE(game.layers.covered());
    EXPECT_EQ(game.after(0.5), "a- ");
    EXPECT_EQ(MaskUtil::instance().count(), 0u);
    EXPECT_TRUE(game.screenIsAlive());
}

// Panel a is opened; at one phase of its zoom something happens; a second later all is closed, nothing dims or
// blocks the screen, and each hide had its time.
TEST(PopLayer, TheScreenIsAliveWhateverHappensDuringAZoom) {
    const struct {
        const char* name;
        std::function<void(PopUps&, std::unique_ptr<Panel>& a, Panel& b)> act;
        std::string heard[3];  // in the zoom in, when it stands, in the zoom out
    } cases[] = {
        {"closed", [](PopUps& g, auto& a, Panel&) { g.layers.closePanel(*a); }, {"a- ", "a- ", "a- "}},
        {"closed twice",
         [](PopUps& g, auto& a, Panel&) { g.layers.closePanel(*a), g.layers.closePanel(*a); },
         {"a- ", "a- ", "a- "}},
        {"flies out", [](PopUps& g, auto& a, Panel&) { g.layers.flyOut(*a); }, {"a- ", "a- ", "a- "}},
        {"opened again", [](PopUps& g, auto& a, Panel&) { g.layers.openPanel(*a); }, {"a+ a- ", "a+ a- ", "a- a+ a- "}},
        {"another comes",
         [](PopUps& g, auto&, Panel& b) { g.layers.openPanel(b); },
         {"a+ b+ a- b- ", "b+ a- b- ", "a- b+ b- "}},
        {"taken off its layer", [](PopUps&, auto& a, Panel&) { a->shape->removeFromParent(); }, {"a+ ", "", "a- "}},
        {"destroyed", [](PopUps&, auto& a, Panel&) { a.reset(); }, {"", "", ""}},
    };
    for (const auto& c : cases)
        for (int phase = 0; phase < 3; ++phase) {
            SCOPED_TRACE(fmt::format("{} in phase {}", c.name, phase));
            PopUps game;
            auto a = std::make_unique<Panel>("a", game.heard);
            Panel b("b", game.heard);
            game.layers.openPanel(*a);
            if (phase > 0) game.after(1);
            if (phase > 1) game.layers.closePanel(*a);
            game.after(0.1);
            c.act(game, a, b);
            std::string heard = game.after(1);
            game.layers.closeAll();
            heard += game.after(1);
            EXPECT_EQ(heard, c.heard[phase]);
            EXPECT_FALSE(game.layers.covered());
            EXPECT_EQ(MaskUtil::instance().count(), 0u);
            EXPECT_TRUE(game.screenIsAlive());
        }
}

TEST(PopLayer, TheDarkStaysBetweenTwoPanelsThatFollowEachOther) {
    PopUps game;
    Panel a("a", game.heard), b("b", game.heard);
    a.closeCallback = [&] { game.layers.openPanel(b); };
    game.layers.openPanel(a);
    game.after(1);
    game.layers.closePanel(a);
    const rt::DisplayObject& dark = MaskUtil::instance().plate();
    while (!game.layers.isOpen(b)) {
        EXPECT_TRUE(dark.onStage());
        game.after(0.01);
    }
    EXPECT_TRUE(dark.onStage());
    EXPECT_EQ(dark.alpha(), 1);
}

// The dark that the last panel leaves fades while the screen takes touches again. Under a panel that follows at once
// there is only the dimmer.
TEST(PopLayer, TheDarkFadesWhenTheLastPanelHasGone) {
    for (const bool another : {false, true}) {
        PopUps game;
        Panel a("a", game.heard), b("b", game.heard);
        if (another) a.closeCallback = [&] { game.layers.openPanel(b); };
        game.layers.openPanel(a);
        game.after(1);
        game.layers.closePanel(a);
        while (a.shape->onStage()) game.after(0.01);
        const rt::Container& top = game.director.getLayer(layer::top);
        const auto isDusk = [](auto& each) { return each->width() > 1280 && !each->isInteractive(); };
        const auto dusk = std::ranges::find_if(top.children(), isDusk);
        ASSERT_EQ(dusk == top.children().end(), another);
        if (another) continue;
        EXPECT_GT((*dusk)->alpha(), 0.5f);
        EXPECT_TRUE(game.screenIsAlive());
        game.after(0.3);
        EXPECT_TRUE(std::ranges::none_of(top.children(), isDusk));
    }
}

// Panel a stands on the ground, b comes in front of it on the same one; then one of them goes.
TEST(PopLayer, PanelsShareTheirGround) {
    const struct {
        const char* name;
        std::function<void(PopUps&, std::unique_ptr<Panel>& a, std::unique_ptr<Panel>& b)> act;
        bool underA;  // or under b
    } cases[] = {
        {"the newest closes", [](PopUps& g, auto&, auto& b) { g.layers.closePanel(*b); }, true},
        {"the older closes", [](PopUps& g, auto& a, auto&) { g.layers.closePanel(*a); }, false},
        {"the newest is taken away", [](PopUps&, auto&, auto& b) { b->shape->removeFromParent(); }, true},
        {"the newest is destroyed", [](PopUps&, auto&, auto& b) { b.reset(); }, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        PopUps game;
        auto a = std::make_unique<Panel>("a", game.heard), b = std::make_unique<Panel>("b", game.heard);
        const auto ground = a->stands = b->stands = TestEngine::plate(1280, 720);
        game.layers.openPanel(*a);
        game.layers.openPanel(*b);
        game.after(1);
        EXPECT_FALSE(MaskUtil::instance().plate().onStage()) << "the ground stands for it";
        c.act(game, a, b);
        game.after(1);
        const rt::Container& layer = game.director.getLayer(layer::pop);
        const rt::Shape& above = *(c.underA ? a : b)->shape;
        ASSERT_EQ(ground->parent(), &layer);
        EXPECT_EQ(layer.indexOf(*ground) + 1, layer.indexOf(above));
        game.layers.closeAll();
        game.after(1);
        EXPECT_FALSE(ground->onStage());
        EXPECT_TRUE(game.screenIsAlive());
    }
}

// A reward may open in the moment in which another screen comes.
TEST(PopLayer, WhatThePlayerMustSeeOutlivesAChangeOfScreens) {
    PopUps game;
    Panel list("list", game.heard), reward("reward", game.heard);
    reward.stays = true;
    game.layers.openPanel(list);
    game.layers.openPanel(reward);
    game.layers.closeAll();
    EXPECT_EQ(game.after(1), "list- reward+ ");
    game.layers.closePanel(reward);
    EXPECT_EQ(game.after(1), "reward- ");
    EXPECT_TRUE(game.screenIsAlive());
}

// A box lies over whatever opens later, and keeps the pointer from it.
TEST(PopLayer, APanelThatOpensBeneathABoxWaitsForIt) {
    PopUps game;
    Panel box("box", game.heard), panel("panel", game.heard);
    box.shape->setInteractive(false);  // a touch beside the box
    int touches = 0;
    panel.shape->clicked.connect(game.scope, [&](auto&) { ++touches; });
    game.layers.openPanel(box, layer::top);
    game.layers.openPanel(panel);
    game.after(1);
    game.click(640, 360);
    EXPECT_EQ(touches, 0);
    game.layers.closePanel(box);
    game.after(1);
    game.click(640, 360);
    EXPECT_EQ(touches, 1);
}

TEST(PopPanelQueue, ShowsOneAfterAnother) {
    PopUps game;
    game.queue.popComplete.connect(game.scope, [&] { game.heard += "complete "; });
    game.queue.popSingleComplete.connect(game.scope, [&] { game.heard += "run "; });
    auto a = std::make_shared<Panel>("a", game.heard), b = std::make_shared<Panel>("b", game.heard);
    game.queue.add(a);
    game.queue.addDeferred(b);
    game.queue.run();
    EXPECT_EQ(game.after(1), "run a+ ");
    EXPECT_TRUE(game.queue.releaseDeferred());
    EXPECT_FALSE(game.queue.releaseDeferred());
    EXPECT_EQ(game.after(1), "run ");  // the first is still up
    game.layers.closeAll();
    EXPECT_EQ(game.after(1), "a- b+ ");
    game.layers.closeAll();
    EXPECT_EQ(game.after(1), "b- complete ");

    auto c = std::make_shared<Panel>("c", game.heard);
    game.queue.add(a);
    game.queue.add(c);
    game.queue.run();
    EXPECT_EQ(game.after(1), "run a+ ");
    game.layers.closePanel(*a);
    EXPECT_EQ(game.after(1), "a- c+ ");
}

TEST(PopPanelQueue, WhoGoesElsewhereSeesWhatWaitsFirst) {
    struct Leading : Panel {
        using Panel::Panel;
        void onTargetHide() override {
            PopPanelQueue::instance().setNextScreen([&told = heard, to = name] {
                told += "to " + to + " ";
                PopLayerManager::instance().closeAll();
            });
            Panel::onTargetHide();
        }
    };
    PopUps game;
    for (const char* name : {"a", "b"}) game.queue.add(std::make_shared<Leading>(name, game.heard));
    game.queue.add(std::make_shared<Panel>("c", game.heard));
    game.queue.run();
    for (const char* heard : {"a+ ", "a- b+ ", "b- c+ ", "c- to b "}) {
        EXPECT_EQ(game.after(1), heard);
        game.layers.closeAll();
    }
    game.queue.run();
    EXPECT_EQ(game.after(1), "") << "he goes once";
}

TEST(PopPanelQueue, APanelThatCantBeShownHoldsUpNobody) {
    struct Broken : IPopPanel {
        void show() override { throw std::runtime_error("it has no skin"); }
    };
    PopUps game;
    game.queue.add(std::make_shared<Broken>());
    game.queue.add(std::make_shared<Panel>("a", game.heard));
    game.queue.run();
    EXPECT_EQ(game.after(1), "a+ ");
    game.layers.closeAll();
}
