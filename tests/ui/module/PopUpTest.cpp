/*
 * Checks the PopLayerManager, which zooms panels in and out above a dimmer, and the PopPanelQueue,
 * which opens them one after another. Panel records its show and hide calls in a string and
 * reports its end with closed(), after which the queue can go on. PopUps owns both managers and
 * that string, and after() lets time pass and returns what was recorded. Several tests end with a
 * click on a button of the screen below, because a dimmer or panel left behind would block it.
 */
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
    explicit Panel(std::string name, std::string& events) : name(std::move(name)), events(events) {}
    // A layer may still hold the shape, which would otherwise stay on the screen without its
    // panel.
    ~Panel() override { shape->removeFromParent(); }

    rt::DisplayObject& target() override { return *shape; }
    rt::DisplayObject* backdrop() override { return ground.get(); }
    bool survivesScreenChange() const override { return stays; }
    void onTargetShow() override { events += name + "+ "; }
    // The event is recorded first, because closed() can set off further events: in "a- b+ " the
    // second one belongs to the next panel.
    void onTargetHide() override { events += name + "- ", closed(); }
    void show() override { PopLayerManager::instance().openPanel(*this); }

    std::string name;
    std::string& events;
    std::shared_ptr<rt::Shape> shape = TestEngine::plate(1280, 720);
    // Null unless a test sets it, and then the panel has no backdrop of its own.
    std::shared_ptr<rt::Shape> ground;
    bool stays = false;
};

struct PopUps : TestEngine {
    PopLayerManager layers;
    PopPanelQueue queue;
    std::string events;

    // Returns the events of this period.
    std::string after(double seconds) {
        run(rt::Seconds(seconds));
        return std::exchange(events, "");
    }
    // Whether a touch reaches a button of the screen below.
    bool screenIsAlive() {
        int clicks = 0;
        // The button fills the screen in layer::modules, below the panels, so anything interactive
        // left above it takes the click. It is removed again because its handler refers to a local
        // variable.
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
    Panel a("a", game.events);
    game.layers.openPanel(a);
    EXPECT_TRUE(game.layers.covered());
    // Right after the call the panel is still tiny. Half a second later it must have its full size
    // and lie at the origin.
    EXPECT_LT(a.shape->scaleX(), 0.1f);
    EXPECT_EQ(game.after(0.5), "a+ ");
    EXPECT_EQ(a.shape->position(), rt::Point());
    EXPECT_FLOAT_EQ(a.shape->scaleX(), 1);
    EXPECT_EQ(MaskUtil::instance().count(), 1u);
    game.layers.closePanel(a);
    // covered() is false as soon as closePanel() returns, while "a- " comes later, when the panel
    // has zoomed out.
    EXPECT_FALSE(game.layers.covered());
    EXPECT_EQ(game.after(0.5), "a- ");
    EXPECT_EQ(MaskUtil::instance().count(), 0u);
    EXPECT_TRUE(game.screenIsAlive());
}

// Opens panel a, and calls `act` in one phase of its animation. A second later all panels are closed: then nothing may
// dim or block the screen, and each panel must have had its calls.
TEST(PopLayer, TheScreenReactsAfterAnyEventDuringAZoom) {
    const struct {
        const char* name;
        std::function<void(PopUps&, std::unique_ptr<Panel>& a, Panel& b)> act;
        std::string events[3];  // while opening, when open, while closing
    } cases[] = {
        {"closed", [](PopUps& g, auto& a, Panel&) { g.layers.closePanel(*a); }, {"a- ", "a- ", "a- "}},
        {"closed twice",
         [](PopUps& g, auto& a, Panel&) { g.layers.closePanel(*a), g.layers.closePanel(*a); },
         {"a- ", "a- ", "a- "}},
        {"flies out", [](PopUps& g, auto& a, Panel&) { g.layers.flyOut(*a); }, {"a- ", "a- ", "a- "}},
        {"opened again", [](PopUps& g, auto& a, Panel&) { g.layers.openPanel(*a); }, {"a+ a- ", "a+ a- ", "a- a+ a- "}},
        {"another opens",
         [](PopUps& g, auto&, Panel& b) { g.layers.openPanel(b); },
         {"a+ b+ a- b- ", "b+ a- b- ", "a- b+ b- "}},
        {"removed from its layer", [](PopUps&, auto& a, Panel&) { a->shape->removeFromParent(); }, {"a+ ", "", "a- "}},
        {"destroyed", [](PopUps&, auto& a, Panel&) { a.reset(); }, {"", "", ""}},
    };
    for (const auto& c : cases)
        for (int phase = 0; phase < 3; ++phase) {
            SCOPED_TRACE(fmt::format("{} in phase {}", c.name, phase));
            PopUps game;
            // A pointer, so that a case can destroy the panel while the manager still knows it.
            // Both panels are declared after game and so are destroyed before it.
            auto a = std::make_unique<Panel>("a", game.events);
            Panel b("b", game.events);
            game.layers.openPanel(*a);
            // Phase 0 acts 0.1 seconds into the opening, phase 1 on the open panel, and phase 2
            // 0.1 seconds into the closing. The events up to then are dropped, so in phase 1 the
            // first "a+ " is missing from the expected text.
            if (phase > 0) game.after(1);
            if (phase > 1) game.layers.closePanel(*a);
            game.after(0.1);
            c.act(game, a, b);
            // Joins the events of the act with those of closeAll(). If another panel opens in
            // phase 1, "b+ " comes from the act and "a- b- " from closeAll().
            std::string events = game.after(1);
            game.layers.closeAll();
            events += game.after(1);
            EXPECT_EQ(events, c.events[phase]);
            EXPECT_FALSE(game.layers.covered());
            EXPECT_EQ(MaskUtil::instance().count(), 0u);
            EXPECT_TRUE(game.screenIsAlive());
        }
}

TEST(PopLayer, TheDimmerStaysBetweenConsecutivePanels) {
    PopUps game;
    Panel a("a", game.events), b("b", game.events);
    a.closeCallback = [&] { game.layers.openPanel(b); };
    game.layers.openPanel(a);
    game.after(1);
    game.layers.closePanel(a);
    const rt::DisplayObject& dimmer = MaskUtil::instance().plate();
    // The small steps would reveal a gap in which the dimmer is off the stage. The loop ends when
    // the callback of a has opened b.
    while (!game.layers.isOpen(b)) {
        EXPECT_TRUE(dimmer.onStage());
        game.after(0.01);
    }
    EXPECT_TRUE(dimmer.onStage());
    // It must not have begun to fade between the two panels.
    EXPECT_EQ(dimmer.alpha(), 1);
}

// After the last panel, a copy of the dimmer fades out and lets touches through. If another panel opens at once, there
// is only the dimmer.
TEST(PopLayer, TheDimmerFadesOutAfterTheLastPanel) {
    for (const bool another : {false, true}) {
        PopUps game;
        Panel a("a", game.events), b("b", game.events);
        if (another) a.closeCallback = [&] { game.layers.openPanel(b); };
        game.layers.openPanel(a);
        game.after(1);
        game.layers.closePanel(a);
        while (a.shape->onStage()) game.after(0.01);
        const rt::Container& top = game.director.getLayer(layer::top);
        // The copy is recognized by being wider than the design's 1280 units and taking no input.
        const auto isFadingDimmer = [](auto& each) { return each->width() > 1280 && !each->isInteractive(); };
        const auto fading = std::ranges::find_if(top.children(), isFadingDimmer);
        // A copy must exist exactly if no other panel opens.
        ASSERT_EQ(fading == top.children().end(), another);
        if (another) continue;
        // The loop above stopped within a step of 0.01 seconds after the panel left the stage, so
        // the copy has hardly begun to fade. 0.3 seconds later it must be gone.
        EXPECT_GT((*fading)->alpha(), 0.5f);
        EXPECT_TRUE(game.screenIsAlive());
        game.after(0.3);
        EXPECT_TRUE(std::ranges::none_of(top.children(), isFadingDimmer));
    }
}

// Panel a is open, and b opens in front of it with the same backdrop. Then one of them closes.
TEST(PopLayer, PanelsShareTheirBackdrop) {
    const struct {
        const char* name;
        std::function<void(PopUps&, std::unique_ptr<Panel>& a, std::unique_ptr<Panel>& b)> act;
        bool underA;  // otherwise under b
    } cases[] = {
        {"the newest closes", [](PopUps& g, auto&, auto& b) { g.layers.closePanel(*b); }, true},
        {"the older closes", [](PopUps& g, auto& a, auto&) { g.layers.closePanel(*a); }, false},
        {"the newest is removed", [](PopUps&, auto&, auto& b) { b->shape->removeFromParent(); }, true},
        {"the newest is destroyed", [](PopUps&, auto&, auto& b) { b.reset(); }, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        PopUps game;
        auto a = std::make_unique<Panel>("a", game.events), b = std::make_unique<Panel>("b", game.events);
        // Both panels name the same shape, which can have just one place in the layer. The manager
        // must move it when the panel above it goes.
        const auto ground = a->ground = b->ground = TestEngine::plate(1280, 720);
        game.layers.openPanel(*a);
        game.layers.openPanel(*b);
        game.after(1);
        EXPECT_FALSE(MaskUtil::instance().plate().onStage()) << "the backdrop replaces it";
        c.act(game, a, b);
        game.after(1);
        const rt::Container& layer = game.director.getLayer(layer::pop);
        const rt::Shape& above = *(c.underA ? a : b)->shape;
        ASSERT_EQ(ground->parent(), &layer);
        // The backdrop must lie directly below the remaining panel, with nothing between them.
        EXPECT_EQ(layer.indexOf(*ground) + 1, layer.indexOf(above));
        game.layers.closeAll();
        game.after(1);
        EXPECT_FALSE(ground->onStage());
        EXPECT_TRUE(game.screenIsAlive());
    }
}

// A reward may appear at the moment when another screen opens.
TEST(PopLayer, RewardsSurviveAChangeOfScreens) {
    PopUps game;
    Panel list("list", game.events), reward("reward", game.events);
    reward.stays = true;
    game.layers.openPanel(list);
    game.layers.openPanel(reward);
    // closeAll() passes over the reward because survivesScreenChange() is true for it. The list is
    // closed before its zoom has ended, so it gets "list- " without a "list+ ".
    game.layers.closeAll();
    EXPECT_EQ(game.after(1), "list- reward+ ");
    game.layers.closePanel(reward);
    EXPECT_EQ(game.after(1), "reward- ");
    EXPECT_TRUE(game.screenIsAlive());
}

// A box covers panels that open later, and blocks their input.
TEST(PopLayer, PanelsBehindABoxGetNoTouches) {
    PopUps game;
    Panel box("box", game.events), panel("panel", game.events);
    box.shape->setInteractive(false);  // a touch beside the box
    int touches = 0;
    panel.shape->clicked.connect(game.scope, [&](auto&) { ++touches; });
    // The box opens first but on layer::top, which lies above layer::pop, where panels go by
    // default.
    game.layers.openPanel(box, layer::top);
    game.layers.openPanel(panel);
    game.after(1);
    // The box itself lets this click through, so something behind it has to keep the click from
    // the panel.
    game.click(640, 360);
    EXPECT_EQ(touches, 0);
    game.layers.closePanel(box);
    game.after(1);
    game.click(640, 360);
    EXPECT_EQ(touches, 1);
}

TEST(PopPanelQueue, ShowsOneAfterAnother) {
    PopUps game;
    game.queue.popComplete.connect(game.scope, [&] { game.events += "complete "; });
    game.queue.popSingleComplete.connect(game.scope, [&] { game.events += "run "; });
    auto a = std::make_shared<Panel>("a", game.events), b = std::make_shared<Panel>("b", game.events);
    game.queue.add(a);
    game.queue.addDeferred(b);
    game.queue.run();
    // "run " comes once for each run and not for each panel: with both a and c in the queue below,
    // there is still a single one.
    EXPECT_EQ(game.after(1), "run a+ ");
    // Frees b for the queue. The second call finds nothing left to release and returns false.
    EXPECT_TRUE(game.queue.releaseDeferred());
    EXPECT_FALSE(game.queue.releaseDeferred());
    EXPECT_EQ(game.after(1), "run ");  // panel a is still open
    game.layers.closeAll();
    // Panel b follows without another run(), and "complete " waits until b has closed too.
    EXPECT_EQ(game.after(1), "a- b+ ");
    game.layers.closeAll();
    EXPECT_EQ(game.after(1), "b- complete ");

    auto c = std::make_shared<Panel>("c", game.events);
    // A panel that was already shown can be queued again.
    game.queue.add(a);
    game.queue.add(c);
    game.queue.run();
    EXPECT_EQ(game.after(1), "run a+ ");
    // Closing a single panel moves the queue on just as closeAll() does.
    game.layers.closePanel(*a);
    EXPECT_EQ(game.after(1), "a- c+ ");
}

TEST(PopPanelQueue, OpensTheNextScreenAfterTheLastPanel) {
    struct Leading : Panel {
        using Panel::Panel;
        void onTargetHide() override {
            // Set before Panel::onTargetHide(), because closed() in there lets the queue go on.
            // The name is copied, as the panel may be gone when the function runs, while events
            // refers to the string of the fixture, which lives longer.
            PopPanelQueue::instance().setNextScreen([&events = events, to = name] {
                events += "to " + to + " ";
                PopLayerManager::instance().closeAll();
            });
            Panel::onTargetHide();
        }
    };
    PopUps game;
    for (const char* name : {"a", "b"}) game.queue.add(std::make_shared<Leading>(name, game.events));
    game.queue.add(std::make_shared<Panel>("c", game.events));
    game.queue.run();
    // Both a and b set a next screen. The later one replaces the earlier, and it waits until c,
    // which sets none, has closed: "c- to b ".
    for (const char* events : {"a+ ", "a- b+ ", "b- c+ ", "c- to b "}) {
        EXPECT_EQ(game.after(1), events);
        game.layers.closeAll();
    }
    game.queue.run();
    EXPECT_EQ(game.after(1), "") << "the next screen is only opened once";
}

TEST(PopPanelQueue, SkipsPanelsThatCantBeShown) {
    struct Broken : IPopPanel {
        // The exception must neither reach the test nor stop the queue, which goes on to panel a.
        void show() override { throw std::runtime_error("it has no skin"); }
    };
    PopUps game;
    game.queue.add(std::make_shared<Broken>());
    game.queue.add(std::make_shared<Panel>("a", game.events));
    game.queue.run();
    EXPECT_EQ(game.after(1), "a+ ");
    game.layers.closeAll();
}
