/*
 * Refuses clicks while a shared timer runs, which `gap` watches without keeping it alive.
 */
#include "ui/control/ClickGap.h"

#include "runtime/Frames.h"

#include <memory>

namespace korvale {
namespace {

constexpr rt::Millis clickGap{500};

std::weak_ptr<rt::Cancellable> gap;  // expires with the timer

}  // namespace

bool acceptClick() {
    // A refused click doesn't extend the gap.
    if (!gap.expired()) return false;
    startClickGap();
    return true;
}

void startClickGap() {
    static rt::Scope scope;
    gap = rt::frames().after(scope, clickGap, [] {});
}

}  // namespace korvale
