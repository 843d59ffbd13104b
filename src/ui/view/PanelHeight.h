#pragma once

#include "runtime/display/Container.h"

namespace korvale {

// Makes a panel shorter if it has little to show. The panel stays in the middle of the screen: its upper part moves
// down, its lower part up.
class PanelHeight {
public:
    // `lower` is the first part of the skin that moves up, in the order of the file.
    PanelHeight(rt::DisplayObject& ground, const rt::DisplayObject& lower) : ground_(ground), lower_(lower) {}

    void shortenBy(float length) {
        if (length == shortenedBy_) return;
        ground_.setHeight(height_ - length);
        float change = (length - shortenedBy_) / 2;
        for (const auto& child : ground_.parent()->children()) {
            if (child.get() == &lower_) change = -change;
            child->setY(child->y() + change);
        }
        shortenedBy_ = length;
    }

private:
    rt::DisplayObject& ground_;
    const rt::DisplayObject& lower_;
    const float height_ = ground_.height();
    float shortenedBy_ = 0;
};

}  // namespace korvale
