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
              [this](rt::gpu::Device&) { tree_.draw(canvas_.target()); }),
      picture_(rt::make<rt::Picture>(canvas_.image())) {
    tree_.stage.reSize(design::width, design::height);
    layer.add(picture_);
    startFrameUpdate();
    picture_->pressed.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.press(pointer()); });
    picture_->released.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.release(pointer()); });
    picture_->moved.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.move(pointer()); });
    picture_->left.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.leave(); });
}

void GpuStage::startFrameUpdate() {
    constexpr int afterAllWhoMoveNodes = -10;
    frames_.end();
    rt::frames().motion.connect(
        frames_,
        [this](double seconds) {
            tree_.advance(seconds);
            const bool shows = tree_.stage.numChildren() > 0, gone = std::exchange(shows_, shows) && !shows;
            if (shows || gone) canvas_.redraw();
        },
        afterAllWhoMoveNodes);
}

GpuStage::~GpuStage() {
    picture_->removeFromParent();
}

rt::Point GpuStage::pointer() const {
    return picture_->toOwn(rt::stage().pointer());
}

}  // namespace korvale
