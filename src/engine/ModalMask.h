#pragma once

#include "runtime/display/Shape.h"

#include <memory>
#include <vector>

namespace korvale {

// A dark plate over the whole picture that keeps the pointer from what lies behind. It stands right under the
// object that asked for it last; when that leaves the stage, under the one that asked before. Who asks in a layer
// beneath the others waits until those have gone.
class ModalMask {
public:
    explicit ModalMask(float alpha) { setMaskAlpha(alpha); }

    // The object must be on the stage. One that asks again becomes the last.
    void attach(rt::DisplayObject& object);
    std::size_t count() const { return objects_.size(); }

    void setMaskAlpha(float alpha);
    float maskAlpha() const { return alpha_; }
    rt::Shape& plate() const { return *plate_; }

private:
    void leave(const rt::DisplayObject& object);
    void settle();

    std::shared_ptr<rt::Shape> plate_ = rt::make<rt::Shape>();
    float alpha_ = -1;
    std::vector<rt::DisplayObject*> objects_;  // each is on the stage
    rt::Scope scope_;
};

}  // namespace korvale
