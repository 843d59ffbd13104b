#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Scope.h"
#include "runtime/display/DisplayObject.h"

#include <functional>

namespace korvale {

// The animations with which panels open and close. Animated objects must have the design's size and position 0, 0.
namespace zoom {
inline constexpr double inTime = 0.37, outTime = 0.3;
void in(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd = {});
void out(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd = {});
}  // namespace zoom

// A panel that PopLayerManager can show. It may be destroyed at any time, even during an animation.
class IModuleTarget {
public:
    virtual ~IModuleTarget() = default;

    virtual rt::DisplayObject& target() = 0;  // has the design's size, at position 0, 0
    // An object behind the panel instead of the dimmer; it doesn't zoom. If several panels share one, it is behind the
    // newest.
    virtual rt::DisplayObject* backdrop() { return nullptr; }
    virtual rt::Nanos inputBlockedFor() const { return rt::Millis{370}; }  // after opening
    virtual bool survivesScreenChange() const { return false; }            // if so, only the user closes it
    virtual void onTargetShow() {}                                         // the opening animation has ended
    virtual void onTargetLeave() {}                                        // the closing animation begins
    virtual void onTargetHide() {}  // the closing animation has ended, and the panel is off the stage

private:
    friend class PopLayerManager;
    rt::Scope backdropScope_;  // keeps the backdrop
    rt::Scope listedScope_;    // keeps the entry in the list of open panels
    rt::Scope motionScope_;    // the current animation
    bool opened_ = false, closing_ = false;
};

}  // namespace korvale
