/*
 * Chooses the texture size for a blur, writes its settings into the control stream and computes
 * the Gaussian weights of its passes. updateRenderFilterSize() has to run before write(), since
 * the sizes start at 0 and are written as they stand.
 */
#include "tarnBones/BlurFilter.h"

#include "runtime/display/Colour.h"

#include <bit>
#include <cmath>
#include <numbers>

namespace korvale::tarn {
namespace {
constexpr int minPixels = 32;
constexpr float sigma = 2;  // texels
}  // namespace

bool BlurFilter::updateRenderFilterSize(const rt::Rect& bounds) {
    const auto side = [](float length) {
        // Adds the margin on both sides, then rounds up to a power of two: 100 becomes 116 and
        // then 128, while 10 becomes 26, is raised to 32 and stays there.
        const int wanted = std::max(minPixels, int(length + 2 * MAX_BLUR));
        return int(std::bit_ceil(unsigned(wanted)));
    };
    // Limited before the conversion to int, which is undefined for floats beyond its range. The
    // limit still lies far above `maxPixels`, so huge bounds take the branch below.
    const int width = side(std::min(bounds.width, 1e6f)), height = side(std::min(bounds.height, 1e6f));
    if (width > maxPixels || height > maxPixels) {
        width_ = height_ = minPixels;
        return true;
    }
    const bool grows = width > width_ || height > height_;
    width_ = std::max(width_, width);
    height_ = std::max(height_, height);
    return grows;
}

void BlurFilter::write(ByteStream& stream, const rt::Rect* bounds) const {
    stream.add(float(horizontalPasses));
    stream.add(float(verticalPasses));
    stream.add(std::int32_t(width_));
    stream.add(std::int32_t(height_));
    if (bounds) {
        stream.add(std::int32_t(bounds->x));
        stream.add(std::int32_t(bounds->y));
    }
    // Tells the reader of the stream whether four more floats follow.
    stream.add(std::int32_t(glow_.has_value()));
    if (!glow_) return;
    const rt::Colour colour{glow_->colour};
    stream.add(std::array{colour.red(), colour.green(), colour.blue(), glow_->strength});
}

BlurFilter::Pass BlurFilter::getImageOffsets(int pass, int width, int height) {
    const float q = 2 * sigma * sigma, m = 1 / std::sqrt(q * std::numbers::pi_v<float>);
    const auto g = [=](float i) { return m * std::exp(-i * i / q); };
    const float inner = g(1) + g(2), outer = g(3) + g(4), sum = g(0) + 2 * (inner + outer);
    // A sample between two texels covers both, each with its own weight.
    const float near = sum * (g(1) + 2 * g(2)) / inner, far = sum * (3 * g(3) + 4 * g(4)) / outer;
    // The middle sample counts once and both pairs count twice, so dividing by `sum` makes the
    // weights add up to 1 and the blur keeps the overall brightness.
    Pass found{{g(0) / sum, inner / sum, outer / sum, 0}, {}};
    // Passes 0 and 1 sample along x, later ones along y. Dividing by the size gives fractions of
    // the texture, so neither side may be 0.
    if (pass < horizontalPasses)
        found.offsets = {near / float(width), 0, far / float(width), 0};
    else
        found.offsets = {0, near / float(height), 0, far / float(height)};
    return found;
}

}  // namespace korvale::tarn
