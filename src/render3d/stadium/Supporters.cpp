#include "render3d/stadium/Supporters.h"

#include "render3d/Programs.h"
#include "render3d/stadium/Crowd.h"
#include "render3d/stadium/Ring.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <ranges>

namespace korvale {

extern const std::string_view peopleText, flagsText;

namespace {

constexpr int rowCount = 13, blockCount = 40;
constexpr int flagRows = 5, flagsInBlock = 3;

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

int blockOf(const Place& place) {
    return std::min(int(place.along / ring::length() * blockCount), blockCount - 1);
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

Triangles<ShapeVertex> personShape() {
    enum Part { Cloth, Skin, Arm, Scarf };
    Triangles<ShapeVertex> mesh;
    const auto quad = [&](Part part, glm::vec2 a, glm::vec2 b, glm::vec2 c, glm::vec2 d) {
        const auto at = [&](glm::vec2 place) { return ShapeVertex{place, float(part)}; };
        mesh.quad(at(a), at(b), at(c), at(d));
    };
    quad(Cloth, {-.21f, 0}, {.21f, 0}, {.25f, .56f}, {-.25f, .56f});
    quad(Cloth, {-.25f, .56f}, {.25f, .56f}, {.13f, .72f}, {-.13f, .72f});
    quad(Skin, {-.06f, .72f}, {.06f, .72f}, {.12f, .86f}, {-.12f, .86f});
    quad(Skin, {-.12f, .86f}, {.12f, .86f}, {.06f, 1}, {-.06f, 1});
    for (const float side : {-1.f, 1.f})
        quad(Arm, {side * .26f, .60f}, {side * .16f, .66f}, {side * .25f, 1.22f}, {side * .33f, 1.20f});
    quad(Scarf, {-.38f, 1.13f}, {.38f, 1.13f}, {.38f, 1.25f}, {-.38f, 1.25f});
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
    const auto crowd = [&](const rt::gpu::ProgramText& text, const Triangles<ShapeVertex>& shape,
                           std::vector<Place>& places, auto person) {
        arrange(places);
        std::vector<Supporter> people;
        for (const Place& place : places) people.push_back(person(place));
        Crowd made{programOf(device, text), {device, shape}, device.makeBuffer(0), firstsOf(places)};
        device.refill(*made.buffer, std::as_bytes(std::span(people)));
        return made;
    };
    Grain grain{90210};
    std::vector<Place> seats = allSeats(grain), flags;
    people_ = crowd({"match people", peopleText}, personShape(), seats,
                    [&](const Place& place) { return personAt(place, stadium, grain); });
    for (const Place& place : seats) seats_.push_back(place.seat);
    constexpr int flagPlaces = blockCount * flagsInBlock;
    for (int i = 0; i < flagPlaces; ++i) {
        const float along = (float(i) + grain.next()) / flagPlaces * ring::length();
        if (grain.next() < .7f) flags.push_back(placeOf(int(grain.next() * flagRows), along, grain));
    }
    flags_ = crowd({"match flags", flagsText}, flagShape(), flags,
                   [&](const Place& place) { return flagAt(place, stadium, grain); });
}

template <class Seen>
void Supporters::draw(rt::gpu::Device& device, const Crowd& crowd, std::span<const std::byte> constants,
                      Seen seen) const {
    using rt::gpu::Attribute;
    constexpr int corner = sizeof(ShapeVertex), person = sizeof(Supporter);
    const rt::gpu::Buffer* vertices = crowd.shape.vertices.get();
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
        device.draw({.program = crowd.program.get(),
                     .attributes = attributes,
                     .indices = crowd.shape.indices.get(),
                     .count = crowd.shape.count,
                     .instances = count,
                     .vertexConstants = constants,
                     .state = drawing::solid});
    }
}

void Supporters::draw(rt::gpu::Device& device, const Sight& sight, const Mood& mood) const {
    const struct {
        glm::mat4 view;
        glm::vec4 right, up, away;
    } constants{sight.matrix,
                {sight.right, mood.clock},
                {sight.up, mood.joy()},
                {sight.away, mood.forGuests ? 1 : 0}};
    std::array<bool, blockCount> seen{}, before{};  // on the picture; and so that they hide no play
    for (int block = 0; block < blockCount; ++block) {
        const ring::Place edge = ring::place((float(block) + .5f) / blockCount * ring::length());
        const glm::vec2 middle = edge.at + 4.f * edge.out;
        const glm::vec4 at = sight.matrix * glm::vec4(middle.x, -2, middle.y, 1);
        seen[std::size_t(block)] = at.w > 0 && std::abs(at.x) < 1.55f * at.w && std::abs(at.y) < 1.75f * at.w;
        before[std::size_t(block)] =
            seen[std::size_t(block)] && edge.out.x * sight.away.x + edge.out.y * sight.away.z > -.25f;
    }
    draw(device, people_, rt::gpu::bytesOf(constants), [&](int block) { return seen[std::size_t(block)]; });
    draw(device, flags_, rt::gpu::bytesOf(constants), [&](int block) { return before[std::size_t(block)]; });
}

}  // namespace korvale
