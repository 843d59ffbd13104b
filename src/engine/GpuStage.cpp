#include "engine/GpuStage.h"

#include "engine/Design.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <utility>

namespace korvale {

GpuStage::GpuStage(rt::Container& layer)
    : tree_(rt::gpu::Renderer::current().device()),
      canvas_({.width = int(design::width), .height = int(design::height)},
              [this](rt::gpu::Device&) { tree_.draw(std::exchange(seconds_, 0), canvas_.target()); }),
      picture_(rt::make<rt::Picture>(canvas_.image())) {
    tree_.stage.reSize(design::width, design::height);
    layer.add(picture_);
    rt::frames().motion.connect(scope_, [this](double seconds) {
        const bool shows = tree_.stage.numChildren() > 0, gone = std::exchange(shows_, shows) && !shows;
        seconds_ = shows ? seconds_ + seconds : 0;
        if (shows || gone) canvas_.redraw();
    });
    picture_->pressed.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.press(pointer()); });
    picture_->released.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.release(pointer()); });
    picture_->moved.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.move(pointer()); });
    picture_->left.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.leave(); });
}

GpuStage::~GpuStage() {
    picture_->removeFromParent();
}

rt::Point GpuStage::pointer() const {
    return picture_->toOwn(rt::stage().pointer());
}

}  // namespace korvale
