#pragma once

#include "runtime/base/Scope.h"
#include "runtime/base/Signal.h"

#include <set>

namespace korvale {

// Taps with modifier keys that help to develop the guide. Only debug builds create this.
class DevelopmentTaps {
public:
    DevelopmentTaps();

    rt::Signal<> levelUp;    // Alt, Control and Shift
    rt::Signal<> hideGuide;  // Alt and Shift

private:
    std::set<int> held_;
    rt::Scope scope_;
};

}  // namespace korvale
