#pragma once

#include "tarnBones/Stage.h"

#include <memory>
#include <vector>

namespace korvale::tarn {

// Sends pointer events to the nodes of the last frame, once per frame. They go to the frontmost node whose shape is
// under the pointer, and to nodes with `touchRect` in front of it.
class TouchManager {
public:
    explicit TouchManager(Stage& stage) : stage_(stage) {}

    // Pointer events of the platform, in pixels of the stage.
    void press(rt::Point at);
    void move(rt::Point at);
    void release(rt::Point at);
    void leave();  // the pointer is outside

    void removeAll() { nodes_.clear(); }
    void addTouch(DisplayObject& node) { nodes_.push_back(node.shared_from_this()); }  // in drawing order
    void onEnter();

    // Draws the areas of the hit test, for debugging: the bounds of all nodes down to the one under the pointer, and
    // the quads of those whose bounds contain the pointer.
    bool isShow2D = false;
    void drawOverlay(FrameBatches& frame) const;

private:
    using Nodes = std::vector<std::shared_ptr<DisplayObject>>;
    Nodes find() const;
    void emit(DisplayObject& node, TouchType type);
    void touchIn(DisplayObject& node);
    void touchOut(DisplayObject& node);

    Stage& stage_;
    Nodes nodes_, touched_;
    bool here_ = false, down_ = false, pending_ = false, pressed_ = false;
};

}  // namespace korvale::tarn
