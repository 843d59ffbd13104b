#include "tarnBones/RenderManager.h"

namespace korvale::tarn {

namespace {
constexpr double framesASecond = 25;
}

void RenderManager::draw(double seconds, const rt::gpu::TexturePtr& target) {
    if (stage.numChildren() == 0 || device_.lost()) return;
    const DisplayObject::Around scene{.scene = {2 / stage.stageWidth(), 2 / stage.stageHeight()}};
    update(stage, stage.repaint(scene), float(seconds * framesASecond) * stage.passSpeed);
    frame_.reset();
    touches.removeAll();
    if (stage.visible()) render(stage, stage.touchable);
    figures_ = {.draws = renderer.play(frame_, target, {stage.stageWidth(), stage.stageHeight()}),
                .quads = frame_.xy.size() / FrameBatches::quadBytes};
    touches.onEnter();
}

void RenderManager::update(DisplayObjectContainer& container, const DisplayObject::Around& around, float frames) {
    for (std::size_t i = 0; i < container.children().size();) {
        const std::shared_ptr<DisplayObject> child = container.children()[i];
        const float own = frames * child->passSpeed;
        child->advanceFrame(own);
        if (child->parent() != &container) continue;  // it has taken itself away
        // Others may have come or gone before it.
        const bool stands = i < container.children().size() && container.children()[i] == child;
        i = (stands ? i : std::size_t(container.getChildIndex(*child))) + 1;
        const DisplayObject::Around inner = child->repaint(around);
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
        if (!more && !isOnScreen(*child)) continue;
        child->render(frame_);
        const bool takes = touchable && child->touchable;
        if (takes) touches.addTouch(*child);
        if (!more) continue;
        render(*more, takes);
        more->renderAfter(frame_);
    }
}

}  // namespace korvale::tarn
