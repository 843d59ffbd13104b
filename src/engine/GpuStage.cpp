/*
 * Shows a separate display tree through a canvas picture. In each display frame the picture is
 * fitted to the window, the tree is advanced by the elapsed seconds and the canvas is redrawn,
 * which calls back into the tree's draw(). Pointer events on the picture go to the tree with the
 * stage's own pointer. Frame updates have a scope of their own, so stopping them leaves the
 * pointer connections in place.
 */
#include "engine/GpuStage.h"

#include "engine/LogManager.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <fmt/format.h>

#include <utility>

namespace korvale {

GpuStage::GpuStage(rt::Container& layer) : tree_(rt::gpu::Renderer::current().device()) {
    layer.add(picture_);
    fit();
    startFrameUpdate();
    picture_->pressed.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.press(rt::stage().pointer()); });
    picture_->released.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.release(rt::stage().pointer()); });
    picture_->moved.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.move(rt::stage().pointer()); });
    picture_->left.connect(scope_, [this](rt::PointerEvent&) { tree_.touches.leave(); });
}

void GpuStage::init3d(std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names) tree_.stage.make<tarn::DisplayObjectContainer>().name = name;
    LogManager::instance().writeLog(LogManager::Level::Info, "LayerManager",
                                    fmt::format("初始化3d层，共创建{}层！", names.size()));
}

void GpuStage::startFrameUpdate() {
    constexpr int afterAnimations = -10;
    // Drops the connection of an earlier call; otherwise a second start would advance the tree
    // twice per frame.
    frames_.end();
    rt::frames().displayFrame.connect(
        frames_,
        [this](double seconds) {
            fit();
            tree_.advance(seconds);
            // When the last child has gone, one more redraw clears its image from the canvas. In
            // the frame after that `shows_` is already false, so an empty tree is not drawn again.
            const bool shows = tree_.stage.numChildren() > 0, gone = std::exchange(shows_, shows) && !shows;
            if (shows || gone) canvas_->redraw();
        },
        afterAnimations);
}

void GpuStage::fit() {
    const int width = rt::stage().stageWidth(), height = rt::stage().stageHeight();
    const rt::Point size{float(width), float(height)};
    // The tree's stage size doubles as the record of the last fit. A new canvas has a new image,
    // so the picture must receive it again.
    if (size != rt::Point{tree_.stage.stageWidth(), tree_.stage.stageHeight()}) {
        canvas_.emplace(rt::gpu::Canvas::Shape{.width = width, .height = height},
                        [this](rt::gpu::Device&) { tree_.draw(canvas_->target()); });
        picture_->setImage(canvas_->image());
        tree_.stage.reSize(size.x, size.y);
    }
    const rt::Container* layer = picture_->parent();
    if (!layer) return;
    // Converting the window's corners cancels the layer's scale and offset. In a layer scaled by 2
    // and moved by 100, a window 1000 wide runs from -50 to 450, so the box is 500 wide.
    const rt::Point corner = layer->toLocal({}), end = layer->toLocal(size);
    picture_->setPosition(corner);
    picture_->setBox(end - corner);
}

GpuStage::~GpuStage() {
    picture_->removeFromParent();
}

}  // namespace korvale
