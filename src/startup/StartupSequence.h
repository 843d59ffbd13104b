#pragma once

#include "runtime/base/Signal.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace korvale {

// A step of the start: something that has to be there before the game can begin.
struct StartupStep {
    using Done = std::function<void(const std::string& error)>;  // an empty error: it is there

    std::string text;     // for the player, while it lasts
    std::string failure;  // and when it has failed
    std::function<void(const Done&)> run;
};

// The start, one step after the other. It stands still at one that fails until go() is called again.
class StartupSequence {
public:
    explicit StartupSequence(std::vector<StartupStep> steps) : steps_(std::move(steps)) {}

    void go();

    rt::Signal<const StartupStep&, double> begun;  // with the share of the road that lies behind
    rt::Signal<const StartupStep&, const std::string&> failed;
    rt::Signal<> arrived;

private:
    void end(const std::string& error);

    std::vector<StartupStep> steps_;
    std::size_t at_ = 0;
    std::shared_ptr<void> attempt_;  // only its own answer counts, and only once
};

}  // namespace korvale
