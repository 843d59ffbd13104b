#include "render3d/Camera.h"

#include "data/match/Measures.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

constexpr float wideFov = 20, followFov = 10, wideTilt = 60, followTilt = 32, restingTilt = 30;
constexpr float followDistance = 0.45f;
constexpr float panLimitX = 47.25f, panLimitZ = 30.6f;
constexpr float nearPlane = 0.1f, farPlane = 1000;

// Moves a value towards its target by the fraction `share` per match frame. Returns false once it is close enough.
bool approach(float& value, float target, float share, float closeEnough, double seconds) {
    if (std::abs(target - value) <= closeEnough) return false;
    value += (target - value) * float(1 - std::pow(1 - share, frameRate * seconds));
    return true;
}

float snapped(float turn, float step) {
    return std::clamp(std::round(turn / step) * step, -360.f, 360.f);
}

}  // namespace

glm::mat4 perspective(float opening, float aspect, float nearest, float farthest) {
    return glm::scale(glm::perspectiveLH_NO(opening, aspect, nearest, farthest), {1, -1, 1});
}

void MatchCameraControl::fit(float aspect) {
    aspect_ = aspect;
    const MatchCameraControl before = *this;
    rotationX_ = wideTilt, rotationY_ = panX_ = panZ_ = 0, fov_ = wideFov;
    // Increases the distance until the near corner is visible.
    for (distance_ = 60; distance_ < 400; distance_ += 1) {
        rebuild();
        const glm::vec2 corner = project({pitch::halfLength, 0, -pitch::halfWidth});
        if (std::abs(corner.x) < 1 && std::abs(corner.y) < 1) break;
    }
    const float base = distance_;
    *this = before;
    baseDistance_ = base;
    targetDistance_ = viewStatus_ == follow ? followDistance * base : base;
    distance_ = targetDistance_;
    rebuild();
}

void MatchCameraControl::rebuild() {
    glm::mat4 view = glm::translate(perspective(glm::radians(fov_), aspect_, nearPlane, farPlane), {0, 0, distance_});
    view = glm::rotate(view, glm::radians(rotationX_), {1, 0, 0});
    view = glm::rotate(view, glm::radians(rotationY_), {0, 1, 0});
    viewProjection_ = glm::translate(view, {panX_, 0, panZ_});
}

glm::vec2 MatchCameraControl::project(const glm::vec3& point) const {
    const glm::vec4 seen = viewProjection_ * glm::vec4(point, 1);
    return glm::vec2(seen) / std::max(seen.w, nearPlane);
}

CameraView MatchCameraControl::sight() const {
    const auto row = [&](int i) {
        return glm::normalize(glm::vec3(viewProjection_[0][i], viewProjection_[1][i], viewProjection_[2][i]));
    };
    // `bowl` depends on the distance, so that the details change while the camera moves, not at the start.
    return {viewProjection_,
            row(0),
            row(1),
            row(3),
            {-panX_, -panZ_},
            followDistance * baseDistance_ / distance_,
            distance_ > .7f * baseDistance_};
}

bool MatchCameraControl::update(double seconds, const glm::vec3* ball) {
    limitTurn();
    if (viewStatus_ == follow && ball) {
        lookAt(*ball);
    } else if (viewStatus_ == wide) {
        targetPanX_ = targetPanZ_ = 0;
    }
    bool moved = approach(rotationX_, targetRotationX_, .3f, .2f, seconds);
    moved |= approach(rotationY_, targetRotationY_, .3f, .2f, seconds);
    moved |= approach(fov_, targetFov_, .2f, .1f, seconds);
    moved |= approach(distance_, targetDistance_, .2f, .1f, seconds);
    moved |= approach(panX_, targetPanX_, .2f, .1f, seconds);
    moved |= approach(panZ_, targetPanZ_, .2f, .1f, seconds);
    if (moved) rebuild();
    return moved;
}

// Centres the ball's position on the ground. If the ball would leave the screen at the top, the camera moves back, up
// to `furthest`. For even higher balls its field of view widens and it looks further beyond them, so that the players
// who wait for the ball stay visible.
void MatchCameraControl::lookAt(const glm::vec3& ball) {
    constexpr float furthest = 1.5f, top = 24, degreesForAMetre = .57f;
    constexpr float highest = .8f;  // distance of the ball from the centre of the screen, 1: the edge
    const float height = std::max(-ball.y, 0.f), tilt = glm::radians(targetRotationX_);
    const auto edgeOf = [](float fov) { return highest * std::tan(glm::radians(fov) / 2); };
    // The distance at which a ball appears at `highest` is proportional to its height.
    const float distanceForAMetre = std::cos(tilt) / edgeOf(followFov) + std::sin(tilt);
    const float nearest = followDistance * baseDistance_;
    targetDistance_ = std::clamp(height * distanceForAMetre, nearest, furthest * nearest);
    const float veryHigh = furthest * nearest / distanceForAMetre;
    targetFov_ = followFov + degreesForAMetre * std::max(std::min(height, top) - veryHigh, 0.f);
    const float edge = edgeOf(targetFov_);
    const float beyond = std::max(0.f, (height * std::cos(tilt) - edge * (targetDistance_ - height * std::sin(tilt))) /
                                           (std::sin(tilt) - edge * std::cos(tilt)));
    const float turn = glm::radians(rotationY_);
    targetPanX_ = -std::clamp(ball.x, -panLimitX, panLimitX) + beyond * std::sin(turn);
    targetPanZ_ = -std::clamp(ball.z, -panLimitZ, panLimitZ) - beyond * std::cos(turn);
}

// Subtracts full turns from both angles, so that long drags rotate without a jump.
void MatchCameraControl::limitTurn() {
    for (const float round : {360.f, -360.f})
        if (targetRotationY_ / round > 1) targetRotationY_ -= round, rotationY_ -= round;
}

void MatchCameraControl::followView() {
    viewStatus_ = follow;
    targetFov_ = followFov;
    targetRotationX_ = followTilt;
    targetPanX_ = 0;
    targetDistance_ = followDistance * baseDistance_;
    targetRotationY_ = snapped(targetRotationY_, 90);
}

void MatchCameraControl::wideView() {
    viewStatus_ = wide;
    targetFov_ = wideFov;
    targetRotationX_ = wideTilt;
    targetPanX_ = 0;
    targetDistance_ = baseDistance_;
    // After a quarter turn, returns to the touchline side.
    const bool halfTurned = std::abs(targetRotationY_) > 135 && std::abs(targetRotationY_) < 315;
    targetRotationY_ = halfTurned ? std::copysign(180.f, targetRotationY_) : snapped(targetRotationY_, 360);
}

void MatchCameraControl::reset() {
    panX_ = panZ_ = targetPanX_ = targetPanZ_ = 0;
    rebuild();
}

void MatchCameraControl::drag(float dx, float dy) {
    targetRotationX_ = std::clamp(targetRotationX_ + dy, 30.f, 89.f);
    targetRotationY_ -= 0.2f * dx;
}

void MatchCameraControl::release() {
    targetRotationX_ = viewStatus_ == follow ? restingTilt : wideTilt;
    targetRotationY_ = snapped(targetRotationY_, viewStatus_ == follow ? 90 : 180);
}

}  // namespace korvale
