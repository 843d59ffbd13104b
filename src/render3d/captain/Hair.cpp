/*
 * Builds the hair as one grid of points wrapped round the head. Strands are traced over the scalp,
 * and hairOver lifts their points off the skin by a thickness that depends on the place and on the
 * strand's lock. addHair computes the whole table of places first, because a normal needs the
 * neighbours in both directions, and then adds the vertices row by row. The last step of a strand
 * lies 4 mm below the skin, which hides the open edge of the shell.
 */
#include "render3d/captain/Hair.h"

#include "render3d/Curves.h"
#include "render3d/Strand.h"
#include "render3d/captain/Body.h"
#include "render3d/captain/Charts.h"

#include <glm/geometric.hpp>

#include <array>
#include <cmath>

namespace korvale::captain {
namespace {

// The number of strands must stay a multiple of 4, or the last lock is cut short where the hair
// closes; 52 strands make 13 locks.
constexpr int strands = 52, steps = 10;
constexpr glm::vec3 hairMiddle{-.002f, 1.72f, 0};

// Groups of four strands form a lock.
float lockOf(int strand, float s, float top, float front, const glm::vec3& skin) {
    constexpr std::array<float, 4> heights{0, .55f, 1, .75f};
    const float height = heights[std::size_t(strand % 4)] - .5f;
    // The relief grows from 0 at the start of the strand, and towards its end it fades out except
    // at the top front.
    return height * (.65f + .35f * std::sin(2.4f * float(strand / 4) + 1)) * smoothStep(0, .3f, s) *
           (.0015f + .012f * top * (.35f + .65f * smoothStep(-.02f, .06f, skin.x))) *
           (1 - smoothStep(.55f, .9f, s) * (1 - front * top));
}

glm::vec3 hairOver(const glm::vec3& skin, int strand, int step) {
    const glm::vec3 outwards = glm::normalize(skin - hairMiddle);
    constexpr float under = .004f;
    if (step == steps) return skin - under * outwards;
    const float s = float(step) / steps;
    const float top = smoothStep(1.765f, 1.845f, skin.y), front = smoothStep(-.07f, .09f, skin.x);
    const float thickness =
        (.006f + top * (.017f + .021f * front) * (1 + 2.2f * skin.z) + lockOf(strand, s, top, front, skin)) *
        (1 - .8f * smoothStep(.8f, 1, s) * (1 - .55f * top));
    constexpr glm::vec3 quiff{.012f, .006f, .01f};
    return skin + thickness * outwards + top * front * smoothStep(.2f, .8f, s) * quiff;
}

}  // namespace

void addHair(SkinBuilder& builder) {
    std::array<std::array<glm::vec3, strands>, steps + 1> places;
    const Scalp scalp{{-.002f, 1.74f, 0},
                      {-.05f, 1.87f, 0},
                      [](const glm::vec3& place) { return body().head.distance(place) < 0; },
                      hairline};
    for (int k = 0; k < strands; ++k) {
        const Strand strand(scalp, float(k) / strands);
        for (int i = 0; i <= steps; ++i)
            places[std::size_t(i)][std::size_t(k)] = hairOver(strand.at(float(i) / steps), k, i);
    }
    // Steps stop at both ends, but strands wrap round: -1 gives strand 51 and 52 gives strand 0.
    const auto at = [&](int step, int strand) {
        return places[std::size_t(std::clamp(step, 0, steps))][std::size_t((strand + strands) % strands)];
    };
    // Strand 52 repeats the places of strand 0 with chart column 1 instead of 0, so the texture
    // does not run backwards across the last cell.
    for (int i = 0; i <= steps; ++i)
        for (int k = 0; k <= strands; ++k) {
            const glm::vec3 place = at(i, k), outwards = glm::normalize(place - hairMiddle);
            glm::vec3 normal = glm::cross(at(i, k + 1) - at(i, k - 1), at(i + 1, k) - at(i - 1, k));
            // At step 0 the neighbours can coincide at the whorl, which would leave a zero vector
            // to normalize.
            normal = i == 0 ? outwards : glm::normalize(glm::dot(normal, outwards) < 0 ? -normal : normal);
            builder.add(place, normal, chart::hair.spot(float(k) / strands, float(i) / steps),
                        {Bone::Head, Bone::Head, 0});
        }
    builder.addGrid(steps + 1, strands + 1);
}

}  // namespace korvale::captain
