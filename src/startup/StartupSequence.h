#pragma once

#include "runtime/base/Signal.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace korvale {

// A step of the startup, which loads something that the game needs.
struct StartupStep {
    using Done = std::function<void(const std::string& error)>;  // an empty error means success

    std::string text;     // shown to the player while the step is running
    std::string failure;  // shown when it has failed
    std::function<void(const Done&)> run;
};

// Runs the startup step by step. If a step fails, go() repeats it.
class StartupSequence {
public:
    explicit StartupSequence(std::vector<StartupStep> steps) : steps_(std::move(steps)) {}

    void go();

    rt::Signal<const StartupStep&, double> begun;  // with the completed fraction of all steps
    rt::Signal<const StartupStep&, const std::string&> failed;
    rt::Signal<> finished;

private:
    void end(const std::string& error);

    std::vector<StartupStep> steps_;
    std::size_t current_ = 0;
    std::shared_ptr<void> attempt_;  // only the current attempt can finish the step, and only once
};

}  // namespace korvale
