#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/DisplayObject.h"

namespace korvale {

// A panel that the pop-up layer can show. It may be destroyed at any time, also while it moves.
class IModuleTarget {
public:
    virtual ~IModuleTarget() = default;

    virtual rt::DisplayObject& target() = 0;  // of the design's size, at its origin
    virtual void onTargetShow() {}            // it has zoomed in
    virtual void onTargetLeave() {}           // it begins to close
    virtual void onTargetHide() {}            // it has zoomed out and is off its layer

private:
    friend class PopLayerManager;
    rt::Scope open_;    // its place among the open panels
    rt::Scope motion_;  // the zoom under way, with what that holds
    bool opened_ = false, closing_ = false;
};

}  // namespace korvale
