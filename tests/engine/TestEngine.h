#pragma once

#include "engine/Director.h"
#include "runtime/TestRuntime.h"

// The engine on a runtime for tests, with the game's four layers.
struct TestEngine : TestRuntime {
    korvale::Director director{stage, frames};

    explicit TestEngine(int width = 1280, int height = 720) {
        using namespace korvale;
        stage.resize(width, height);
        director.layers.init2d({layer::ground, layer::modules, layer::pop, layer::top});
        frames.step();
    }

    // Runs one logical frame.
    void frame() { clock.advance(rt::Nanos{1'000'000'000 / 30}), frames.step(); }

    static std::shared_ptr<rt::Shape> plate(float width, float height) {
        auto shape = rt::make<rt::Shape>();
        shape->rect({0, 0, width, height}, rt::Colour{0xFFFFFF, 1});
        return shape;
    }
};
