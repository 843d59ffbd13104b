/*
 * Builds clips and text fields in code, so that a control can be tested without a skin file, and
 * puts a finished view on the modules layer at a given place.
 */
#pragma once

#include "engine/TestEngine.h"
#include "runtime/display/Clip.h"
#include "runtime/text/TextField.h"

// The engine, for skins that the tests create.
struct TestScreen : TestEngine {
    using TestEngine::TestEngine;

    // A clip with a plate of this size.
    static std::shared_ptr<rt::Clip> clip(float width, float height, int frames = 1) {
        auto clip = rt::make<rt::Clip>(frames);
        clip->add(plate(width, height));
        return clip;
    }
    static std::shared_ptr<rt::TextField> text(std::string name, std::string_view words = "") {
        auto field = rt::make<rt::TextField>(rt::TextStyle{}, rt::Point{100, 30});
        field->setName(std::move(name));
        field->setText(words);
        return field;
    }
    template <class View>
    void show(const View& view, float x = 0, float y = 0) {
        // The layer gets a shared pointer to the view's content, so that content must already be
        // owned by one.
        director.addToLayer(korvale::layer::modules, view.content().shared_from_this());
        view.content().setPosition(x, y);
    }
};
