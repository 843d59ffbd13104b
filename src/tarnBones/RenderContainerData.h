#pragma once

#include "tarnBones/FrameBatches.h"

namespace korvale::tarn {

// The texture into which a blurred container draws its children: where its upper left corner lies on the stage.
struct RenderContainerData {
    float width = 0, height = 0;
    rt::Point corner;

    // How a node of the stage lies in it.
    TransformBlock inside(TransformBlock node) const {
        const rt::Point at{(node.x + 1) / node.scaleX, (1 - node.y) / node.scaleY};  // on the stage
        node.scaleX = 2 / width;
        node.scaleY = 2 / height;
        node.x = (at.x - corner.x) * node.scaleX - 1;
        node.y = 1 - (at.y - corner.y) * node.scaleY;
        return node;
    }
};

}  // namespace korvale::tarn
