/*
 * Builds the meshes of a football ground and paints the pictures for them, in metres from the
 * middle of the pitch: x along its length, z across it, y pointing down. Lines come from strip()
 * and arc(), while boards and stands come from band(), which follows the rounded ring that
 * around() computes. Mesh and picture have to agree, as the texture coordinates assume the layout
 * of the matching paint function. Random numbers start from fixed seeds, so the same input paints
 * the same picture again.
 */
#include "render3d/Scenery.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>

namespace korvale {

namespace {

constexpr float halfTurn = std::numbers::pi_v<float>;
constexpr std::uint32_t white = 0xFFFFFFFF;

MeshVertex at(float x, float up, float z, float u = 0, float v = 0, std::uint32_t colour = white) {
    return {{x, -up, z}, {u, v}, colour};
}

// A flat strip on the ground.
void strip(Mesh& mesh, float x1, float z1, float x2, float z2, float width) {
    // The offset (nx, nz) is perpendicular to the strip and half a width long: (-0.06, 0) from (0,
    // -34) to (0, 34) at width 0.12. The ends must differ, because their distance is a divisor.
    const float length = std::hypot(x2 - x1, z2 - z1), half = width / 2;
    const float nx = -(z2 - z1) / length * half, nz = (x2 - x1) / length * half;
    mesh.quad(at(x1 + nx, 0, z1 + nz), at(x2 + nx, 0, z2 + nz), at(x2 - nx, 0, z2 - nz), at(x1 - nx, 0, z1 - nz));
}

void arc(Mesh& mesh, float x, float z, float radius, float from, float to, float width) {
    // One step per 0.8 m of arc plus ten, so that small arcs stay round too: 71 + 10 = 81 for the
    // centre circle, 1 + 10 = 11 for a corner arc.
    const int steps = int(radius * std::abs(to - from) / .8f) + 10;
    for (int i = 0; i < steps; ++i) {
        const float a = std::lerp(from, to, float(i) / float(steps)),
                    b = std::lerp(from, to, float(i + 1) / float(steps));
        const float in = radius - width / 2, out = radius + width / 2;
        mesh.quad(
            at(x + in * std::cos(a), 0, z + in * std::sin(a)), at(x + out * std::cos(a), 0, z + out * std::sin(a)),
            at(x + out * std::cos(b), 0, z + out * std::sin(b)), at(x + in * std::cos(b), 0, z + in * std::sin(b)));
    }
}

// The line of the boards round the pitch, with what points away from it.
struct Station {
    float x, z, outX, outZ, length;
};

std::vector<Station> around() {
    constexpr float halfLength = pitch::halfLength + 4.1f, halfWidth = pitch::halfWidth + 4.1f, radius = 6;
    constexpr int steps = 8;
    std::vector<Station> stations;
    // Four corners of nine stations, then the first one again, 37 in total. The repeated one
    // closes the ring and carries the full length round, where the first has 0.
    for (int corner = 0; corner <= 4; ++corner)
        for (int i = 0; i <= (corner == 4 ? 0 : steps); ++i) {
            const float turn = (float(corner % 4) + float(i) / steps) * halfTurn / 2;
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

struct Rim {
    float out, up, row;  // from the boards, above the ground, on the picture
    std::uint32_t colour = white;
};

// A band that runs round the pitch; its picture comes again every so many metres.
void band(Mesh& mesh, Rim low, Rim high, float every) {
    const std::vector<Station> stations = around();
    // Moves a station outwards by rim.out, so the corners widen with distance. The length is
    // negated because the stations run from right to left as seen from the pitch; the picture
    // would be mirrored otherwise. The coordinate goes far beyond 1, so the texture has to repeat.
    const auto vertex = [&](const Station& s, const Rim& rim) {
        return at(s.x + s.outX * rim.out, rim.up, s.z + s.outZ * rim.out, -s.length / every, rim.row, rim.colour);
    };
    for (std::size_t i = 0; i + 1 < stations.size(); ++i)
        mesh.quad(vertex(stations[i], high), vertex(stations[i + 1], high), vertex(stations[i + 1], low),
                  vertex(stations[i], low));
}

struct Bowl {
    // Depths go outwards and heights upwards, in metres. An upperDepth of 0 stands for a single
    // tier, and bowlRows() then ignores ribbon, upperHeight and light.
    float depth, height, ribbon, upperDepth, upperHeight;
    std::uint32_t light;
};
constexpr Bowl bowls[stadiumCount]{{17, 8.5f, 2.2f, 16, 10.4f, 0x2BD98A}, {34, 22, 0, 0, 0, 0},
                                   {12, 6.5f, 3, 21, 12.5f, 0x66D9FF},    {17, 8.5f, 3.6f, 16, 10.4f, 0xF4F7FA},
                                   {9, 5, 1.6f, 25, 15.5f, 0xFFC63A},     {26, 13, .8f, 8, 7.4f, 0x2BD98A},
                                   {14, 9.5f, 2.2f, 19, 11, 0xF9D906}};

// Numbers that look drawn by chance and are always the same.
struct Grain {
    // Must not start at 0, as the shifts and xors would keep it there.
    std::uint32_t state;
    float next() {
        state ^= state << 13, state ^= state >> 17, state ^= state << 5;
        // From 0 to just below 1, so next() * 5 cut to a whole number is a valid index into five
        // entries.
        return float(state & 0xFFFF) / 65536;
    }
};

// Smooth noise that fits its own other side.
class Cloud {
public:
    Cloud(int cells, std::uint32_t seed) : cells_(cells), values_(std::size_t(cells) * cells) {
        Grain grain{seed};
        for (float& value : values_) value = grain.next() * 2 - 1;
    }
    float operator()(float x, float y) const {
        const float u = x * float(cells_), v = y * float(cells_);
        const int column = int(u), row = int(v);
        const auto ease = [](float t) { return t * t * (3 - 2 * t); };
        // The remainder joins the last cell to the first: with 8 cells, x = 255 / 256 lies in
        // column 7, whose right neighbour is 8 % 8 = 0. Coordinates must not be negative, or the
        // remainder could be too.
        const auto value = [&](int c, int r) { return values_[std::size_t((r % cells_) * cells_ + c % cells_)]; };
        const float a = ease(u - float(column)), b = ease(v - float(row));
        return std::lerp(std::lerp(value(column, row), value(column + 1, row), a),
                         std::lerp(value(column, row + 1), value(column + 1, row + 1), a), b);
    }

private:
    int cells_;
    std::vector<float> values_;
};

// 1 on every other whole number's stretch, -1 on those between; its edges are as soft as grass.
float stripe(float value) {
    // The sine is cut off beyond 1 / 14, so an edge reaches 0.023 to either side of a whole
    // number, about 13 cm on bands of 5.83 m.
    return std::clamp(-std::sin(value * halfTurn) * 14, -1.f, 1.f);
}

// 1 where the grass lies towards the light, -1 where it lies away from it.
float mown(int pattern, float x, float z) {
    constexpr float bandWidth = 105 / 18.f;
    // A product of two stripes gives a chequerboard, the distance from the middle gives rings. The
    // sum in case 8 has three tones: 1.2, 0 and -1.2. Pattern 1 and unknown numbers take the
    // default.
    switch (pattern) {
        case 2:
            return stripe(z / (68 / 12.f));
        case 3:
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
            return 0.6f * (stripe(x / bandWidth) + stripe(z / bandWidth));
        case 9:
            return stripe((std::abs(x) + std::abs(z) * 0.7f) / 6.6f);
        case 10:
            return stripe(x / (105 / 10.f));
        default:
            return stripe(x / bandWidth);
    }
}

std::uint32_t supporter(Grain& grain, const Stadium& stadium) {
    constexpr std::uint32_t others[]{0x1D2F42, 0x2E435A, 0x4A6076, 0x6C8196, 0x8FA2B2};
    // The last case draws a second number, so a change to these shares also alters the people
    // painted afterwards.
    const float who = grain.next();
    if (who < 1 / 3.f) return stadium.home;
    if (who < 0.43f) return stadium.away;
    return others[std::size_t(grain.next() * 5)];
}

constexpr std::uint32_t faces[]{0xE0B08C, 0xB98258, 0x7A4E34, 0xD9A074};

}  // namespace

Mesh groundMesh() {
    constexpr float x = pitch::groundHalfLength, z = pitch::groundHalfWidth;
    Mesh mesh;
    mesh.quad(at(-x, 0, z, 0, 0), at(x, 0, z, 1, 0), at(x, 0, -z, 1, 1), at(-x, 0, -z, 0, 1));
    return mesh;
}

Mesh lineMesh(float width) {
    constexpr float x = pitch::halfLength, z = pitch::halfWidth;
    Mesh mesh;
    const float over = width / 2;
    // The side lines run half a width past the front line, which fills the outer corners of the
    // box.
    const auto box = [&](float side, float depth, float half) {
        strip(mesh, side * x, half, side * (x - depth) - side * over, half, width);
        strip(mesh, side * x, -half, side * (x - depth) - side * over, -half, width);
        strip(mesh, side * (x - depth), -half, side * (x - depth), half, width);
    };
    for (const float side : {-1.f, 1.f}) {
        // Longer by half a width at both ends, to fill the corners that the goal lines leave open.
        strip(mesh, -x - over, side * z, x + over, side * z, width);
        strip(mesh, side * x, -z, side * x, z, width);
        box(side, 16.5f, 20.16f);
        box(side, 5.5f, 9.16f);
        // The box ends 16.5 - 11 = 5.5 m from the spot, so the circle crosses its front line at
        // acos(5.5 / 9.15), about 53 degrees off the long axis. The part inside the box is left
        // out.
        const float spot = x - 11, reach = std::acos(5.5f / 9.15f);
        arc(mesh, side * spot, 0, 9.15f, side > 0 ? halfTurn - reach : -reach, side > 0 ? halfTurn + reach : reach,
            width);
        // The width is twice the radius, so the inner edge is 0 and the ring becomes a filled dot.
        arc(mesh, side * spot, 0, .1f, 0, 2 * halfTurn, .2f);
        for (const float far : {-1.f, 1.f}) {
            // Start of the quarter circle inside the pitch: where x and z are both positive it
            // runs from 180 to 270 degrees, towards the middle.
            const float from = side > 0 ? (far > 0 ? halfTurn : halfTurn / 2) : (far > 0 ? -halfTurn / 2 : 0);
            arc(mesh, side * x, far * z, 1, from, from + halfTurn / 2, width);
        }
    }
    strip(mesh, 0, -z, 0, z, width);
    arc(mesh, 0, 0, 9.15f, 0, 2 * halfTurn, width);
    arc(mesh, 0, 0, .11f, 0, 2 * halfTurn, .22f);
    return mesh;
}

Mesh goalMesh() {
    // The axes lie one radius outside the opening, which keeps 7.32 m by 2.44 m free between the
    // bars.
    constexpr float half = pitch::goalHalf + .07f, top = pitch::goalHeight + .07f, radius = .07f;
    constexpr int sides = 6;
    Mesh mesh;
    // Its points have y pointing down already, hence -top for the upper end, and -p.y below
    // because at() negates the height again.
    const auto post = [&](Point3 from, Point3 to) {
        for (int i = 0; i < sides; ++i) {
            const auto rim = [&](const Point3& p, int k) {
                const float turn = float(k) / sides * 2 * halfTurn, a = radius * std::cos(turn),
                            b = radius * std::sin(turn);
                const bool upright = from.z == to.z;
                // The light comes from above and from the right.
                const float light = 0.84f + 0.16f * (upright ? std::cos(turn) : std::sin(turn));
                const auto lit = [light](std::uint32_t channel) { return std::uint32_t(float(channel) * light); };
                return at(p.x + a, -p.y + (upright ? 0 : b), p.z + (upright ? b : 0), 0, 0,
                          paint(lit(0xF4) << 16 | lit(0xF7) << 8 | lit(0xFA)));
            };
            mesh.quad(rim(from, i), rim(to, i), rim(to, i + 1), rim(from, i + 1));
        }
    };
    for (const float side : {-1.f, 1.f}) {
        const float x = side * pitch::halfLength;
        post({x, 0, -half}, {x, -top, -half});
        post({x, 0, half}, {x, -top, half});
        post({x, -top, -half - radius}, {x, -top, half + radius});
    }
    return mesh;
}

Mesh netMesh() {
    constexpr float half = pitch::goalHalf, top = pitch::goalHeight, roof = .95f, foot = 2, cell = .28f;
    Mesh mesh;
    for (const float side : {-1.f, 1.f}) {
        const auto corner = [&](float behind, float up, float z, float u, float v) {
            // Divided by the cell size, u and v count meshes, so one repeat of the picture is 0.28
            // m wide.
            return at(side * (pitch::halfLength + behind), up, z, u / cell, v / cell);
        };
        mesh.quad(corner(0, top, -half, 0, -half), corner(0, top, half, 0, half), corner(roof, top, half, roof, half),
                  corner(roof, top, -half, roof, -half));
        // The real length of the sloping back, hypot(1.05, 2.44) = 2.66 m or about 9.5 meshes; the
        // height alone would stretch them.
        const float slope = std::hypot(foot - roof, top);
        mesh.quad(corner(roof, top, -half, 0, -half), corner(roof, top, half, 0, half),
                  corner(foot, 0, half, slope, half), corner(foot, 0, -half, slope, -half));
        for (const float z : {-half, half})
            mesh.quad(corner(0, 0, z, 0, 0), corner(0, top, z, 0, top), corner(roof, top, z, roof, top),
                      corner(foot, 0, z, foot, 0));
    }
    return mesh;
}

Mesh boardMesh() {
    Mesh mesh;
    band(mesh, {0, 0, 1}, {0, .95f, 0}, 16);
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
    // Multiplying by 0x010101 copies the byte into three channels: a share of 0.45 gives 115, so
    // 0x737373.
    const auto shade = [](float share) { return paint(std::uint32_t(std::lround(255 * share)) * 0x010101); };
    Rows rows;
    band(rows.plain, {0, 0, 0, ground}, {1.2f, 0, 0, ground}, 1);
    band(rows.plain, {1.2f, 0, 0, ground}, {1.2f, 1.3f, 0, wall}, 1);
    float out = 1.2f, up = 1.3f;
    const float whole = bowl.depth + bowl.upperDepth;
    // Adds one tier, then moves out and up to its upper edge, so the calls must go from the pitch
    // outwards. The shade falls from 1 to 0.45 over both tiers together: with depths 17 and 16 the
    // lower one ends at 1 - 0.55 * 17 / 33 = 0.72.
    const auto slope = [&](float depth, float height) {
        constexpr float darker = .55f;
        const float from = 1 - darker * (out - 1.2f) / whole, to = 1 - darker * (out - 1.2f + depth) / whole;
        // One picture covers 17 m along and 17 m of depth; a tier 34 m deep starts at v = 2 and
        // shows it twice.
        band(rows.people, {out, up, depth / 17, shade(from)}, {out + depth, up + height, 0, shade(to)}, 17);
        out += depth;
        up += height;
    };
    slope(bowl.depth, bowl.height);
    if (bowl.upperDepth > 0) {
        band(rows.plain, {out, up, 0, wall}, {out, up + bowl.ribbon, 0, wall}, 1);
        // Stands 5 cm in front of the wall, as two bands in one plane would flicker.
        band(rows.plain, {out - .05f, up + bowl.ribbon * .3f, 0, paint(bowl.light)},
             {out - .05f, up + bowl.ribbon * .6f, 0, paint(bowl.light)}, 1);
        up += bowl.ribbon;
        slope(bowl.upperDepth, bowl.upperHeight);
    }
    return rows;
}

Sketch paintGrass() {
    constexpr int size = 256;
    const Cloud broad(8, 11), middle(24, 23), fine(56, 37);
    Sketch picture(size, size, 0x208350, 1);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float u = float(x) / size, v = float(y) / size;
            const float noise = .5f * broad(u, v) + .35f * middle(u, v) + .25f * fine(u, v);
            picture.blend(x, y, noise > 0 ? 0xB8FF9A : 0x03141C, std::abs(noise) * (noise > 0 ? .05f : .09f));
        }
    return picture;
}

Sketch paintPattern(int pattern) {
    constexpr int width = 1024, height = 512;
    Sketch picture(width, height);
    // 1 in the middle of the ellipse, falling smoothly to 0 at its edge; halfway out it is 0.75 *
    // 0.75 = 0.56.
    const auto soft = [](float x, float z, float mx, float mz, float rx, float rz) {
        const float away = std::hypot((x - mx) / rx, (z - mz) / rz);
        return away < 1 ? (1 - away * away) * (1 - away * away) : 0;
    };
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            const float x = ((float(column) + .5f) / width * 2 - 1) * pitch::groundHalfLength;
            const float z = (1 - (float(row) + .5f) / height * 2) * pitch::groundHalfWidth;
            float light = 0;
            for (const float mx : {-38.f, 0.f, 38.f})
                for (const float mz : {-20.f, 22.f}) light = std::max(light, soft(x, z, mx, mz, 30, 24));
            // Metres outside the lines, 0 within them. The darkening below is full at 4.1 m, where
            // around() puts the boards.
            const float beyond = std::max({std::abs(x) - pitch::halfLength, std::abs(z) - pitch::halfWidth, 0.f});
            float worn = 0;
            for (const float end : {-1.f, 1.f}) {
                worn = std::max(worn, .30f * soft(x, z, end * 49.5f, 0, 4.2f, 5));
                worn = std::max(worn, .16f * soft(x, z, end * 41.5f, 0, 1.6f, 1.6f));
            }
            worn = std::max(worn, .14f * soft(x, z, 0, 0, 2.4f, 2.4f));
            const float lying = mown(pattern, x, z);
            // The order counts, as a later blend covers part of the earlier ones: the darkening at
            // the edge comes last and dims the rest.
            picture.blend(column, row, 0x7C8A4A, worn);
            picture.blend(column, row, lying > 0 ? 0xB8FF9A : 0x03141C, std::abs(lying) * (lying > 0 ? .10f : .07f));
            picture.blend(column, row, 0xB8FF9A, .10f * light);
            picture.blend(column, row, 0x03141C, .42f * std::clamp(beyond / 4.1f, 0.f, 1.f));
        }
    return picture;
}

Sketch paintBoards() {
    Sketch picture(1024, 64);
    for (int i = 0; i < 2; ++i) {
        const float x = 512.f * float(i);
        for (int row = 0; row < 64; ++row) {
            const float share = float(row) / 64;
            const auto mixed = [&](std::uint32_t a, std::uint32_t b) {
                std::uint32_t colour = 0;
                // Mixed channel by channel, since a mix of the packed number would carry from one
                // channel into the next.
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

Sketch paintNet() {
    constexpr int size = 32;
    Sketch picture(size, size, 0xEAF2F7, .06f);
    // Two edges are enough, because the repeated neighbours bring the other two.
    picture.fill({0, 0, size, 4}, 0xEAF2F7, .66f);
    // Starts below the top thread, so that their crossing is not blended twice, to 0.88.
    picture.fill({0, 4, 4, size - 4}, 0xEAF2F7, .66f);
    return picture;
}

Sketch paintCrowd(const Stadium& stadium) {
    constexpr int places = 32, rows = 16, cell = 16;
    Sketch picture(places * cell, rows * cell, 0x142638, 1);
    Grain grain{20260};
    for (int row = 0; row < rows; ++row) {
        picture.fill({0, float(row * cell + 13), places * cell, 3}, 0x0A1826, .8f);
        for (int i = 0; i < places; ++i) {
            if (grain.next() < .06f) continue;
            // The shift is at most 1.5 pixels to either side, so the 8 pixel body stays within the
            // 16 of its place and is not cut at the picture's sides.
            const float x = float(i * cell) + 8 + grain.next() * 3 - 1.5f, y = float(row * cell) + 8 + grain.next() * 2;
            picture.fill({x - 4, y, 8, 8}, supporter(grain, stadium));
            picture.disc({x, y - 2.5f}, 2.8f, 3.2f, faces[std::size_t(grain.next() * 4)]);
        }
    }
    return picture;
}

Sketch paintNearCrowd(const Stadium& stadium) {
    constexpr int places = 8, rows = 5, cell = 32;
    // The height is 160 + 96 = 256 pixels, which five rows fill at 51 pixels apart.
    Sketch picture(places * cell, rows * cell + 96, 0x0A1826, 1);
    Grain grain{4711};
    for (int row = 0; row < rows; ++row)
        for (int i = 0; i < places; ++i) {
            if (grain.next() < .07f) continue;
            const float x = float(i * cell) + 16 + grain.next() * 6 - 3, y = float(row * 51) + 26 + grain.next() * 4;
            picture.disc({x, y}, 14, 11, supporter(grain, stadium), .95f, 4);
            picture.disc({x, y - 3}, 5.5f, 6, faces[std::size_t(grain.next() * 4)], .9f, 3);
        }
    return picture;
}

}  // namespace korvale
