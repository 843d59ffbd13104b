#pragma once

#include "runtime/display/Shape.h"

#include <memory>
#include <vector>

namespace korvale {

// A dark overlay that blocks the pointer for everything behind it. The mask lies right below one of the attached
// objects: the one in the highest layer, and of several there the last.
class ModalMask {
public:
    explicit ModalMask(float alpha) { setMaskAlpha(alpha); }

    // The object must be on the stage. Attaching it again makes it the last.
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
    std::vector<rt::DisplayObject*> objects_;  // all on the stage
    rt::Scope scope_;
};

}  // namespace korvale
