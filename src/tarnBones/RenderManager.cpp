/*
 * Takes a display tree through a frame in two walks: advance() moves the animations on and
 * recomputes the state that nodes inherit, and draw() records commands, which the renderer then
 * plays. Both walks visit a container before its children, in child order, which is also the
 * drawing order. The touch list is rebuilt during the second walk, and its events are sent last,
 * when the recording is no longer needed.
 */
#include "tarnBones/RenderManager.h"

#include "runtime/display/Colour.h"

#include <algorithm>

namespace korvale::tarn {
namespace {
constexpr double framesPerSecond = 25;
}

void RenderManager::advance(double seconds) {
    if (isIdle()) return;
    const DisplayObject::InheritedState scene{.scene = {2 / stage.stageWidth(), 2 / stage.stageHeight()}};
    update(stage, stage.repaint(scene), float(seconds * framesPerSecond) * stage.passSpeed);
}

void RenderManager::draw(const rt::gpu::TexturePtr& target) {
    if (isIdle()) return;
    frame_.reset();
    touches.removeAll();
    if (stage.visible()) render(stage, stage.touchable);
    if (touches.isShow2D) touches.drawOverlay(frame_);
    device_.setTarget(target);
    if (const rt::Colour ground{stageColor.value_or(0)}; stageColor)
        device_.clear({.colour = {{ground.red(), ground.green(), ground.blue(), 1}}});
    stats_ = {.draws = renderer.play(frame_, target, {stage.stageWidth(), stage.stageHeight()}),
              .quads = frame_.xy.size() / FrameBatches::quadBytes,
              .seen = frame_.seen};
    // The picture is read back from the device, so this must follow play().
    if (copy_) copyPicture();
    touches.onEnter();
}

void RenderManager::drawBitmapData(rt::ImagePtr image, std::function<void()> done) {
    copy_ = std::move(image);
    copied_ = std::move(done);
}

void RenderManager::copyPicture() {
    // Both members are emptied before the callback runs, so that it can request another copy.
    const rt::ImagePtr image = std::exchange(copy_, nullptr);
    const auto done = std::exchange(copied_, nullptr);
    const int width = std::min(image->pixelWidth(), int(stage.stageWidth()));
    const int height = std::min(image->pixelHeight(), int(stage.stageHeight()));
    rt::Image picture(width, height);
    std::ranges::copy(device_.read({0, 0, width, height}), picture.writablePixels().begin());
    image->copy(picture, {0, 0, float(width), float(height)}, {});
    if (done) done();
}

void RenderManager::update(DisplayObjectContainer& container, const DisplayObject::InheritedState& around,
                           float frames) {
    for (std::size_t i = 0; i < container.children().size();) {
        // Keeps the child alive while its frame runs, which may remove it from the container.
        const std::shared_ptr<DisplayObject> child = container.children()[i];
        // Speeds multiply down the tree: a child at 0.5 in a container at 2 advances by 1 frame
        // for each frame of the stage.
        const float own = frames * child->passSpeed;
        child->advanceFrame(own);
        if (child->parent() != &container) continue;  // it has removed itself
        // Siblings before it may have been added or removed.
        const bool isInPlace = i < container.children().size() && container.children()[i] == child;
        // If a sibling before child 3 was removed, the child is now at 2, and the loop goes on
        // with 3 instead of skipping to 4.
        i = (isInPlace ? i : std::size_t(container.getChildIndex(*child))) + 1;
        const DisplayObject::InheritedState inner = child->repaint(around);
        if (auto* more = dynamic_cast<DisplayObjectContainer*>(child.get())) update(*more, inner, own);
    }
}

bool RenderManager::isOnScreen(DisplayObject& node) const {
    const rt::Rect area = node.getMaxRect().moved(node.screen().x, node.screen().y);
    return area.x <= stage.stageWidth() && area.right() >= 0 && area.y <= stage.stageHeight() && area.bottom() >= 0;
}

void RenderManager::render(DisplayObjectContainer& container, bool touchable) {
    for (const auto& child : container.children()) {
        if (!child->visible()) continue;
        auto* more = dynamic_cast<DisplayObjectContainer*>(child.get());
        // Containers are not skipped here, because their children are tested one by one.
        if (!more && !isOnScreen(*child)) continue;
        child->render(frame_);
        const bool isTouchable = touchable && child->touchable;
        // A container gets the pointer through its children, unless it has `touchRect`.
        if (isTouchable && (!more || child->touchRect)) touches.addTouch(*child);
        if (!more) continue;
        render(*more, isTouchable);
        more->renderAfter(frame_);
    }
}

}  // namespace korvale::tarn
