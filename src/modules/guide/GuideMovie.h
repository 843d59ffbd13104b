#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Clip.h"

#include <functional>
#include <memory>
#include <string>

namespace korvale {

// Plays a movie of the guide over everything else. It ends when its button "mcEnter" is pressed, or at any tap if it
// has no such button, and after the last frame of its clip "story". If the movie can't be loaded, `done` is called at
// once.
class GuideMovie {
public:
    ~GuideMovie() { remove(); }

    void show(const std::string& name, std::function<void()> done);
    void remove();  // without calling `done`

private:
    void play(const std::string& name);
    void end();

    std::shared_ptr<rt::Clip> movie_;
    std::function<void()> done_;
    rt::Scope scope_;
};

// The backdrop that hides a finished match behind the guide's lines and movies.
class GuideBackground {
public:
    ~GuideBackground() { hide(); }

    void show();
    void hide();

private:
    std::shared_ptr<rt::Container> place_ = rt::make<rt::Container>();  // on the stage before the bundle is loaded
    rt::Scope scope_;
};

}  // namespace korvale
