/*
 * Adds soft lights and shadows to a list of quads: shadows, halo and trail of the ball, haze below
 * the floodlights and flashes among the seats. The functions don't depend on each other and keep
 * nothing between calls, so each frame is worked out from the arguments alone. Up is negative y
 * throughout.
 */
#include "render3d/Lights.h"

#include "data/match/Measures.h"
#include "render3d/Floodlights.h"
#include "render3d/stadium/XorShift.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace korvale::lights {
namespace {

constexpr glm::vec3 white{1, 1, 1}, cold{.77f, .89f, 1};

float clamped(float value) {
    return std::clamp(value, 0.f, 1.f);
}

// `ball.at` is the lowest point, so a grown ball has its middle higher.
glm::vec3 middleOf(const ShownBall& ball) {
    return ball.at - glm::vec3(0, ballRadius * ball.growth, 0);
}

}  // namespace

void addBallShadows(SoftQuads& quads, const ShownBall& ball) {
    const float height = std::max(-ball.at.y, 0.f);
    const glm::vec2 place{ball.at.x, ball.at.z};
    const auto spot = [&](const glm::vec2& at, float radius, float dark) {
        radius *= ball.growth;
        quads.disc({at.x, 0, at.y}, {radius, 0, 0}, {0, 0, radius}, shadow(dark));
    };
    // The spot right below the ball, gone from a height of .5 on.
    spot(place, .17f, .3f * std::max(0.f, 1 - 2 * height));
    for (std::size_t tower = 0; tower < floodlights.size(); ++tower) {
        // Shadows from the other towers widen and pale: at a height of 10 the radius is .19 + .4 =
        // .59, before growth, and the darkness .20 / 2 = .10.
        const glm::vec2 fallen = place + height * shadowFall(tower, place);
        tower == 0 ? spot(fallen, .21f, .45f) : spot(fallen, .19f + .04f * height, .20f / (1 + .1f * height));
    }
}

void addHalo(SoftQuads& quads, const CameraView& sight, const ShownBall& ball) {
    // A growth of 1 gives a radius of .54; from 3.5 on it stays 3.7.
    const float grown = clamped((ball.growth - 1) / 2.5f), radius = std::lerp(.54f, 3.7f, grown);
    quads.disc(middleOf(ball), radius * sight.right, radius * sight.up, glow(white, std::lerp(.34f, .62f, grown)));
}

void addTrail(SoftQuads& quads, const CameraView& sight, const ShownBall& ball, std::span<const glm::vec3> places) {
    constexpr float slow = 13;
    const glm::vec3 raised = middleOf(ball) - ball.at;
    const auto speed = [&](std::size_t k) { return frameRate * glm::distance(places[k], places[k + 1]); };
    // Starts at the drawn ball, which is interpolated towards its next position.
    for (std::size_t k = 0; k + 1 < places.size(); ++k) {
        // The first piece ends at the interpolated ball, so its own length tells no speed and it
        // borrows that of the first full step.
        const float flown = speed(k == 0 ? 0 : k - 1);
        if (flown <= slow || flown > BallFlight::teleportSpeed) continue;
        const auto place = [&](std::size_t at) { return at == 0 ? ball.at : places[at - 1]; };
        // Square to both the flight and the view, so the band faces the camera. A flight straight
        // along the view gives no direction and is skipped.
        const glm::vec3 across = glm::cross(place(k) - place(k + 1), sight.away);
        const float size = glm::length(across);
        if (size < 1e-4f) continue;
        const auto end = [&](std::size_t at, float side) {
            // 1 at the ball, 0 at the last place. The loop needs two places to run, so the divisor
            // isn't 0.
            const float left = 1 - float(at) / float(places.size() - 1);
            const float half = .154f * ball.growth * (.25f + .75f * left);
            return SoftQuads::Corner{place(at) + raised + side * half / size * across,
                                     {side, 0},
                                     glow(white, .75f * clamped((flown - slow) / 12) * left * left)};
        };
        quads.quad(end(k, -1), end(k, 1), end(k + 1, 1), end(k + 1, -1));
    }
}

void addHaze(SoftQuads& quads, const CameraView& sight) {
    const float strength = .14f + .07f * sight.near;
    const glm::vec3 look{sight.look.x, 0, sight.look.y};
    for (const glm::vec2& tower : floodlights) {
        const glm::vec3 lamps{tower.x, -towerHeight, tower.y}, flat{tower.x - look.x, 0, tower.y - look.z};
        // Skips towers that aren't beyond the point looked at, which also keeps a zero vector from
        // `normalize` below.
        if (glm::dot(flat, sight.away) <= 0) continue;
        const glm::vec3 aside = glm::normalize(glm::vec3(-flat.z, 0, flat.x));
        constexpr std::array<float, 3> halves{.8f, 1.3f, .6f};
        for (std::size_t strip = 0; strip < halves.size(); ++strip) {
            const glm::vec3 aim = look + (float(strip) - 1) * 4.6f / sight.near * aside;
            const glm::vec3 across = glm::normalize(glm::cross(aim - lamps, sight.away));
            const auto at = [&](float down, float side) {
                const float half = halves[strip] / sight.near * (.3f + .7f * down);
                return SoftQuads::Corner{
                    glm::mix(lamps, aim, down) + side * half * across, {side, down == 1 ? 1 : 0}, glow(cold, strength)};
            };
            // Beams start halfway down. The second coordinate stays 0 until .8 and reaches 1 at
            // the end.
            for (const auto& [from, to] : {std::pair{.5f, .8f}, std::pair{.8f, 1.f}})
                quads.quad(at(from, -1), at(from, 1), at(to, 1), at(to, -1));
        }
    }
}

void addFlashes(SoftQuads& quads, const CameraView& sight, const Mood& mood, std::span<const glm::vec3> seats) {
    constexpr int telephones = 28;
    const float radius = sight.bowl ? .75f : .28f;
    for (int k = 0; k < telephones; ++k) {
        const float beat = 3.3f * mood.clock + .377f * float(k), age = beat - std::floor(beat);
        // The seed changes with the whole beat, so a telephone keeps its seat and its chance while
        // `age` runs from 0 towards 1.
        XorShift grain{std::uint32_t(beat) * 2654435761u + std::uint32_t(k + 1) * 40503u};
        for (int i = 0; i < 3; ++i) grain.next();
        // `seats` must not be empty.
        glm::vec3 seat = seats[std::size_t(grain.next() * float(seats.size()))];
        if (grain.next() >= (mood.cheers() ? 7 / 8.f : 3 / 8.f)) continue;
        if (seat.x * sight.away.x + seat.z * sight.away.z < -20) continue;
        if (sight.bowl) {
            const float up = grain.next();
            seat = {seat.x * (1 + .22f * up), seat.y - 9 * up, seat.z * (1 + .32f * up)};
        }
        // Rises to 1 within .12 of the beat, then falls to 0 at .12 + 1 / 2.2 = .57.
        const float light = age < .12f ? age / .12f : 1 - 2.2f * (age - .12f);
        if (light > 0)
            quads.disc(seat - glm::vec3(0, 1.1f, 0), radius * sight.right, radius * sight.up, glow(white, light));
    }
}

}  // namespace korvale::lights
