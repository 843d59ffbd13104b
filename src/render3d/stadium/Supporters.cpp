#include "render3d/stadium/Supporters.h"

#include "render3d/Programs.h"
#include "render3d/stadium/Crowd.h"
#include "render3d/stadium/Ring.h"

#include <glm/common.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <initializer_list>

namespace korvale {

extern const std::string_view peopleText, flagsText;

namespace {

constexpr int rowCount = 13, blockCount = 80;
constexpr int flagRows = 5, flagPlaces = 120;

// Somebody on his seat, or with his flag.
struct Supporter {
    glm::vec3 seat;
    std::uint32_t shirt;  // with a number by which he differs from others
    std::uint32_t other;  // his skin with his side, or the second colour of his flag
};

struct Place {
    int row;
    float along;  // the boards
    glm::vec3 seat;
};

Place placeOf(int row, float along, Grain& grain) {
    const ring::Place edge = ring::place(along);
    const float out = .7f + .6f * float(row) + grain.around(.12f), aside = grain.around(.16f);
    const glm::vec2 at = edge.at + out * edge.out + aside * glm::vec2(-edge.out.y, edge.out.x);
    return {row, along, {at.x, -(.15f + .5f * float(row)), at.y}};
}

// Behind the goal that the guests attack.
bool isGuests(const glm::vec3& seat) {
    return seat.x < -44 && seat.z > -1;
}

// A share of 0 to 1 travels where colours have their alpha.
std::uint32_t withShare(std::uint32_t rgb, float share) {
    return (paint(rgb) & 0xFFFFFF) | std::uint32_t(share * 255 + .5f) << 24;
}

std::vector<Place> allSeats(Grain& grain) {
    std::vector<Place> all;
    for (int row = 0; row < rowCount; ++row) {
        // Rows further out are longer round the corners.
        const float atCorner = ring::cornerRadius / (ring::cornerRadius + .7f + .6f * float(row));
        for (float along = row % 2 ? .25f : 0; along < ring::length();
             along += .5f * (ring::place(along).corner ? atCorner : 1))
            if (grain.next() >= .03f) all.push_back(placeOf(row, along, grain));
    }
    return all;
}

float blockLength() {
    return ring::length() / blockCount;
}

int blockOf(const Place& place) {
    return std::min(int(place.along / blockLength()), blockCount - 1);
}

// Whether any of its people, with all they hold up, may be on the picture.
bool isSeen(int block, const glm::mat4& view) {
    constexpr float deep = .7f + .6f * rowCount, high = 1.5f + .5f * rowCount;
    glm::vec2 least(1e9f), most(-1e9f);
    for (const int end : {block, block + 1})
        for (const float back : {0.f, 1.f}) {
            const ring::Place edge = ring::place(std::fmod(float(end) * blockLength(), ring::length()));
            const glm::vec2 place = edge.at + back * deep * edge.out;
            for (const float up : {0.f, 2.f}) {
                const glm::vec4 at = view * glm::vec4(place.x, -(back * (high - 2) + up), place.y, 1);
                if (at.w <= 0) return false;
                least = glm::min(least, glm::vec2(at) / at.w), most = glm::max(most, glm::vec2(at) / at.w);
            }
        }
    return least.x < 1 && least.y < 1 && most.x > -1 && most.y > -1;
}

// Block by block; who hides others is drawn before them.
void arrange(std::vector<Place>& places) {
    std::ranges::stable_sort(places, {}, [](const Place& place) {
        const bool near = ring::place(place.along).out.y < -.5f;
        return blockOf(place) * rowCount + (near ? rowCount - 1 - place.row : place.row);
    });
}

std::vector<int> firstsOf(const std::vector<Place>& places) {
    std::vector<int> firsts;
    for (int block = 0; block <= blockCount; ++block)
        firsts.push_back(int(std::ranges::lower_bound(places, block, {}, blockOf) - places.begin()));
    return firsts;
}

Supporter personAt(const Place& place, const Stadium& stadium, Grain& grain) {
    const float light = (.95f - .05f * float(place.row)) * (.78f + .22f * grain.next());
    const bool guests = isGuests(place.seat), neutral = grain.next() >= .67f;
    const std::uint32_t shirt = neutral ? crowdCoat(grain) : (guests ? stadium.away : stadium.home).first;
    const float side = guests ? 1 : neutral ? .25f : 0;
    return {place.seat, withShare(shaded(shirt, light), grain.next()),
            withShare(shaded(crowdSkin(grain), .9f * light), side)};
}

Supporter flagAt(const Place& place, const Stadium& stadium, Grain& grain) {
    const bool guests = isGuests(place.seat);
    const ClubColours& club = guests ? stadium.away : stadium.home;
    return {place.seat - glm::vec3(0, .35f, 0), withShare(shaded(club.first, 1.05f), grain.next()),
            withShare(shaded(club.second, .9f), guests ? 1 : 0)};
}

// A corner of a flat figure that faces the camera, see People.glsl and Flags.glsl.
struct ShapeVertex {
    glm::vec2 place;  // right and up
    float part;
};

enum Part { Cloth, Skin, Arm, ScarfArm, Scarf };  // see People.glsl

// Corners in turn, the first of them below on the left.
void addShape(Triangles<ShapeVertex>& mesh, Part part, std::initializer_list<glm::vec2> corners) {
    const std::size_t first = mesh.vertices.size(), last = first + corners.size() - 1;
    for (const glm::vec2& corner : corners) mesh.vertices.push_back({corner, float(part)});
    for (std::size_t i = 0; first + i + 1 < last - i; ++i) mesh.quad(first + i, first + i + 1, last - i - 1, last - i);
}

Triangles<ShapeVertex> personShape() {
    Triangles<ShapeVertex> mesh;
    addShape(mesh, Cloth, {{-.21f, 0}, {-.25f, .56f}, {-.13f, .72f}, {.13f, .72f}, {.25f, .56f}, {.21f, 0}});
    addShape(mesh, Skin, {{-.06f, .72f}, {-.12f, .86f}, {-.06f, 1}, {.06f, 1}, {.12f, .86f}, {.06f, .72f}});
    return mesh;
}

// Who is seen from behind is a dark shape among many.
Triangles<ShapeVertex> backShape() {
    Triangles<ShapeVertex> mesh;
    addShape(mesh, Cloth, {{-.23f, 0}, {-.19f, .70f}, {.19f, .70f}, {.23f, 0}});
    addShape(mesh, Skin, {{-.06f, .70f}, {-.12f, .86f}, {-.06f, 1}, {.06f, 1}, {.12f, .86f}, {.06f, .70f}});
    return mesh;
}

Triangles<ShapeVertex> armsShape(Part part) {
    Triangles<ShapeVertex> mesh;
    for (const float side : {-1.f, 1.f})
        addShape(mesh, part, {{side * .26f, .60f}, {side * .33f, 1.20f}, {side * .25f, 1.22f}, {side * .16f, .66f}});
    return mesh;
}

Triangles<ShapeVertex> scarfShape() {
    Triangles<ShapeVertex> mesh = armsShape(ScarfArm);
    addShape(mesh, Scarf, {{-.38f, 1.13f}, {-.38f, 1.25f}, {.38f, 1.25f}, {.38f, 1.13f}});
    return mesh;
}

Triangles<ShapeVertex> flagShape() {
    constexpr int columns = 6, rows = 3;
    Triangles<ShapeVertex> mesh;
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row) {
            const auto at = [&](int right, int up) {
                const float a = float(column + right) / columns, b = float(row + up) / rows;
                const bool edge = column + right == 0 || column + right == columns;
                // A slanted band: level or upright ones are some state's flag.
                return ShapeVertex{{a + .3f * (b - .5f) * (edge ? .5f : 1), b}, column == 2 || column == 3 ? 1.f : 0.f};
            };
            mesh.quad(at(0, 0), at(1, 0), at(1, 1), at(0, 1));
        }
    return mesh;
}

}  // namespace

Supporters::Supporters(rt::gpu::Device& device, const Stadium& stadium) {
    const auto crowd = [&](const std::vector<Place>& places, const std::vector<Supporter>& people) {
        Crowd made{device.makeBuffer(0), firstsOf(places)};
        device.refill(*made.buffer, std::as_bytes(std::span(people)));
        return made;
    };
    Grain grain{90210};
    std::vector<Place> seats = allSeats(grain), withScarf, withFlag;
    arrange(seats);
    std::vector<Supporter> people, scarves, flags;
    for (const Place& seat : seats) {
        people.push_back(personAt(seat, stadium, grain));
        seats_.push_back(seat.seat);
        if (grain.next() < .955f) continue;
        withScarf.push_back(seat);
        scarves.push_back(people.back());
    }
    for (int i = 0; i < flagPlaces; ++i) {
        const float along = (float(i) + grain.next()) / flagPlaces * ring::length();
        if (grain.next() < .7f) withFlag.push_back(placeOf(int(grain.next() * flagRows), along, grain));
    }
    arrange(withFlag);
    for (const Place& place : withFlag) flags.push_back(flagAt(place, stadium, grain));
    people_ = crowd(seats, people);
    scarves_ = crowd(withScarf, scarves);
    flags_ = crowd(withFlag, flags);

    const rt::gpu::ProgramPtr program = programOf(device, {"match people", peopleText});
    body_ = {program, {device, personShape()}};
    back_ = {program, {device, backShape()}};
    arms_ = {program, {device, armsShape(Arm)}};
    scarf_ = {program, {device, scarfShape()}};
    flag_ = {programOf(device, {"match flags", flagsText}), {device, flagShape()}};
}

template <class Seen>
void Supporters::draw(rt::gpu::Device& device, const Shape& shape, const Crowd& crowd,
                      std::span<const std::byte> constants, Seen seen) const {
    using rt::gpu::Attribute;
    constexpr int corner = sizeof(ShapeVertex), person = sizeof(Supporter);
    const rt::gpu::Buffer* vertices = shape.solid.vertices.get();
    for (int first = 0; first < blockCount; ++first) {
        if (!seen(first)) continue;
        int end = first + 1;
        while (end < blockCount && seen(end)) ++end;
        const int from = crowd.firsts[std::size_t(first)], count = crowd.firsts[std::size_t(end)] - from;
        first = end;
        if (count == 0) continue;
        const auto own = [&](int location, std::size_t offset, int numbers, Attribute::Type type) {
            return Attribute{location, crowd.buffer.get(), from * person + int(offset), person, numbers, type, true};
        };
        const Attribute attributes[]{{0, vertices, offsetof(ShapeVertex, place), corner, 2},
                                     {1, vertices, offsetof(ShapeVertex, part), corner, 1},
                                     own(2, offsetof(Supporter, seat), 3, Attribute::Type::Float),
                                     own(3, offsetof(Supporter, shirt), 4, Attribute::Type::Share),
                                     own(4, offsetof(Supporter, other), 4, Attribute::Type::Share)};
        device.draw({.program = shape.program.get(),
                     .attributes = attributes,
                     .indices = shape.solid.indices.get(),
                     .count = shape.solid.count,
                     .instances = count,
                     .vertexConstants = constants,
                     .state = drawing::solid});
    }
}

void Supporters::draw(rt::gpu::Device& device, const Sight& sight, const Mood& mood) const {
    const struct {
        glm::mat4 view;
        glm::vec4 right, up, away;
    } constants{sight.matrix, {sight.right, mood.clock}, {sight.up, mood.joy()}, {sight.away, mood.forGuests ? 1 : 0}};
    std::array<bool, blockCount> seen{}, far{},
        near{};  // on the picture; there, those who look at us or turn their backs
    for (int block = 0; block < blockCount; ++block) {
        seen[std::size_t(block)] = isSeen(block, sight.matrix);
        const ring::Place edge = ring::place((float(block) + .5f) * blockLength());
        const bool backs = edge.out.x * sight.away.x + edge.out.y * sight.away.z < -.25f;
        (backs ? near : far)[std::size_t(block)] = seen[std::size_t(block)];
    }
    const auto blocks = [&](const Shape& shape, const Crowd& crowd, const std::array<bool, blockCount>& which) {
        draw(device, shape, crowd, rt::gpu::bytesOf(constants), [&](int block) { return which[std::size_t(block)]; });
    };
    blocks(body_, people_, far);
    blocks(back_, people_, near);
    blocks(scarf_, scarves_, seen);
    if (mood.joy() > 0) blocks(arms_, people_, seen);
    blocks(flag_, flags_, far);  // where they hide no play
}

}  // namespace korvale
