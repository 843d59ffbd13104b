#pragma once

#include "runtime/display/Shape.h"
#include "runtime/text/TextField.h"
#include "startup/StartupSequence.h"

#include <memory>

namespace korvale {

// The screen before the login screen: how far the start has come or, where it got stuck, why, and a button that tries
// again. Nothing of it needs a bundle.
class StartScreen {
public:
    explicit StartScreen(StartupSequence& road);
    ~StartScreen();

    void dress();  // with the picture of the loading panel, once that is there

private:
    void show(const StartupStep& step, double share);
    void fail(const StartupStep& step, const std::string& why);

    std::shared_ptr<rt::Container> screen_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Container> retry_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Shape> bar_ = rt::make<rt::Shape>();
    std::shared_ptr<rt::TextField> text_, reason_;
    rt::Scope scope_;
};

}  // namespace korvale
