/*
 * Computes the whole cloud of papers from the time since the goal, without any state between
 * calls. The fixed seed gives each paper the same random numbers every time, so it moves smoothly
 * from call to call.
 */
#include "render3d/Confetti.h"

#include "render3d/stadium/XorShift.h"

#include <algorithm>
#include <cmath>

namespace korvale {

Mesh confetti(float sinceGoal, float end, std::uint32_t colour) {
    constexpr int papers = 220;
    constexpr float firstFalls = .4f;
    Mesh mesh;
    XorShift grain{8128};
    for (int i = 0; i < papers; ++i) {
        // Drawn even for papers that don't fall yet; skipping them would shift the numbers of all
        // later papers.
        const float a = grain.next(), b = grain.next(), c = grain.next(), d = grain.next();
        // With `d` = .5, a paper starts 1 second after the goal.
        const float age = sinceGoal - firstFalls - 1.2f * d;
        if (age < 0) continue;
        const float turn = age * (3 + 5 * a) + 6 * b;
        const float x = end * 48.5f + 16 * (a - .5f) + .5f * std::sin(2 * age + 6 * c), z = 26 * (c - .5f);
        const float up = std::max(0.f, 7 + 5 * b - age * (1.5f + 1.1f * b));
        const bool lies = up == 0;
        // A paper on the ground lies flat: its height becomes depth, and it stops tumbling.
        const float half = lies ? .075f : .075f * std::cos(turn), tall = lies ? 0 : .10f, deep = lies ? .05f : 0;
        const float lean = lies ? 0 : .05f, light = lies ? .75f : .75f + .35f * std::abs(std::sin(turn));
        const std::uint32_t lit = packColour(shaded(i % 2 ? colour : 0xF4F7FA, light));
        const auto corner = [&](float right, float high) {
            return vertexAt(x + right * half + high * lean, up + high * tall + .01f, z + high * deep, 0, 0, lit);
        };
        mesh.quad(corner(-1, 0), corner(1, 0), corner(1, 1), corner(-1, 1));
    }
    return mesh;
}

}  // namespace korvale
