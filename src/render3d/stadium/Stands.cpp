/*
 * Builds the static surroundings of the pitch as bands, strips of quads that follow the ring of
 * the boards at given distances and heights. The board, glow, slope and bowl meshes all come from
 * band() and differ in their rims, colours and texture repeats. The stadium's index selects the
 * proportions and light colour of its bowl, which paintBoards() also uses for one of the two
 * advertisements.
 */
#include "render3d/stadium/Stands.h"

#include "data/match/Measures.h"
#include "render3d/Glyphs.h"
#include "render3d/stadium/Ring.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace korvale {
namespace {

// One edge of a band around the pitch.
struct Rim {
    float out, up, row;  // distance from the boards, height, v of the texture
    std::uint32_t colour = white;
};

// A band around the pitch, whose texture repeats about every `every` metres.
void band(Mesh& mesh, Rim low, Rim high, float every) {
    const std::vector<float> cuts = ring::cuts(8);
    // A whole number of repeats lets the texture meet itself where the ring closes.
    const float times = std::max(1.f, std::round(ring::length() / every));
    const auto vertex = [&](float along, const Rim& rim) {
        const ring::Place place = ring::place(along);
        return vertexAt(place.at.x + place.out.x * rim.out, rim.up, place.at.y + place.out.y * rim.out,
                        -along / ring::length() * times, rim.row, rim.colour);
    };
    for (std::size_t i = 0; i + 1 < cuts.size(); ++i)
        mesh.quad(vertex(cuts[i], high), vertex(cuts[i + 1], high), vertex(cuts[i + 1], low), vertex(cuts[i], low));
}

// The stands of a stadium: two tiers, with a strip of lights between them.
struct Bowl {
    float depth, height, ribbon, upperDepth, upperHeight;
    std::uint32_t light;
};
// An upperDepth of 0 means a single tier without a strip of lights. Both tiers together are 33 or
// 34 deep in each bowl.
constexpr Bowl bowls[stadiumCount]{{17, 8.5f, 2.2f, 16, 10.4f, 0x2BD98A}, {34, 22, 0, 0, 0, 0x2BD98A},
                                   {12, 6.5f, 3, 21, 12.5f, 0x66D9FF},    {17, 8.5f, 3.6f, 16, 10.4f, 0xF4F7FA},
                                   {9, 5, 1.6f, 25, 15.5f, 0xFFC63A},     {26, 13, .8f, 8, 7.4f, 0x2BD98A},
                                   {14, 9.5f, 2.2f, 19, 11, 0xF9D906}};

const Bowl& bowlOf(const Stadium& stadium) {
    return bowls[std::clamp(stadium.index, 0, stadiumCount - 1)];
}

constexpr float boardsEvery = 16;  // metres; two advertisements

}  // namespace

Mesh boardMesh() {
    Mesh mesh;
    band(mesh, {0, 0, 1}, {0, pitch::boardHeight, 0}, boardsEvery);
    return mesh;
}

Mesh boardGlowMesh(const Stadium& stadium) {
    Mesh mesh;
    // The highest byte, alpha, is cleared, and the upper rim is 0 in all channels, so the light
    // fades out towards the top.
    const std::uint32_t light = packColour(stadium.home.first, .45f) & 0xFFFFFF;
    band(mesh, {0, pitch::boardHeight, 0, light}, {.2f, 1.5f, 0, 0}, 1);
    return mesh;
}

Mesh slopeMesh() {
    Mesh mesh;
    const std::uint32_t middle = packColour(0x050C14);
    // This band rises 7 over 8.4, the same gradient as the rows in Seats.cpp with .5 over .6.
    // Change them together, or spectators sink into the slope or float above it. The second band
    // starts with the same colour, which hides the seam.
    band(mesh, {.4f, 0, 0, packColour(0x0B1826)}, {8.8f, 7, 0, middle}, 1);
    band(mesh, {8.8f, 7, 0, middle}, {40, 33, 0, packColour(0x03080E)}, 1);
    return mesh;
}

Rows bowlRows(const Stadium& stadium) {
    const Bowl& bowl = bowlOf(stadium);
    const std::uint32_t wall = packColour(0x142638), ground = packColour(0x0A1826);
    const auto shade = [](float share) { return packColour(std::uint32_t(std::lround(255 * share)) * 0x010101); };
    Rows rows;
    band(rows.plain, {0, 0, 0, ground}, {1.2f, 0, 0, ground}, 1);
    band(rows.plain, {1.2f, 0, 0, ground}, {1.2f, 1.3f, 0, wall}, 1);
    // slope() moves this point outwards and up, so each tier starts where the previous part ended.
    float out = 1.2f, up = 1.3f;
    const float totalDepth = bowl.depth + bowl.upperDepth;
    const auto slope = [&](float depth, float height) {
        constexpr float darker = .55f;
        // Brightness falls from 1 at the front to .45 at the back over both tiers. With depths 17
        // and 16, the lower tier ends at .72 and the upper one continues from there.
        const float from = 1 - darker * (out - 1.2f) / totalDepth, to = 1 - darker * (out - 1.2f + depth) / totalDepth;
        // The texture covers 17 metres in both directions, so people keep their proportions: a
        // depth of 34 shows it twice.
        band(rows.people, {out, up, depth / 17, shade(from)}, {out + depth, up + height, 0, shade(to)}, 17);
        out += depth;
        up += height;
    };
    slope(bowl.depth, bowl.height);
    if (bowl.upperDepth > 0) {
        band(rows.plain, {out, up, 0, wall}, {out, up + bowl.ribbon, 0, wall}, 1);
        // The lights are .05 in front of the wall, as surfaces at the same depth would flicker.
        band(rows.plain, {out - .05f, up + bowl.ribbon * .3f, 0, packColour(bowl.light)},
             {out - .05f, up + bowl.ribbon * .6f, 0, packColour(bowl.light)}, 1);
        up += bowl.ribbon;
        slope(bowl.upperDepth, bowl.upperHeight);
    }
    return rows;
}

Pixmap paintBoards(const Stadium& stadium) {
    constexpr int width = 512, height = 64;
    constexpr std::uint32_t light = 0xFFFFFF, dark = 0x03140C;
    Pixmap picture(2 * width, height);
    float x = 0;
    for (const std::uint32_t field : {bowlOf(stadium).light, stadium.home.first}) {
        for (int row = 0; row < height; ++row)
            picture.fill({x, float(row), width, 1}, shaded(field, std::lerp(1.10f, .65f, float(row) / height)));
        const std::uint32_t letters = brightness(field) > 165 ? dark : light;
        write(picture, "KORVALE", {x + 60, 12}, 4.6f, 2, 6.5f, letters, 1, .8f);
        float bar = 448;
        for (const float strength : {.90f, .62f, .34f}) {
            // The ends lie above and below the picture, so its edges cut the slanted bars off
            // cleanly. The last bar ends at 504, within the 512 of its board.
            const glm::vec2 ends[]{{x + bar, 66}, {x + bar + 16, -2}};
            picture.stroke(ends, 9, letters, strength);
            bar += 20;
        }
        x += width;
    }
    return picture;
}

}  // namespace korvale
