/*
 * Gathers pointer input between frames and turns it into events once per frame. The input methods
 * only store the position and flags; onEnter() then finds the nodes under the pointer, compares
 * them with those of the previous frame and emits the events. Nodes must be added in drawing
 * order, because the search runs backwards from the front. They are held by shared pointers, so a
 * listener that removes a node doesn't destroy it while events are being sent.
 */
#include "tarnBones/TouchManager.h"

#include <algorithm>
#include <ranges>

namespace korvale::tarn {
namespace {

constexpr std::array<float, 4> red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, white{1, 1, 1, 1},
    yellow{1, 1, 0, 1};

// Draws a line two pixels wide between two points of the stage.
void drawLine(FrameBatches& frame, const NodeLook& look, rt::Point from, rt::Point to,
              const std::array<float, 4>& colour) {
    const float length = rt::distance(from, to);
    if (length == 0) return;
    // A unit vector across the line: from (0, 0) to (10, 0) it is (0, -1), so the corners lie one
    // pixel to either side. A length of zero would divide by zero here.
    const rt::Point side{(to.y - from.y) / length, (from.x - to.x) / length};
    std::array corners{from + side, to + side, to - side, from - side};
    for (rt::Point& corner : corners) corner.y = -corner.y;
    look.writeSolid(frame, colour, std::as_bytes(std::span(corners)));
}

}  // namespace

void TouchManager::press(rt::Point at) {
    move(at);
    down_ = pending_ = true;
}

void TouchManager::move(rt::Point at) {
    stage_.pointer = at;
    here_ = true;
}

void TouchManager::release(rt::Point at) {
    move(at);
    down_ = false;
    pending_ = true;
}

void TouchManager::leave() {
    // Queues no button event. The next frame finds no nodes, and those touched before get Out.
    here_ = down_ = false;
}

TouchManager::Nodes TouchManager::find() const {
    Nodes found;
    if (!here_) return found;
    for (const auto& node : nodes_ | std::views::reverse) {
        const rt::Point at = node->globalToLocal(stage_.pointer);
        // The clip rectangle is compared in stage coordinates, unlike the bounds and the shape.
        if (node->clipRect() && !node->clipRect()->contains(stage_.pointer)) continue;
        if (!node->containsPoint(at) || !(node->touchRect || node->hitTest(at))) continue;
        found.push_back(node);
        // A node with `touchRect` needs only its bounds hit and lets the search go on behind it.
        // The first node hit by its shape ends it.
        if (!node->touchRect) break;
    }
    return found;
}

void TouchManager::drawOverlay(FrameBatches& frame) const {
    const NodeLook look{.transform = stage_.transform()};
    for (const auto& node : nodes_ | std::views::reverse) {
        const rt::Point origin = node->screen(), at = stage_.pointer - origin;
        const rt::Rect area = node->getBounds().moved(origin.x, origin.y);
        const rt::Point a{area.x, area.y}, b{area.right(), area.y}, c{area.right(), area.bottom()},
            d{area.x, area.bottom()};
        drawLine(frame, look, a, d, red);
        drawLine(frame, look, d, c, green);
        drawLine(frame, look, b, c, blue);
        drawLine(frame, look, a, b, white);
        if (!here_ || node->touchRect || !node->containsPoint(at)) continue;
        std::vector<rt::Point> quads = node->triangles();
        for (rt::Point& corner : quads) corner = {origin.x + corner.x, origin.y - corner.y};
        for (std::size_t i = 0; i + 4 <= quads.size(); i += 4)
            for (const auto& [from, to] : {std::pair{0, 1}, {1, 2}, {2, 3}, {3, 0}, {1, 3}})
                drawLine(frame, look, quads[i + std::size_t(from)], quads[i + std::size_t(to)], yellow);
        if (node->hitTest(at)) return;
    }
}

void TouchManager::onEnter() {
    stage_.clearEventState();
    const Nodes found = find(), left = std::exchange(touched_, found);
    // Out events come first. Otherwise a container would stay marked as left when the pointer only moves between its
    // children.
    for (const auto& node : left)
        if (!std::ranges::count(found, node)) touchOut(*node);
    for (const auto& node : found) touchIn(*node);
    // Cleared only after the nodes had their turn, because touchIn() reads it to decide on Down
    // and Up.
    if (!std::exchange(pending_, false)) return;
    emit(stage_, down_ ? TouchType::Down : TouchType::Up);
    // The stage gets a Click for each release after a press, even if the two happened over
    // different nodes.
    if (!down_ && pressed_) emit(stage_, TouchType::Click);
    pressed_ = down_;
}

void TouchManager::emit(DisplayObject& node, TouchType type) {
    TouchEvent event{.type = type, .at = node.globalToLocal(stage_.pointer), .stage = stage_.pointer};
    node.dispatch(event);
}

void TouchManager::touchIn(DisplayObject& node) {
    if (!node.stage()) return;  // a listener has removed it
    // The points are local, so a node that moves under a resting pointer also gets Move.
    const rt::Point at = node.globalToLocal(stage_.pointer), last = std::exchange(node.lastMouseMovePoint, at);
    if (!std::exchange(node.isOver, true))
        emit(node, TouchType::Over);
    else if (at != last)
        emit(node, TouchType::Move);
    // Tested again, since a listener of Over or Move may have removed the node.
    if (!pending_ || !node.stage()) return;
    // isDown records that the press happened on this node, and touchOut() clears it. Pressing,
    // dragging out and back in, then releasing gives Up without Click.
    const bool wasDown = std::exchange(node.isDown, down_);
    emit(node, down_ ? TouchType::Down : TouchType::Up);
    if (!down_ && wasDown) emit(node, TouchType::Click);
}

void TouchManager::touchOut(DisplayObject& node) {
    node.isDown = false;
    // A removed node loses its state without an event.
    if (std::exchange(node.isOver, false) && node.stage()) emit(node, TouchType::Out);
}

}  // namespace korvale::tarn
