/*
 * Keeps the latest places of the ball, newest first, and derives speeds from neighbouring ones.
 * The first sudden slowdown behind a goal line is stored as the hit, from which the bulge follows
 * for any later time.
 */
#include "render3d/BallFlight.h"

#include "data/match/Measures.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>

namespace korvale {

float BallFlight::speed(std::size_t back) const {
    return back + 1 < count_ ? frameRate * glm::distance(places_[back], places_[back + 1]) : 0;
}

void BallFlight::step(const glm::vec3& ball, float clock) {
    std::shift_right(places_.begin(), places_.end(), 1);
    places_[0] = ball;
    count_ = std::min(count_ + 1, places_.size());
    constexpr float stopped = 5;
    const bool inside = std::abs(ball.x) > pitch::halfLength && std::abs(ball.z) < pitch::goalHalfWidth + .04f;
    const float before = speed(1);
    // Compares the last two steps: 20 m/s followed by 12 counts, 20 followed by 16 doesn't. Jumps
    // of the ball are excluded by their speed.
    if (!hit_ && inside && before < teleportSpeed && before - speed(0) > stopped) hit_ = {ball, before, clock};
}

BallFlight::Bulge BallFlight::bulge(float clock) const {
    if (!hit_) return {};
    const float since = std::max(clock - hit_->clock, 0.f);
    // Grows for 0.07 s, then swings and fades. A hit at 20 m/s aims at .72; from about 26.4 m/s
    // the limit of .95 applies.
    return {hit_->place, std::min(.95f, .036f * hit_->speed) * std::min(1.f, since / .07f) * std::exp(-2.4f * since) *
                             (.62f + .38f * std::cos(11 * since))};
}

}  // namespace korvale
