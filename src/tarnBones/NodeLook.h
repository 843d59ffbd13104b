#pragma once

#include "tarnBones/RenderContainerData.h"

#include <array>
#include <optional>
#include <span>

namespace korvale::tarn {

// The look of a node, with which its data write its commands.
struct NodeLook {
    TransformBlock transform;
    std::span<const std::byte> colourMatrices{};  // up to three, of 80 bytes
    std::span<const std::byte> blur{};            // what the glow command takes; empty: the node isn't blurred
    Blend blend = Blend::Normal;
    std::optional<rt::Rect> clip{};                  // on the stage
    const RenderContainerData* container = nullptr;  // a blurred one that the node is drawn into

    // Opens a unit. Within a blurred container neither colours nor clip of a node count.
    void writeState(FrameBatches& frame, std::uint32_t texture) const;
    // A whole unit: quads of one colour.
    void writeSolid(FrameBatches& frame, const std::array<float, 4>& colour, std::span<const std::byte> xy) const;
};

}  // namespace korvale::tarn
