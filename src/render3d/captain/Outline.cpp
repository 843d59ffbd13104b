/*
 * Turns a few measured rings into a smooth outline along a body part. The constructor converts
 * millimetres to metres and prepares a slope for each ring, at interpolates between two rings with
 * a cubic spline, and bands uses at to divide the outline evenly. The constructor needs at least
 * two rings, with heights that steadily rise or steadily fall.
 */
#include "render3d/captain/Outline.h"

#include <algorithm>
#include <cmath>

namespace korvale::captain {
namespace {

// As the slope of a spline, it avoids overshooting between the rings.
float harmonicMean(float a, float b) {
    // Slopes of 1 and 3 give 1.5. Opposite signs mark a peak or a dip and give 0, which also
    // avoids dividing by a sum of 0.
    return a * b <= 0 ? 0 : 2 * a * b / (a + b);
}

}  // namespace

Outline::Outline(std::initializer_list<Girth> millimetres) {
    for (const Girth& ring : millimetres) {
        const float width = ring.width / 1000, depth = ring.depth / 1000;
        heights_.push_back(ring.height / 1000);
        // Width and depth are kept as squares, so that an end closing to 0 becomes round and not
        // pointed.
        rings_.emplace_back(width * width, depth * depth, ring.forward / 1000, ring.squareness);
    }
    std::vector<glm::vec4> between;
    for (std::size_t i = 1; i < rings_.size(); ++i)
        between.push_back((rings_[i] - rings_[i - 1]) / (heights_[i] - heights_[i - 1]));
    slopes_.push_back(between.front());
    for (std::size_t i = 1; i < between.size(); ++i) {
        slopes_.emplace_back();
        for (int k = 0; k < 4; ++k) slopes_.back()[k] = harmonicMean(between[i - 1][k], between[i][k]);
    }
    slopes_.push_back(between.back());
}

Girth Outline::at(float height) const {
    height = std::clamp(height, std::min(first(), last()), std::max(first(), last()));
    const bool rising = last() > first();
    std::size_t i = 1;
    while (i + 1 < heights_.size() && (rising ? height > heights_[i] : height < heights_[i])) ++i;
    // In a falling outline way is negative, but so are the height differences in the slopes, and
    // the formula holds for both directions.
    const float way = heights_[i] - heights_[i - 1], t = (height - heights_[i - 1]) / way, rest = 1 - t;
    const glm::vec4 ring = rest * rest * (1 + 2 * t) * rings_[i - 1] + t * t * (3 - 2 * t) * rings_[i] +
                           way * t * rest * (rest * slopes_[i - 1] - t * slopes_[i]);
    return {height, std::sqrt(std::max(ring.x, 0.f)), std::sqrt(std::max(ring.y, 0.f)), ring.z, ring.w};
}

std::vector<float> Outline::bands(int count) const {
    constexpr int steps = 400;
    std::vector<float> heights{first()}, ways{0};
    Girth before = at(first());
    for (int i = 1; i <= steps; ++i) {
        const Girth ring = at(std::lerp(first(), last(), float(i) / steps));
        const float wider = std::max(std::abs(ring.width - before.width), std::abs(ring.depth - before.depth));
        heights.push_back(ring.height);
        // Measures the way along the surface, so a part that widens quickly gets lower bands than
        // a straight one.
        ways.push_back(ways.back() + std::hypot(ring.height - before.height, wider));
        before = ring;
    }
    std::vector<float> ends{first()};
    for (int band = 1; band < count; ++band) {
        const float way = ways.back() * float(band) / float(count);
        // way is above 0 and ways starts with 0, so i is at least 1.
        const std::size_t i = std::size_t(std::ranges::lower_bound(ways, way) - ways.begin());
        ends.push_back(std::lerp(heights[i - 1], heights[i], (way - ways[i - 1]) / (ways[i] - ways[i - 1])));
    }
    ends.push_back(last());
    return ends;
}

}  // namespace korvale::captain
