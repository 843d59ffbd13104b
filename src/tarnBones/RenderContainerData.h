#pragma once

#include "tarnBones/BlurFilter.h"
#include "tarnBones/FrameBatches.h"

namespace korvale::tarn {

// The texture in which several nodes are blurred as one: the part of the stage that it shows.
struct RenderContainerData {
    float width = 0, height = 0;
    rt::Point corner;

    // All that is written between the two is drawn into it; this area of the stage is wanted.
    void begin(FrameBatches& frame, const TransformBlock& transform, Blend blend, BlurFilter& blur,
               const rt::Rect& area);
    void end(FrameBatches& frame, const std::optional<rt::Rect>& clip) const;

    // How a node of the stage lies in it.
    TransformBlock inside(TransformBlock node) const;
};

}  // namespace korvale::tarn
