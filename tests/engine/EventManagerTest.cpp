/*
 * Checks that an event reaches just the handlers added for its target and type, and that runtime
 * events such as clicks arrive through the same addEvent call. Handlers append to a string or
 * raise a counter, which the expectations then read.
 */
#include "engine/TestEngine.h"

#include <gtest/gtest.h>

using namespace korvale;

TEST(Events, ReachTheHandlersOfTheirTargetAndType) {
    TestEngine game;
    EventManager& events = game.director.events;
    std::string calls;
    const auto record = [&](std::string name) {
        return EventManager::Handler::of(
            [&calls, name](const BaseEvent& e) { calls += name + e.data<std::string>() + ' '; });
    };
    // Nothing is added for other, so the dispatch of "3" must leave no trace.
    auto list = TestEngine::plate(1, 1), other = TestEngine::plate(1, 1);
    const auto a = record("a");
    events.addEvent(game.director, "FRESH_COPY", a);
    // Adding the same handler again has no effect: it runs once per dispatch, and one removeEvent
    // takes it away.
    events.addEvent(game.director, "FRESH_COPY", a);
    events.addEvent(*list, "FRESH_COPY", record("list"));
    events.dispatchEventWith(game.director, "FRESH_COPY", std::string("1"));
    events.dispatchEventWith(*list, "FRESH_COPY", std::string("2"));
    events.dispatchEventWith(*other, "FRESH_COPY", std::string("3"));
    EXPECT_EQ(calls, "a1 list2 ");

    events.removeEvent(game.director, "FRESH_COPY", a);
    EXPECT_FALSE(events.hasEvent(game.director, "FRESH_COPY"));
    EXPECT_TRUE(events.hasEvent(*list, "FRESH_COPY"));
    events.removeEvent(*list, "FRESH_COPY");
    EXPECT_FALSE(events.hasEvent(*list, "FRESH_COPY"));
}

TEST(Events, RuntimeEventsAreForwardedFromTheTarget) {
    TestEngine game;
    EventManager& events = game.director.events;
    int clicks = 0, sizes = 0;
    auto button = TestEngine::plate(100, 100);
    game.director.addToLayer(layer::top, button);
    const auto count = EventManager::Handler::of([&](const BaseEvent& e) {
        EXPECT_EQ(e.data<rt::PointerEvent*>()->target, button.get());
        ++clicks;
    });
    events.addEvent(*button, "click", count);
    events.addEvent(game.director, "stageResize", EventManager::Handler::of([&](auto&) { ++sizes; }));
    // An event dispatched by hand under the name of a runtime event doesn't reach count, which
    // expects a PointerEvent pointer as data.
    events.dispatchEventWith(*button, "click");
    EXPECT_EQ(clicks, 0);
    game.click(50, 50);
    EXPECT_EQ(clicks, 1);
    events.removeEvent(*button, "click", count);
    game.click(50, 50);
    EXPECT_EQ(clicks, 1);
    game.stage.resize(800, 600);
    EXPECT_EQ(sizes, 1);
    // The director takes stageResize above but refuses click.
    EXPECT_THROW(events.addEvent(game.director, "click", count), std::runtime_error);
}
