/*
 * Paints the two textures of the grass. paintBlades() makes a small tile of fine streaks;
 * paintLight() makes one picture of the whole ground. For the latter, each texel is turned into a
 * place in metres, and floodlight, mowing pattern, wear and noise at that place are multiplied
 * into a colour. The goals' shadows are stroked over the finished texels, so they must come last.
 * Fixed seeds keep the noise the same from run to run.
 */
#include "render3d/stadium/Grass.h"

#include "data/match/Measures.h"
#include "render3d/Floodlights.h"
#include "render3d/stadium/Pitch.h"
#include "render3d/stadium/XorShift.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace korvale {
namespace {

// Smooth noise that tiles seamlessly.
class Cloud {
public:
    // One random value from -1 to 1 for each corner of a square grid.
    Cloud(int cells, std::uint32_t seed) : cells_(cells), values_(std::size_t(cells) * cells) {
        XorShift grain{seed};
        for (float& value : values_) value = grain.next() * 2 - 1;
    }
    // Blends the four grid values around the point. Coordinates must not be negative, as they
    // become indices. With 9 cells, x = .95 gives 8.55: column 8 blends with column 9, which wraps
    // to 0, so the right edge meets the left.
    float operator()(float x, float y) const {
        const float u = x * float(cells_), v = y * float(cells_);
        const int column = int(u), row = int(v);
        // The slope is 0 at both ends, so no creases show along the cell borders.
        const auto ease = [](float t) { return t * t * (3 - 2 * t); };
        const auto value = [&](int c, int r) { return values_[std::size_t((r % cells_) * cells_ + c % cells_)]; };
        const float a = ease(u - float(column)), b = ease(v - float(row));
        return std::lerp(std::lerp(value(column, row), value(column + 1, row), a),
                         std::lerp(value(column, row + 1), value(column + 1, row + 1), a), b);
    }

private:
    int cells_;
    std::vector<float> values_;
};

// Alternates between 1 and -1 from one integer interval to the next, with soft edges.
float stripe(float value) {
    // The factor 14 cuts the sine to a plateau; the change takes about 2% of an interval on either
    // side of a border. From 0 to 1 the result is -1, from 1 to 2 it is 1.
    return std::clamp(-std::sin(value * std::numbers::pi_v<float>) * 14, -1.f, 1.f);
}

// The mowing pattern: 1 where the grass bends towards the light, -1 where it bends away.
float mown(int pattern, float x, float z) {
    constexpr float bandWidth = 105 / 18.f;
    switch (pattern) {
        case 2:
            return stripe(z / (68 / 12.f));
        case 3:
            // The product of two stripes makes a chequerboard.
            return -stripe(x / bandWidth) * stripe(z / bandWidth);
        case 4:
            return stripe((x + z * 0.6f) / 6.6f);
        case 5:
            return -stripe((x + z) / 9) * stripe((x - z) / 9);
        case 6:
            return stripe(std::hypot(x, z) / 6);
        case 7:
            return stripe(x / (105 / 30.f));
        case 8:
            // The sum of two stripes gives three tones, -1.2, 0 and 1.2, so this pattern goes a
            // little beyond 1.
            return 0.6f * (stripe(x / bandWidth) + stripe(z / bandWidth));
        case 9:
            return stripe((std::abs(x) + std::abs(z) * 0.7f) / 6.6f);
        case 10:
            return stripe(x / (105 / 10.f));
        default:
            return stripe(x / bandWidth);
    }
}

constexpr int lightWidth = 1024, lightHeight = 512;

std::uint32_t packed(const glm::vec3& colour) {
    // Clamped before the shift, so that a bright channel can't spill into its neighbour. The
    // fraction is cut off, not rounded, which the dithering in paintLight() counts on.
    const auto channel = [](float value) { return std::uint32_t(std::clamp(value, 0.f, 255.f)); };
    return channel(colour.r) << 16 | channel(colour.g) << 8 | channel(colour.b);
}

// The inverse of the step from texel to place in paintLight(); both put positive z at the top, and
// must change together.
glm::vec2 onLight(const glm::vec2& place) {
    return {(place.x / groundHalfLength + 1) / 2 * lightWidth, (1 - place.y / groundHalfWidth) / 2 * lightHeight};
}

// Each tower mainly lights its own quarter of the pitch. Returns 0 to 1.
float lamps(const glm::vec2& place) {
    float light = 0;
    for (const glm::vec2& tower : floodlights) {
        const glm::vec2 aim{std::copysign(34.f, tower.x), std::copysign(11.f, tower.y)};
        const glm::vec2 line = glm::normalize(tower - aim), way = place - aim;
        // Measures the place from the aim, along the beam and across it. The pool of light is
        // longer (52 m) than wide (30 m).
        const float along = glm::dot(way, line) / 52, across = (way.x * line.y - way.y * line.x) / 30;
        light += std::exp(-along * along - across * across);
    }
    // Overlapping pools saturate instead of adding up: a sum of 1 gives .67, and 1 is approached
    // from below.
    return 1 - std::exp(-1.1f * light);
}

// Worn grass at the goals, the penalty spots and the centre.
float worn(const glm::vec2& place) {
    const auto spot = [&](float x, float halfLength, float halfWidth) {
        // The absolute x serves both halves of the pitch with one spot. Halfway to the rim `away`
        // is .5, and .75 * .75 = .56 of the wear remains.
        const float away = std::hypot((std::abs(place.x) - x) / halfLength, place.y / halfWidth);
        return away < 1 ? (1 - away * away) * (1 - away * away) : 0;
    };
    return std::max({.8f * spot(49.8f, 3.6f, 5), .5f * spot(41.5f, 1.6f, 1.6f), .45f * spot(0, 2.4f, 2.4f)});
}

// Goals don't move, so their shadows are painted into the texture.
void paintGoalShadows(Pixmap& picture) {
    constexpr std::uint32_t dark = 0x000806;
    for (const float side : {-1.f, 1.f})
        for (std::size_t tower = 0; tower < floodlights.size(); ++tower) {
            const glm::vec2 near{side * pitch::halfLength, -pitch::goalHalfWidth}, far{near.x, pitch::goalHalfWidth};
            const auto fallen = [&](const glm::vec2& corner) {
                return onLight(corner + pitch::goalHeight * shadowFall(tower, corner));
            };
            // From one post's foot over the shadows of the two upper corners to the other foot.
            const glm::vec2 line[]{onLight(near), fallen(near), fallen(far), onLight(far)};
            picture.stroke(line, 1.5f, dark, tower == 0 ? .30f : .17f);
        }
}

// The shadow of a net: from the bar's shadow to where the net meets the ground.
bool underNet(const glm::vec2& place) {
    const glm::vec2 bar = pitch::goalHeight * firstFall;
    const float side = std::copysign(1.f, place.x), from = pitch::halfLength + side * bar.x;
    // 0 at the bar's shadow and 1 at the net's foot. The sideways shift of the shadow fades with
    // it, since the foot touches the ground and has none.
    const float share = (std::abs(place.x) - from) / (pitch::halfLength + pitch::netDepthAtGround - from);
    return share > 0 && share < 1 && std::abs(place.y - bar.y * (1 - share)) < pitch::goalHalfWidth;
}

}  // namespace

Pixmap paintBlades() {
    constexpr int size = 256;
    std::vector<float> values(size * size);
    XorShift grain{60126};
    for (float& value : values) value = grain.next() * 2 - 1;
    Pixmap picture(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const auto value = [&](int dx, int dy) {
                return values[std::size_t((y + dy) % size * size + (x + dx) % size)];
            };
            // Three values in a column and one beside them: pixels above one another share terms,
            // which draws streaks. The wrapped indices let the tile repeat.
            const float b = (value(0, 0) + value(0, 1) + value(0, 2) + value(1, 3)) / 2.3f;
            // Brighter blades turn towards red and darker ones towards blue. b stays within 1.74
            // either way, so no channel reaches 255.
            picture.blend(x, y, packed(glm::vec3(60 * (1 + .1f * b), 126, 66 * (1 - .1f * b)) * (1 + .17f * b)), 1);
        }
    return picture;
}

Pixmap paintLight(const Stadium& stadium) {
    const Cloud small(9, 11), middle(31, 23), fine(113, 37);
    const glm::vec3 home =
        glm::vec3(stadium.home.first >> 16 & 255, stadium.home.first >> 8 & 255, stadium.home.first & 255) / 255.f;
    Pixmap picture(lightWidth, lightHeight);
    XorShift grain{713};
    for (int row = 0; row < lightHeight; ++row)
        for (int column = 0; column < lightWidth; ++column) {
            const float u = (float(column) + .5f) / lightWidth, v = (float(row) + .5f) / lightHeight;
            const glm::vec2 place{(u * 2 - 1) * groundHalfLength, (1 - v * 2) * groundHalfWidth};
            const float lit = lamps(place), mow = mown(stadium.pattern, place.x, place.y);
            const float spots = middle(u, v), wear = worn(place) * (.75f + .5f * spots);
            const float beyond =
                std::max({std::abs(place.x) - pitch::halfLength, std::abs(place.y) - pitch::halfWidth, 0.f});
            const float light = (.22f + .95f * lit) * (1 + .095f * mow) *
                                (1 + .05f * small(u, v) + .04f * spots + .045f * fine(u, v)) *
                                (1 - .4f * std::clamp(beyond / pitch::boardDistance, 0.f, 1.f));
            // The home colour tints the ground outside the lines, from 1.3 m out to its full
            // strength at 4.1 m. At 2.7 m `near` is .5 and adds .125 of it.
            const float near = std::clamp((beyond - 1.3f) / 2.8f, 0.f, 1.f);
            // Dim places lean to blue and lit ones to a warm white; wear raises red and lowers
            // green.
            glm::vec3 colour{std::lerp(.72f, 1.05f, lit) * (1 + .06f * mow) * (1 + .12f * wear),
                             std::lerp(.93f, 1.02f, lit) * (1 - .10f * wear),
                             std::lerp(1.30f, .96f, lit) * (1 - .05f * mow) * (1 + .04f * wear)};
            colour = light * colour + .5f * near * near * home;
            if (underNet(place)) colour *= .92f;
            // Dithering hides the steps between dark tones.
            picture.blend(column, row, packed(colour * (255 / brightestGrass) + grain.next()), 1);
        }
    paintGoalShadows(picture);
    return picture;
}

}  // namespace korvale
