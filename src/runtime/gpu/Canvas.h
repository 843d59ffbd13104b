#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Image.h"
#include "runtime/gpu/Device.h"

#include <functional>

namespace rt::gpu {

class Renderer;

// An image that the GPU draws itself: a scene that stands in the display list like any picture.
//
//     Canvas canvas{{.width = 1280, .height = 720, .samples = 4}, [&](Device& device) { scene.draw(device); }};
//     picture.setImage(canvas.image());
//     canvas.redraw();  // whenever the scene has moved
class Canvas {
public:
    struct Shape {
        int width = 0, height = 0;  // in pixels
        int samples = 1;
        float density = 1;
    };
    using Draw = std::function<void(Device&)>;  // on the cleared canvas

    Canvas(const Shape& shape, Draw draw);
    ~Canvas();

    const ImagePtr& image() const { return image_; }
    const TexturePtr& target() const { return target_; }  // for those who draw on others in between
    void redraw();                                        // with the next frame

private:
    void draw(Device& device);
    void rest(Device& device);

    Shape shape_;
    Draw draw_;
    ImagePtr image_;
    TexturePtr target_;
    bool stale_ = true;
    Scope scope_, lost_, resting_;
};

}  // namespace rt::gpu
