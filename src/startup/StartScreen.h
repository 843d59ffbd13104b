#pragma once

#include "runtime/display/Shape.h"
#include "runtime/text/TextField.h"
#include "startup/StartupSequence.h"

#include <memory>

namespace korvale {

// The screen before the login screen: shows the progress of the startup or, after an error, its reason and a retry
// button. Works without any bundle.
class StartScreen {
public:
    explicit StartScreen(StartupSequence& startup);
    ~StartScreen();

    void showBackground();  // after the loading panel's bundle has been loaded

private:
    void show(const StartupStep& step, double progress);
    void fail(const StartupStep& step, const std::string& error);

    std::shared_ptr<rt::Container> screen_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Container> retry_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Shape> bar_ = rt::make<rt::Shape>();
    std::shared_ptr<rt::TextField> text_, reason_;
    const StartupStep* damaged_ = nullptr;  // the last step that failed because of a damaged or missing file
    rt::Scope scope_;
};

}  // namespace korvale
