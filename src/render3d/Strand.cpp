/*
 * Finds points on a head's skin and leads strands of hair over it. The Strand constructor searches
 * for the angle at which the skin drops below the hairline; at() then takes a share of that angle,
 * and skinTowards() carries the direction out to the skin.
 */
#include "render3d/Strand.h"

#include <glm/geometric.hpp>

#include <cmath>
#include <numbers>

namespace korvale {

float wayRoundHead(const glm::vec3& place) {
    // The absolute value folds left onto right, so one hairline serves both sides.
    return std::atan2(std::abs(place.z), place.x) / std::numbers::pi_v<float>;
}

float hairlineOver(std::span<const glm::vec2> line, const glm::vec3& place) {
    const float way = wayRoundHead(place);
    // Starts at 1 because the interpolation reads the point before; the line needs at least two
    // points.
    std::size_t i = 1;
    while (i + 1 < line.size() && way > line[i].x) ++i;
    return std::lerp(line[i - 1].y, line[i].y, (way - line[i - 1].x) / (line[i].x - line[i - 1].x));
}

glm::vec3 Scalp::skinTowards(const glm::vec3& direction) const {
    // `near` stays inside the head and `far` outside. 16 halvings narrow 25 cm to about 4 µm.
    float near = 0, far = .25f;
    for (int i = 0; i < 16; ++i) {
        const float between = (near + far) / 2;
        (holds(middle + between * direction) ? near : far) = between;
    }
    return middle + near * direction;
}

bool Scalp::isBelowHair(const glm::vec3& place) const {
    return place.y < hairlineOver(hairline, place);
}

Strand::Strand(const Scalp& scalp, float turn) : scalp_(scalp), up_(glm::normalize(scalp.whorl - scalp.middle)) {
    const float angle = turn * 2 * std::numbers::pi_v<float>;
    // Both vectors are perpendicular to `up_` only if the whorl lies in the middle plane, with the
    // same z as `middle`.
    away_ = std::cos(angle) * glm::vec3(-up_.y, up_.x, 0) + std::sin(angle) * glm::vec3(0, 0, 1);
    const auto beyond = [&](float end) { return scalp_.isBelowHair(atAngle(end)); };
    constexpr float stride = .06f;
    while (end_ < 3 && !beyond(end_ + stride)) end_ += stride;
    // Refines the last coarse step with .03, .015 and so on, never passing the hairline.
    for (float part = stride / 2; part > .001f; part /= 2)
        if (!beyond(end_ + part)) end_ += part;
}

glm::vec3 Strand::atAngle(float angle) const {
    return scalp_.skinTowards(std::cos(angle) * up_ + std::sin(angle) * away_);
}

}  // namespace korvale
