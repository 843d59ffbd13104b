#include "render3d/Camera.h"

#include "render3d/Scenery.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace korvale {

namespace {

constexpr float wideFov = 20, followFov = 10, wideTilt = 60, followTilt = 32, restingTilt = 30;
constexpr float followDistance = 0.45f;
constexpr float panLimitX = 47.25f, panLimitZ = 30.6f;
constexpr float nearest = 0.1f, farthest = 1000;

float radians(float degrees) {
    return degrees * std::numbers::pi_v<float> / 180;
}

// Nears its aim by a share that belongs to a logical frame.
bool approach(float& value, float target, float share, float closeEnough, double seconds) {
    if (std::abs(target - value) <= closeEnough) return false;
    value += (target - value) * float(1 - std::pow(1 - share, 30 * seconds));
    return true;
}

float snapped(float turn, float step) {
    return std::clamp(std::round(turn / step) * step, -360.f, 360.f);
}

}  // namespace

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
    Matrix4 product{};
    for (std::size_t row = 0; row < 4; ++row)
        for (std::size_t column = 0; column < 4; ++column)
            for (std::size_t i = 0; i < 4; ++i) product[row][column] += a[row][i] * b[i][column];
    return product;
}

void MatchCameraControl::fit(float aspect) {
    aspect_ = aspect;
    const MatchCameraControl before = *this;
    rotationX_ = wideTilt, rotationY_ = panX_ = panZ_ = 0, fov_ = wideFov;
    // The near corner is in the picture.
    for (distance_ = 60; distance_ < 400; distance_ += 1) {
        rebuild();
        const auto [x, y] = project({pitch::halfLength, 0, -pitch::halfWidth});
        if (std::abs(x) < 1 && std::abs(y) < 1) break;
    }
    const float base = distance_;
    *this = before;
    baseDistance_ = base;
    targetDistance_ = viewStatus_ == follow ? followDistance * base : base;
    distance_ = targetDistance_;
    rebuild();
}

void MatchCameraControl::rebuild() {
    const float cy = std::cos(radians(rotationY_)), sy = std::sin(radians(rotationY_));
    const float cx = std::cos(radians(rotationX_)), sx = std::sin(radians(rotationX_));
    const Matrix4 pan{{{1, 0, 0, panX_}, {0, 1, 0, 0}, {0, 0, 1, panZ_}, {0, 0, 0, 1}}};
    const Matrix4 turn{{{cy, 0, sy, 0}, {0, 1, 0, 0}, {-sy, 0, cy, 0}, {0, 0, 0, 1}}};
    const Matrix4 tilt{{{1, 0, 0, 0}, {0, cx, -sx, 0}, {0, sx, cx, distance_}, {0, 0, 0, 1}}};
    const float up = 1 / std::tan(radians(fov_) / 2), depth = (farthest + nearest) / (farthest - nearest);
    const Matrix4 projection{{{up / aspect_, 0, 0, 0},
                              {0, -up, 0, 0},
                              {0, 0, depth, -2 * farthest * nearest / (farthest - nearest)},
                              {0, 0, 1, 0}}};
    viewProjection_ = projection * (tilt * (turn * pan));
}

std::array<float, 2> MatchCameraControl::project(const Point3& p) const {
    const auto row = [&](std::size_t i) {
        const auto& r = viewProjection_[i];
        return r[0] * p.x + r[1] * p.y + r[2] * p.z + r[3];
    };
    const float w = std::max(row(3), nearest);
    return {row(0) / w, row(1) / w};
}

bool MatchCameraControl::update(double seconds, const Point3* ball) {
    limitTurn();
    if (viewStatus_ == follow && ball) {
        targetPanX_ = -std::clamp(ball->x, -panLimitX, panLimitX);
        targetPanZ_ = -std::clamp(ball->z, -panLimitZ, panLimitZ);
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

// A long drag turns on without a jump.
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
    // Quarter turns go back to the side from which the pitch is seen at its length.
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
