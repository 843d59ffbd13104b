#pragma once

#include "runtime/base/Scope.h"
#include "runtime/display/Image.h"
#include "runtime/gpu/Device.h"

#include <functional>

namespace rt::gpu {

class Renderer;

// An image drawn by the GPU, e.g. a 3D scene. It is used in the display list like any other image.
//
//    Canvas canvas{{.width = 1280, .height = 720, .samples = 4}, [&](Device& device) { scene.draw(device); }};
//    picture.setImage(canvas.image());
//    canvas.redraw();  // whenever the scene has changed
class Canvas {
public:
    struct Shape {
        int width = 0, height = 0;  // in pixels
        int samples = 1;
        float density = 1;
    };
    using Draw = std::function<void(Device&)>;  // called with the cleared canvas as target

    Canvas(const Shape& shape, Draw draw);
    ~Canvas();

    const ImagePtr& image() const { return image_; }
    const TexturePtr& target() const { return target_; }  // for callbacks that switch to other targets
    void redraw();                                        // in the next frame

private:
    void draw(Device& device);
    void releaseMultisampling(Device& device);

    Shape shape_;
    Draw draw_;
    ImagePtr image_;
    TexturePtr target_;
    bool stale_ = true;
    Scope scope_, deviceScope_, idleScope_;
};

}  // namespace rt::gpu
