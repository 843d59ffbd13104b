/*
 * Draws into a texture of its own when the renderer's drawingImages signal comes and redraw() has
 * marked the image stale, then hands the texture to image_. A multisampled target is swapped for a
 * plain copy after a second without drawing, and made again when next needed.
 */
#include "runtime/gpu/Canvas.h"

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <utility>

namespace rt::gpu {

Canvas::Canvas(const Shape& shape, Draw draw)
    : shape_(shape), draw_(std::move(draw)), image_(Image::drawnByGpu(shape.width, shape.height, shape.density)) {
    Renderer::current().drawingImages.connect(scope_, [this](Device& device) { this->draw(device); });
}

Canvas::~Canvas() {
    image_->setTexture(nullptr);
}

void Canvas::redraw() {
    stale_ = true;
    if (Stage::exists()) stage().requestDraw(image_.get());
}

void Canvas::draw(Device& device) {
    if (!stale_) return;
    if (!target_) {
        // Ends the connection made for an earlier target, so that handlers don't pile up.
        deviceScope_.end();
        device.restored.connect(deviceScope_, [this] {
            target_ = nullptr;
            stale_ = true;
            image_->setTexture(nullptr);
        });
        target_ = device.makeTexture(
            {.width = shape_.width, .height = shape_.height, .target = true, .samples = shape_.samples});
    }
    // Cleared before the callback, so that a redraw() from inside it still counts for the next
    // frame.
    stale_ = false;
    device.setTarget(target_);
    device.clear({.colour = {{0, 0, 0, 0}}, .depth = 1.f, .stencil = 0});
    guarded([&] { draw_(device); });
    device.setTarget(nullptr);
    image_->setTexture(target_);
    // Cancels the pending release, so the second starts again with each drawing.
    idleScope_.end();
    if (shape_.samples > 1)
        frames().after(idleScope_, std::chrono::seconds(1), [this, &device] { releaseMultisampling(device); });
}

// Multisampling and depth buffers take eight times the memory of the picture. While the scene is static, only the
// picture is kept.
void Canvas::releaseMultisampling(Device& device) {
    if (device.lost() || !target_) return;
    const PixelRect area{0, 0, shape_.width, shape_.height};
    const TexturePtr picture = device.makeTexture({.width = shape_.width, .height = shape_.height});
    device.copy(*target_, {0, 0, area}, *picture, {0, 0, area});
    image_->setTexture(picture);
    target_ = nullptr;
}

}  // namespace rt::gpu
