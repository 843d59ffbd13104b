/*
 * Draws the close crowd as instanced flat shapes. The constructor creates one instance per
 * spectator, scarf and flag, sorted by seat block, and uploads them with the index at which each
 * block starts. draw() asks which blocks are visible and from which side, joins neighbouring
 * blocks into runs, and has drawPeople() draw each run with a suitable shape. All random details
 * come from one generator with a fixed seed, so an additional draw from it changes everything
 * generated later.
 */
#include "render3d/stadium/Supporters.h"

#include "render3d/Programs.h"
#include "render3d/stadium/Crowd.h"
#include "render3d/stadium/Ring.h"
#include "render3d/stadium/Seats.h"

#include <bitset>
#include <cstddef>
#include <initializer_list>

namespace korvale {

// Without `extern`, constants at namespace scope would be local to this file.
extern const std::string_view peopleText, flagsText;

namespace {

// A spectator or a flag, as instance data.
struct Supporter {
    // These 20 bytes are read directly as vertex attributes, so changes here must be matched in
    // drawPeople().
    glm::vec3 seat;
    std::uint32_t shirt;  // and a random value in the highest byte
    std::uint32_t other;  // skin colour, or the flag's second colour; the side in the highest byte
};

// The seats behind the goal that the guests attack.
bool isGuests(const glm::vec3& seat) {
    return seat.x < -44 && seat.z > -1;
}

// Stores a value from 0 to 1 in the alpha channel.
std::uint32_t withShare(std::uint32_t rgb, float share) {
    // The share must not exceed 1, or the highest byte would overflow. A share of .25 is stored as
    // 64.
    return (packColour(rgb) & 0xFFFFFF) | std::uint32_t(share * 255 + .5f) << 24;
}

Supporter personAt(const seats::Place& place, const Stadium& stadium, XorShift& grain) {
    // Rows get darker towards the back, from .95 in row 0 to .35 in row 12, before the random
    // variation.
    const float light = (.95f - .05f * float(place.row)) * (.78f + .22f * grain.next());
    // About a third of the spectators wear a neutral coat instead of club colours.
    const bool guests = isGuests(place.seat), neutral = grain.next() >= .67f;
    const std::uint32_t shirt = neutral ? crowdCoat(grain) : (guests ? stadium.away : stadium.home).first;
    // Neutral spectators among the home fans get .25, which sets them apart from both sides. Among
    // the guests they count fully as guests.
    const float side = guests ? 1 : neutral ? .25f : 0;
    // Braces evaluate their elements from left to right, so the order of the random draws here is
    // fixed.
    return {place.seat, withShare(shaded(shirt, light), grain.next()),
            withShare(shaded(crowdSkin(grain), .9f * light), side)};
}

Supporter flagAt(const seats::Place& place, const Stadium& stadium, XorShift& grain) {
    const bool guests = isGuests(place.seat);
    const ClubColours& club = guests ? stadium.away : stadium.home;
    // Negative y is up, so this raises the flag by .35 above the seat.
    return {place.seat - glm::vec3(0, .35f, 0), withShare(shaded(club.first, 1.05f), grain.next()),
            withShare(shaded(club.second, .9f), guests ? 1 : 0)};
}

// A vertex of a billboard, see People.glsl and Flags.glsl.
struct ShapeVertex {
    glm::vec2 place;  // right and up
    float part;
};

enum Part { Cloth, Skin, Arm, ScarfArm, Scarf };  // see People.glsl

// Adds a polygon. Corners are in order, starting at the lower left.
void addShape(IndexedMesh<ShapeVertex>& mesh, Part part, std::initializer_list<glm::vec2> corners) {
    const std::size_t first = mesh.vertices.size(), last = first + corners.size() - 1;
    for (const glm::vec2& corner : corners) mesh.vertices.push_back({corner, float(part)});
    // Each quad joins an edge on the left with the opposite one on the right, moving inwards from
    // both ends of the list. Six corners give 0, 1, 4, 5 and then 1, 2, 3, 4. With an odd number,
    // the last quad repeats a corner and becomes a triangle.
    for (std::size_t i = 0; first + i + 1 < last - i; ++i) mesh.quad(first + i, first + i + 1, last - i - 1, last - i);
}

IndexedMesh<ShapeVertex> personShape() {
    IndexedMesh<ShapeVertex> mesh;
    addShape(mesh, Cloth, {{-.21f, 0}, {-.25f, .56f}, {-.13f, .72f}, {.13f, .72f}, {.25f, .56f}, {.21f, 0}});
    addShape(mesh, Skin, {{-.06f, .72f}, {-.12f, .86f}, {-.06f, 1}, {.06f, 1}, {.12f, .86f}, {.06f, .72f}});
    return mesh;
}

// Spectators seen from behind are simplified to dark shapes.
IndexedMesh<ShapeVertex> backShape() {
    IndexedMesh<ShapeVertex> mesh;
    addShape(mesh, Cloth, {{-.23f, 0}, {-.19f, .70f}, {.19f, .70f}, {.23f, 0}});
    addShape(mesh, Skin, {{-.06f, .70f}, {-.12f, .86f}, {-.06f, 1}, {.06f, 1}, {.12f, .86f}, {.06f, .70f}});
    return mesh;
}

IndexedMesh<ShapeVertex> armsShape(Part part) {
    IndexedMesh<ShapeVertex> mesh;
    for (const float side : {-1.f, 1.f})
        addShape(mesh, part, {{side * .26f, .60f}, {side * .33f, 1.20f}, {side * .25f, 1.22f}, {side * .16f, .66f}});
    return mesh;
}

IndexedMesh<ShapeVertex> scarfShape() {
    IndexedMesh<ShapeVertex> mesh = armsShape(ScarfArm);
    // The scarf lies across both hands, which end at 1.20 to 1.22, and sticks out a little on each
    // side.
    addShape(mesh, Scarf, {{-.38f, 1.13f}, {-.38f, 1.25f}, {.38f, 1.25f}, {.38f, 1.13f}});
    return mesh;
}

IndexedMesh<ShapeVertex> flagShape() {
    constexpr int columns = 6, rows = 3;
    IndexedMesh<ShapeVertex> mesh;
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row) {
            // The part depends on the column and not on the position, so columns need their own
            // vertices: at a third of the width, column 1 has part 0 and column 2 has part 1. This
            // keeps the stripe's edges sharp.
            const auto at = [&](int right, int up) {
                const float a = float(column + right) / columns, b = float(row + up) / rows;
                // The outer edges slant half as much as the stripe: .075 instead of .15 at the
                // top.
                const bool edge = column + right == 0 || column + right == columns;
                // The stripe is slanted, because horizontal and vertical ones would look like national flags.
                return ShapeVertex{{a + .3f * (b - .5f) * (edge ? .5f : 1), b}, column == 2 || column == 3 ? 1.f : 0.f};
            };
            mesh.quad(at(0, 0), at(1, 0), at(1, 1), at(0, 1));
        }
    return mesh;
}

}  // namespace

Supporters::Supporters(rt::gpu::Device& device, const Stadium& stadium) {
    using Places = std::vector<seats::Place>;
    // `places` and `people` must have the same order, because the block indices found in one are
    // used for the other.
    const auto crowd = [&](const Places& places, const std::vector<Supporter>& people) {
        Crowd made{device.makeBuffer(0), seats::firsts(places)};
        device.refill(*made.buffer, std::as_bytes(std::span(people)));
        return made;
    };
    XorShift grain{90210};
    Places places = seats::all(grain), withScarf, withFlag;
    std::vector<Supporter> people, scarves, flags;
    seats::arrange(places);
    for (const seats::Place& place : places) {
        people.push_back(personAt(place, stadium, grain));
        seats_.push_back(place.seat);
        if (grain.next() < .955f) continue;
        withScarf.push_back(place);
        // The scarf gets a copy of its owner's data, including the random value, so the shader has
        // the same input for both. Skipping entries keeps the list sorted, so it needs no
        // arrange().
        scarves.push_back(people.back());
    }
    constexpr int flagPlaces = 120, flagRows = 5;
    for (int i = 0; i < flagPlaces; ++i) {
        // Each flag has its own 120th of the ring, so flags are spread out but not evenly spaced.
        // About 70% of these places are used.
        const float along = (float(i) + grain.next()) / flagPlaces * ring::length();
        if (grain.next() < .7f) withFlag.push_back(seats::place(int(grain.next() * flagRows), along, grain));
    }
    // The places follow the ring, but their rows are random, so they still have to be sorted front
    // to back.
    seats::arrange(withFlag);
    for (const seats::Place& place : withFlag) flags.push_back(flagAt(place, stadium, grain));
    people_ = crowd(places, people);
    scarves_ = crowd(withScarf, scarves);
    flags_ = crowd(withFlag, flags);

    const rt::gpu::ProgramPtr program = programOf(device, {"match people", peopleText});
    body_ = {program, {device, personShape()}};
    back_ = {program, {device, backShape()}};
    arms_ = {program, {device, armsShape(Arm)}};
    scarf_ = {program, {device, scarfShape()}};
    flag_ = {programOf(device, {"match flags", flagsText}), {device, flagShape()}};
}

void Supporters::draw(rt::gpu::Device& device, const CameraView& sight, const Mood& mood) const {
    // Both programs get these bytes as they are, so the layout must match their shaders. The
    // fourth component of each vector carries a separate value.
    const struct {
        glm::mat4 view;
        glm::vec4 right, up, away;
    } constants{sight.matrix, {sight.right, mood.clock}, {sight.up, mood.joy()}, {sight.away, mood.forGuests ? 1 : 0}};
    const auto draw = [&](const Shape& shape, const Crowd& crowd, const std::bitset<seats::blocks>& seen) {
        // Consecutive blocks are drawn in one call.
        for (std::size_t first = 0, end; first < seen.size(); first = end) {
            // With blocks 2, 3, 4 and 7 visible, this draws 2 to 5 and 7 to 8, the ends being
            // exclusive. Blocks 79 and 0 are neighbours on the ring, but take two calls.
            for (end = first; end < seen.size() && seen[end];) ++end;
            if (end > first) drawPeople(device, shape, crowd, first, end, rt::gpu::bytesOf(constants));
            while (end < seen.size() && !seen[end]) ++end;
        }
    };
    const seats::Seen seen = seats::seen(sight);
    draw(body_, people_, seen.faces);
    draw(back_, people_, seen.backs);
    draw(scarf_, scarves_, seen.faces | seen.backs);
    // Raised arms are an additional layer over the same instances, left out while there is no joy.
    if (mood.joy() > 0) draw(arms_, people_, seen.faces | seen.backs);
    draw(flag_, flags_, seen.faces);  // flags on the near side would hide the play
}

void Supporters::drawPeople(rt::gpu::Device& device, const Shape& shape, const Crowd& crowd, std::size_t firstBlock,
                            std::size_t endBlock, std::span<const std::byte> constants) const {
    using rt::gpu::Attribute;
    constexpr int corner = sizeof(ShapeVertex), person = sizeof(Supporter);
    const int first = crowd.firsts[firstBlock], count = crowd.firsts[endBlock] - first;
    // Scarves and flags are sparse, so a run of blocks may have none.
    if (count == 0) return;
    const rt::gpu::Buffer* vertices = shape.solid.vertices.get();
    const auto own = [&](int location, std::size_t offset, int numbers, Attribute::Type type) {
        // The run starts through the byte offset: with 100 people before it, shirts start at 100 *
        // 20 + 12 = 2012.
        return Attribute{location, crowd.buffer.get(), first * person + int(offset), person, numbers, type, true};
    };
    const Attribute attributes[]{{0, vertices, offsetof(ShapeVertex, place), corner, 2},
                                 {1, vertices, offsetof(ShapeVertex, part), corner, 1},
                                 own(2, offsetof(Supporter, seat), 3, Attribute::Type::Float),
                                 own(3, offsetof(Supporter, shirt), 4, Attribute::Type::NormalisedByte),
                                 own(4, offsetof(Supporter, other), 4, Attribute::Type::NormalisedByte)};
    device.draw({.program = shape.program.get(),
                 .attributes = attributes,
                 .indices = shape.solid.indices.get(),
                 .count = shape.solid.count,
                 .instances = count,
                 .vertexConstants = constants,
                 .state = drawing::solid});
}

}  // namespace korvale
