/*
 * Maps a part of the stage onto a blur texture, so that the nodes drawn into it are blurred
 * together. The size and corner are set by begin(), and both inside() and end() depend on them, so
 * it must run first.
 */
#include "tarnBones/RenderContainerData.h"

#include <algorithm>
#include <cmath>

namespace korvale::tarn {

void RenderContainerData::begin(FrameBatches& frame, const TransformBlock& transform, Blend blend, BlurFilter& blur,
                                const rt::Rect& area) {
    // Areas that exceed the largest texture are drawn at a smaller scale.
    float scale = 1;
    while (std::max(area.width, area.height) * scale > float(BlurFilter::maxPixels - 2 * BlurFilter::MAX_BLUR))
        scale /= 2;
    blur.updateRenderFilterSize({0, 0, area.width * scale, area.height * scale});
    // The margin is fixed in texture pixels, so at a scale of 0.5 it covers twice as many stage
    // units.
    const float edge = BlurFilter::MAX_BLUR / scale;
    width = float(blur.currentImageWidthSize()) / scale;
    height = float(blur.currentImageHeightSize()) / scale;
    corner = {std::floor(area.x - edge), std::floor(area.y - edge)};

    frame.count();
    frame.add(Command::renderContainerFilter);
    frame.control.append(std::as_bytes(std::span(&transform, 1)).first(16));
    frame.control.add(blend);
    blur.write(frame.control, nullptr);
}

void RenderContainerData::end(FrameBatches& frame, const std::optional<rt::Rect>& clip) const {
    frame.count();
    frame.add(Command::renderContainerFilterComplete);
    frame.addClip(clip);
    frame.control.add(rt::Rect{corner.x, corner.y, width, height});
}

TransformBlock RenderContainerData::inside(TransformBlock node) const {
    // Undoes the mapping to the range -1 to 1: with scaleX = 2 / 800 and x = -0.5, the node is at
    // 0.5 / 0.0025 = 200.
    const rt::Point at{(node.x + 1) / node.scaleX, (1 - node.y) / node.scaleY};  // on the stage
    node.scaleX = 2 / width;
    node.scaleY = 2 / height;
    node.x = (at.x - corner.x) * node.scaleX - 1;
    node.y = 1 - (at.y - corner.y) * node.scaleY;
    return node;
}

}  // namespace korvale::tarn
