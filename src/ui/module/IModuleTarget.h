#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Scope.h"
#include "runtime/display/DisplayObject.h"

#include <functional>

namespace korvale {

// How panels come and go; what does so with them is of the design's size too, at its origin.
namespace zoom {
inline constexpr double inTime = 0.37, outTime = 0.3;
void in(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd = {});
void out(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd = {});
}  // namespace zoom

// A panel that the pop-up layer can show. It may be destroyed at any time, also while it moves.
class IModuleTarget {
public:
    virtual ~IModuleTarget() = default;

    virtual rt::DisplayObject& target() = 0;  // of the design's size, at its origin
    // What stands behind it in place of the dimmer, and doesn't zoom. Several panels may share one; the newest has it.
    virtual rt::DisplayObject* backdrop() { return nullptr; }
    virtual rt::Nanos inputBlockedFor() const { return rt::Millis{370}; }  // from its opening on
    virtual bool survivesScreenChange() const { return false; }            // only the player closes it
    virtual void onTargetShow() {}                                         // it has zoomed in
    virtual void onTargetLeave() {}                                        // it begins to close
    virtual void onTargetHide() {}                                         // it has zoomed out and is off its layer

private:
    friend class PopLayerManager;
    rt::Scope standing_;  // its ground
    rt::Scope open_;      // its place among the open panels
    rt::Scope motion_;    // the zoom under way, with what that holds
    bool opened_ = false, closing_ = false;
};

}  // namespace korvale
