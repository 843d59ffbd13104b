#pragma once

#include "render3d/BallFlight.h"
#include "render3d/Camera.h"
#include "render3d/SoftQuads.h"
#include "render3d/stadium/Mood.h"

#include <span>

namespace korvale {

// The ball as drawn: its lowest point, and its magnification.
struct ShownBall {
    glm::vec3 at{};
    float growth = 1;
};

// Glow, haze and the ball's shadows.
namespace lights {
void addBallShadows(SoftQuads& quads, const ShownBall& ball);
void addHalo(SoftQuads& quads, const CameraView& sight, const ShownBall& ball);
void addTrail(SoftQuads& quads, const CameraView& sight, const ShownBall& ball, std::span<const glm::vec3> places);
void addHaze(SoftQuads& quads, const CameraView& sight);
// Phones that flash in the crowd.
void addFlashes(SoftQuads& quads, const CameraView& sight, const Mood& mood, std::span<const glm::vec3> seats);
}  // namespace lights
}  // namespace korvale
