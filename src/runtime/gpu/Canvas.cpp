#include "runtime/gpu/Canvas.h"

#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <utility>

namespace rt::gpu {

Canvas::Canvas(const Shape& shape, Draw draw)
    : shape_(shape), draw_(std::move(draw)), image_(Image::drawnByGpu(shape.width, shape.height, shape.density)) {
    Renderer::current().drawingImages.connect(scope_, [this](Device& device) { this->draw(device); });
}

Canvas::~Canvas() {
    image_->setDrawn(nullptr);
}

void Canvas::redraw() {
    stale_ = true;
    if (Stage::stands()) stage().requestDraw();
}

void Canvas::draw(Device& device) {
    if (target_ && !stale_) return;
    if (!target_) {
        lost_.end();
        device.renewed.connect(lost_, [this] {
            target_ = nullptr;
            image_->setDrawn(nullptr);
        });
        target_ = device.makeTexture(
            {.width = shape_.width, .height = shape_.height, .target = true, .samples = shape_.samples});
    }
    stale_ = false;
    device.setTarget(target_);
    device.clear({.colour = {{0, 0, 0, 0}}, .depth = 1.f, .stencil = 0});
    guarded([&] { draw_(device); });
    device.setTarget(nullptr);
    image_->setDrawn(target_);
}

}  // namespace rt::gpu
