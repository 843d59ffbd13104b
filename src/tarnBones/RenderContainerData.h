#pragma once

#include "tarnBones/BlurFilter.h"
#include "tarnBones/FrameBatches.h"

namespace korvale::tarn {

// The texture in which several nodes are blurred as one, and the part of the stage that it covers.
struct RenderContainerData {
    float width = 0, height = 0;
    rt::Point corner;

    // Everything written between begin() and end() is drawn into the texture, which covers `area` of the stage.
    void begin(FrameBatches& frame, const TransformBlock& transform, Blend blend, BlurFilter& blur,
               const rt::Rect& area);
    void end(FrameBatches& frame, const std::optional<rt::Rect>& clip) const;

    // Returns the node's transform within the texture.
    TransformBlock inside(TransformBlock node) const;
};

}  // namespace korvale::tarn
