#pragma once

#include "runtime/display/DisplayObject.h"
#include "runtime/display/Image.h"

namespace rt {

// Displays an image, or a part of one, at its size in design units.
class Picture final : public DisplayObject {
public:
    Picture() = default;
    explicit Picture(ImageRegion image) : image_(std::move(image)) {}

    const ImageRegion& image() const { return image_; }
    void setImage(ImageRegion image);
    // Stretches any image to this size. None: the image's own size.
    void setBox(std::optional<Point> size);
    const std::optional<Point>& box() const { return box_; }

    Rect localBounds() const override;

protected:
    void paint(Painter& painter) override;

private:
    ImageRegion image_;
    std::optional<Point> box_;
};

}  // namespace rt
