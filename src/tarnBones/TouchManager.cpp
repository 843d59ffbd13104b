#include "tarnBones/TouchManager.h"

#include <algorithm>
#include <ranges>

namespace korvale::tarn {

void TouchManager::press(rt::Point at) {
    move(at);
    down_ = pending_ = true;
}

void TouchManager::move(rt::Point at) {
    pointer_ = at;
    here_ = true;
}

void TouchManager::release(rt::Point at) {
    move(at);
    down_ = false;
    pending_ = true;
}

void TouchManager::leave() {
    here_ = down_ = false;
}

TouchManager::Nodes TouchManager::find() const {
    Nodes found;
    if (!here_) return found;
    for (const auto& node : nodes_ | std::views::reverse) {
        const rt::Rect area = node->getBounds();
        const rt::Point at = node->globalToLocal(pointer_);
        if (at.x < area.x || at.x > area.right() || at.y < area.y || at.y > area.bottom()) continue;
        if (!node->touchRect && !node->hitTest(at)) continue;
        found.push_back(node);
        if (!node->touchRect) break;
    }
    return found;
}

void TouchManager::onEnter() {
    stage_.clearEventState();
    const Nodes found = find(), left = std::exchange(touched_, found);
    // Who is left hears it first: so containers know that the pointer has only gone on within them.
    for (const auto& node : left)
        if (!std::ranges::count(found, node)) touchOut(*node);
    for (const auto& node : found) touchIn(*node);
    if (!std::exchange(pending_, false)) return;
    tell(stage_, down_ ? TouchType::Down : TouchType::Up);
    if (!down_ && pressed_) tell(stage_, TouchType::Click);
    pressed_ = down_;
}

void TouchManager::tell(DisplayObject& node, TouchType type) {
    TouchEvent event{.type = type, .at = node.globalToLocal(pointer_), .stage = pointer_};
    node.tell(event);
}

void TouchManager::touchIn(DisplayObject& node) {
    if (!node.stage()) return;  // a listener has taken it away
    const rt::Point at = node.globalToLocal(pointer_), last = std::exchange(node.lastMouseMovePoint, at);
    if (!std::exchange(node.isOver, true))
        tell(node, TouchType::Over);
    else if (at != last)
        tell(node, TouchType::Move);
    if (!pending_ || !node.stage()) return;
    const bool wasDown = std::exchange(node.isDown, down_);
    tell(node, down_ ? TouchType::Down : TouchType::Up);
    if (!down_ && wasDown) tell(node, TouchType::Click);
}

void TouchManager::touchOut(DisplayObject& node) {
    node.isDown = false;
    if (std::exchange(node.isOver, false) && node.stage()) tell(node, TouchType::Out);
}

}  // namespace korvale::tarn
