#pragma once

#include "tarnBones/RenderContainerData.h"

#include <array>
#include <optional>
#include <span>

namespace korvale::tarn {

// The appearance of a node, with which its display data write their commands.
struct NodeLook {
    TransformBlock transform;
    std::span<const std::byte> colourMatrices{};  // up to three, 80 bytes each
    std::span<const std::byte> blur{};            // data of the glow command; empty without a blur
    Blend blend = Blend::Normal;
    std::optional<rt::Rect> clip{};                  // in stage coordinates
    const RenderContainerData* container = nullptr;  // the blurred container that the node is drawn into

    // Starts a unit. Within a blurred container, the node's colour filters and clip are ignored.
    void writeState(FrameBatches& frame, std::uint32_t texture) const;
    // Writes a complete unit: quads of one colour.
    void writeSolid(FrameBatches& frame, const std::array<float, 4>& colour, std::span<const std::byte> xy) const;
};

}  // namespace korvale::tarn
