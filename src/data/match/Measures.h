#pragma once

// Measures shared by the match simulation and its playback: players, time and pitch.
namespace korvale {

// Player slots: eleven of the home side, then eleven of the away side, each in the order of its formation.
inline constexpr int teamSlots = 11, playerSlots = 2 * teamSlots;

inline constexpr int frameRate = 30;  // frames per second
inline constexpr int halfMinutes = 45;

inline constexpr float ballRadius = 0.14f;

// The pitch in metres from its centre. Nets and boards stand behind its lines.
namespace pitch {
inline constexpr float halfLength = 52.5f, halfWidth = 34;
inline constexpr float areaLine = 36, areaHalfWidth = 20.16f;  // penalty area
inline constexpr float goalHalfWidth = 3.66f, goalHeight = 2.44f;
inline constexpr float netDepthAtBar = 0.95f, netDepthAtGround = 2;
inline constexpr float boardDistance = 4.1f, boardHeight = 0.95f;
}  // namespace pitch
}  // namespace korvale
