#include "render3d/stadium/Ring.h"

#include "data/match/Measures.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace korvale::ring {
namespace {

constexpr float quarter = std::numbers::pi_v<float> / 2, arc = quarter * cornerRadius;
// The positions at which the corners start.
constexpr float endX = pitch::halfLength + pitch::boardDistance - cornerRadius;
constexpr float endZ = pitch::halfWidth + pitch::boardDistance - cornerRadius;
// The length from the middle of one side to the middle of the next.
constexpr float stretch = endX + arc + endZ;

}  // namespace

float length() {
    return 4 * stretch;
}

Place place(float along) {
    const int corners = int(along / stretch), side = corners % 4;
    const float way = along - float(corners) * stretch;
    const bool first = side % 2 == 0;  // starts on a touchline
    const float before = first ? endX : endZ, after = first ? endZ : endX;
    const float turn = std::clamp((way - before) / arc, 0.f, 1.f) * quarter;
    // In local coordinates: `ahead` towards the corner, with the pitch on the left.
    const float ahead = std::min(way, before) + cornerRadius * std::sin(turn);
    const float aside = after + cornerRadius * std::cos(turn) - std::max(way - before - arc, 0.f);
    const glm::vec2 at{ahead, -aside}, out{std::sin(turn), -std::cos(turn)};
    const auto turned = [&](glm::vec2 v) {
        for (int i = 0; i < side; ++i) v = {-v.y, v.x};
        return v;
    };
    return {turned(at), turned(out), turn > 0 && turn < quarter};
}

std::vector<float> cuts(int steps) {
    std::vector<float> all{0};
    for (int side = 0; side < 4; ++side)
        for (int i = 0; i <= steps; ++i)
            all.push_back(float(side) * stretch + (side % 2 == 0 ? endX : endZ) + arc * float(i) / float(steps));
    all.push_back(length());
    return all;
}

}  // namespace korvale::ring
