#pragma once

#include "runtime/display/Geometry.h"
#include "tarnBones/ByteStream.h"

#include <array>
#include <cstdint>
#include <optional>

namespace korvale::tarn {

// Blurs a node or all that a container holds; as a glow it lays the blurred shape in one colour behind it.
class BlurFilter {
public:
    static constexpr int MAX_BLUR = 8;      // by which blurred bounds are widened
    static constexpr int maxPixels = 2048;  // to a side of its textures
    static constexpr int horizontalPasses = 2, verticalPasses = 4;

    struct Glow {
        std::uint32_t colour = 0xFF0000;
        float strength = 2.5f;
    };
    BlurFilter() : glow_(Glow()) {}
    explicit BlurFilter(std::optional<Glow> glow) : glow_(glow) {}

    // Of the textures that it is drawn in. They grow with the bounds and never shrink; true: they have grown.
    bool updateRenderFilterSize(const rt::Rect& bounds);
    int currentImageWidthSize() const { return width_; }
    int currentImageHeightSize() const { return height_; }

    // Its part of the control stream; a node's own says where its bounds lie, a container's doesn't.
    void write(ByteStream& stream, const rt::Rect* bounds) const;

    // The constants of the blurring program for one pass: weights of the middle, of the inner and the outer pair of
    // samples, and how far these lie off.
    struct Pass {
        std::array<float, 4> weights, offsets;
    };
    static Pass getImageOffsets(int pass, int width, int height);

private:
    std::optional<Glow> glow_;
    int width_ = 0, height_ = 0;
};

}  // namespace korvale::tarn
