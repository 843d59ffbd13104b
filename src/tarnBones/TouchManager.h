#pragma once

#include "tarnBones/Stage.h"

#include <memory>
#include <vector>

namespace korvale::tarn {

// Tells the nodes of the last picture what the pointer does, once a frame. The frontmost one whose shape lies under it
// has it, and those before it that count as a whole.
class TouchManager {
public:
    explicit TouchManager(Stage& stage) : stage_(stage) {}

    // From the platform, in pixels of the stage.
    void press(rt::Point at);
    void move(rt::Point at);
    void release(rt::Point at);
    void leave();  // it is somewhere else

    void removeAll() { nodes_.clear(); }
    void addTouch(DisplayObject& node) { nodes_.push_back(node.shared_from_this()); }  // in the order of drawing
    void onEnter();

    // Shows in the picture what the pointer is tested on: the bounds of all nodes down to the one that has it, and the
    // quads of those whose bounds it is in.
    bool isShow2D = false;
    void drawOverlay(FrameBatches& frame) const;

private:
    using Nodes = std::vector<std::shared_ptr<DisplayObject>>;
    Nodes find() const;
    void tell(DisplayObject& node, TouchType type);
    void touchIn(DisplayObject& node);
    void touchOut(DisplayObject& node);

    Stage& stage_;
    Nodes nodes_, touched_;
    bool here_ = false, down_ = false, pending_ = false, pressed_ = false;
};

}  // namespace korvale::tarn
