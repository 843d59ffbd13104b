/*
 * Shows one image region stretched over the rectangle from localBounds(), so drawing and bounds
 * agree, and asks for a new frame only when the image or the box really changes.
 */
#include "runtime/display/Picture.h"

#include "runtime/display/Painter.h"

#include <utility>

namespace rt {

void Picture::setImage(ImageRegion image) {
    if (image == image_) return;
    image_ = std::move(image);
    invalidate();
}

void Picture::setBox(std::optional<Point> size) {
    if (std::exchange(box_, size) != size) invalidate();
}

Rect Picture::localBounds() const {
    return box_ ? Rect{0, 0, box_->x, box_->y} : Rect{0, 0, image_.width(), image_.height()};
}

void Picture::paint(Painter& painter) {
    if (image_) painter.picture(image_, localBounds());
}

}  // namespace rt
