#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <functional>
#include <map>
#include <memory>

namespace rt {
class Clip;
}

namespace korvale {

// The movie that says how the training of a player went, over the whole screen.
class PlayerUpgradeEffect : public rt::Current<PlayerUpgradeEffect> {
public:
    enum Kind { UPTYPE_LV = 1, UPTYPE_STAR_SUCCESS, UPTYPE_STAGE, UPTYPE_STAR_FAILURE, UPTYPE_EVOLVE };

    ~PlayerUpgradeEffect() { clear(); }
    static PlayerUpgradeEffect& instance() { return current(); }

    // Its last picture stays, above the panel that `done` may open, until clear().
    void play(rt::Scope& scope, Kind kind, std::function<void()> done);
    void clear();

private:
    void end();

    std::map<Kind, std::shared_ptr<rt::Clip>> movies_;
    rt::Signal<> done_;
};

}  // namespace korvale
