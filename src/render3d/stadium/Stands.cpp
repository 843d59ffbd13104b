#include "render3d/stadium/Stands.h"

#include "data/match/Measures.h"
#include "render3d/Glyphs.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace korvale {

namespace {

// A station on the line of the boards round the pitch, with what points away from it.
struct Station {
    float x, z, outX, outZ, length;
};

std::vector<Station> around() {
    constexpr float halfLength = pitch::halfLength + pitch::boardsBehind,
                    halfWidth = pitch::halfWidth + pitch::boardsBehind, radius = 6;
    constexpr int steps = 8;
    std::vector<Station> stations;
    for (int corner = 0; corner <= 4; ++corner)
        for (int i = 0; i <= (corner == 4 ? 0 : steps); ++i) {
            const float turn = (float(corner % 4) + float(i) / steps) * std::numbers::pi_v<float> / 2;
            const float sx = corner % 4 == 0 || corner % 4 == 3 ? 1.f : -1.f, sz = corner % 4 < 2 ? 1.f : -1.f;
            const float outX = std::cos(turn), outZ = std::sin(turn);
            Station s{sx * (halfLength - radius) + radius * outX, sz * (halfWidth - radius) + radius * outZ, outX, outZ,
                      0};
            if (!stations.empty())
                s.length = stations.back().length + std::hypot(s.x - stations.back().x, s.z - stations.back().z);
            stations.push_back(s);
        }
    return stations;
}

// An edge of a band round the pitch.
struct Rim {
    float out, up, row;  // from the boards, above the ground, on the picture
    std::uint32_t colour = white;
};

// A band that runs round the pitch; its picture comes again every so many metres.
void band(Mesh& mesh, Rim low, Rim high, float every) {
    const std::vector<Station> stations = around();
    const auto vertex = [&](const Station& s, const Rim& rim) {
        return vertexAt(s.x + s.outX * rim.out, rim.up, s.z + s.outZ * rim.out, -s.length / every, rim.row, rim.colour);
    };
    for (std::size_t i = 0; i + 1 < stations.size(); ++i)
        mesh.quad(vertex(stations[i], high), vertex(stations[i + 1], high), vertex(stations[i + 1], low),
                  vertex(stations[i], low));
}

// The stands of a stadium: two storeys with a ribbon of light between them.
struct Bowl {
    float depth, height, ribbon, upperDepth, upperHeight;
    std::uint32_t light;
};
constexpr Bowl bowls[stadiumCount]{{17, 8.5f, 2.2f, 16, 10.4f, 0x2BD98A}, {34, 22, 0, 0, 0, 0},
                                   {12, 6.5f, 3, 21, 12.5f, 0x66D9FF},    {17, 8.5f, 3.6f, 16, 10.4f, 0xF4F7FA},
                                   {9, 5, 1.6f, 25, 15.5f, 0xFFC63A},     {26, 13, .8f, 8, 7.4f, 0x2BD98A},
                                   {14, 9.5f, 2.2f, 19, 11, 0xF9D906}};

}  // namespace

Mesh boardMesh() {
    Mesh mesh;
    band(mesh, {0, 0, 1}, {0, pitch::boardHeight, 0}, 16);
    return mesh;
}

Rows nearRows() {
    const std::uint32_t dark = paint(0x0A1826);
    Rows rows;
    band(rows.plain, {0, 0, 0, dark}, {1.3f, 0, 0, dark}, 1);
    band(rows.people, {1.3f, 0, 1}, {5.4f, 2.1f, 0, paint(0xB4BCC4)}, 3.9f);
    band(rows.plain, {5.4f, 2.1f, 0, dark}, {40, 24, 0, paint(0x050C14)}, 1);
    return rows;
}

Rows bowlRows(const Stadium& stadium) {
    const Bowl& bowl = bowls[std::clamp(stadium.index, 0, stadiumCount - 1)];
    const std::uint32_t wall = paint(0x142638), ground = paint(0x0A1826);
    const auto shade = [](float share) { return paint(std::uint32_t(std::lround(255 * share)) * 0x010101); };
    Rows rows;
    band(rows.plain, {0, 0, 0, ground}, {1.2f, 0, 0, ground}, 1);
    band(rows.plain, {1.2f, 0, 0, ground}, {1.2f, 1.3f, 0, wall}, 1);
    float out = 1.2f, up = 1.3f;
    const float whole = bowl.depth + bowl.upperDepth;
    const auto slope = [&](float depth, float height) {
        constexpr float darker = .55f;
        const float from = 1 - darker * (out - 1.2f) / whole, to = 1 - darker * (out - 1.2f + depth) / whole;
        band(rows.people, {out, up, depth / 17, shade(from)}, {out + depth, up + height, 0, shade(to)}, 17);
        out += depth;
        up += height;
    };
    slope(bowl.depth, bowl.height);
    if (bowl.upperDepth > 0) {
        band(rows.plain, {out, up, 0, wall}, {out, up + bowl.ribbon, 0, wall}, 1);
        band(rows.plain, {out - .05f, up + bowl.ribbon * .3f, 0, paint(bowl.light)},
             {out - .05f, up + bowl.ribbon * .6f, 0, paint(bowl.light)}, 1);
        up += bowl.ribbon;
        slope(bowl.upperDepth, bowl.upperHeight);
    }
    return rows;
}

Sketch paintBoards() {
    Sketch picture(1024, 64);
    for (int i = 0; i < 2; ++i) {
        const float x = 512.f * float(i);
        for (int row = 0; row < 64; ++row) {
            const float share = float(row) / 64;
            const auto mixed = [&](std::uint32_t a, std::uint32_t b) {
                std::uint32_t colour = 0;
                for (const int shift : {16, 8, 0})
                    colour |= std::uint32_t(std::lerp(float(a >> shift & 255), float(b >> shift & 255), share))
                              << shift;
                return colour;
            };
            picture.fill({x, float(row), 512, 1}, i == 0 ? mixed(0x12A868, 0x0B6B45) : mixed(0x23405A, 0x0D1C2A));
        }
        picture.fill({x, 0, 512, 3}, 0xFFFFFF, .35f);
        write(picture, "KORVALE", {x + 70, 12}, 4.6f, 2, 6, 0xF4F7FA, i == 0 ? .95f : .85f, .8f);
    }
    return picture;
}

}  // namespace korvale
