#pragma once

#include "runtime/display/Geometry.h"
#include "tarnBones/ByteStream.h"

#include <array>
#include <cstdint>
#include <optional>

namespace korvale::tarn {

// Blurs a node, or a container as a whole. A glow draws the blurred shape in one colour behind it.
class BlurFilter {
public:
    static constexpr int MAX_BLUR = 8;      // margin around the blurred bounds
    static constexpr int maxPixels = 2048;  // maximum width and height of its textures
    static constexpr int horizontalPasses = 2, verticalPasses = 4;

    struct Glow {
        std::uint32_t colour = 0xFF0000;
        float strength = 2.5f;
    };
    BlurFilter() : glow_(Glow()) {}
    explicit BlurFilter(std::optional<Glow> glow) : glow_(glow) {}

    // Sets the size of the textures that the filter needs. They grow with the bounds and never shrink, unless
    // `maxPixels` is exceeded. Returns whether they have grown.
    bool updateRenderFilterSize(const rt::Rect& bounds);
    int currentImageWidthSize() const { return width_; }
    int currentImageHeightSize() const { return height_; }

    // Writes the filter's part of the control stream. A single node passes its bounds, a container doesn't.
    void write(ByteStream& stream, const rt::Rect* bounds) const;

    // The constants of the blur shader for one pass: weights of the middle sample, the inner and the outer pair, and
    // the offsets of these pairs.
    struct Pass {
        std::array<float, 4> weights, offsets;
    };
    static Pass getImageOffsets(int pass, int width, int height);

private:
    std::optional<Glow> glow_;
    int width_ = 0, height_ = 0;
};

}  // namespace korvale::tarn
