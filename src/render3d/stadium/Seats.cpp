/*
 * Scatters seats in rows outside the boards and groups them into blocks, equal lengths of the
 * ring, for culling. Seats from all() must go through arrange() before firsts() can find the block
 * borders, and seen() then picks the blocks to draw. Up is negative y here.
 */
#include "render3d/stadium/Seats.h"

#include "render3d/stadium/Ring.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cmath>
#include <cstddef>

namespace korvale::seats {
namespace {

constexpr float firstOut = .7f, rowOut = .6f, firstUp = .15f, rowUp = .5f, aside = .5f;

float blockLength() {
    return ring::length() / blocks;
}

int blockOf(const Place& place) {
    // Rounding near the end of the ring could give block 80, hence the limit.
    return std::min(int(place.along / blockLength()), blocks - 1);
}

// Whether any spectator of a block may be visible, including raised arms and flags.
bool isSeen(int block, const glm::mat4& view) {
    constexpr float deep = firstOut + rowOut * rows, high = firstUp + rowUp * rows, reach = 2;
    glm::vec2 least(1e9f), most(-1e9f);
    for (const int end : {block, block + 1})
        for (const float back : {0.f, 1.f})
            for (const float up : {0.f, reach}) {
                const ring::Place edge = ring::place(float(end) * blockLength());
                const glm::vec2 place = edge.at + back * deep * edge.out;
                const glm::vec4 at = view * glm::vec4(place.x, -(back * high + up), place.y, 1);
                // Dividing by a w of zero or less would give a useless position, so one such
                // corner hides the whole block.
                if (at.w <= 0) return false;
                least = glm::min(least, glm::vec2(at) / at.w), most = glm::max(most, glm::vec2(at) / at.w);
            }
    return least.x < 1 && least.y < 1 && most.x > -1 && most.y > -1;
}

}  // namespace

Place place(int row, float along, XorShift& grain) {
    const ring::Place edge = ring::place(along);
    const float out = firstOut + rowOut * float(row) + grain.around(.12f);
    const glm::vec2 at = edge.at + out * edge.out + grain.around(.16f) * glm::vec2(-edge.out.y, edge.out.x);
    // `along` is kept without the sideways shift, so the shift can't move a seat to another block.
    return {row, along, {at.x, -(firstUp + rowUp * float(row)), at.y}};
}

std::vector<Place> all(XorShift& grain) {
    std::vector<Place> places;
    for (int row = 0; row < rows; ++row) {
        // In the corners, outer rows are longer and have more seats.
        const float atCorner = ring::cornerRadius / (ring::cornerRadius + firstOut + rowOut * float(row));
        // Odd rows start half a seat further on. In a corner, row 12 is 13.9 from the centre
        // instead of 6, so steps of .22 along the boards leave .5 between seats.
        for (float along = row % 2 ? aside / 2 : 0; along < ring::length();
             along += aside * (ring::place(along).corner ? atCorner : 1)) {
            constexpr float empty = .03f;
            if (grain.next() >= empty) places.push_back(place(row, along, grain));
        }
    }
    return places;
}

void arrange(std::vector<Place>& places) {
    std::ranges::stable_sort(places, {}, [](const Place& place) {
        const bool nearCamera = ring::place(place.along).out.y < -.5f;
        // On the near side the outermost row comes first: in block 2, row 12 gets key 26 there,
        // but 38 elsewhere.
        return blockOf(place) * rows + (nearCamera ? rows - 1 - place.row : place.row);
    });
}

std::vector<int> firsts(const std::vector<Place>& places) {
    std::vector<int> all;
    // An empty block gets the same index as the next one.
    for (int block = 0; block <= blocks; ++block)
        all.push_back(int(std::ranges::lower_bound(places, block, {}, blockOf) - places.begin()));
    return all;
}

Seen seen(const CameraView& sight) {
    Seen result;
    for (int block = 0; block < blocks; ++block) {
        if (!isSeen(block, sight.matrix)) continue;
        const glm::vec2 out = ring::place((float(block) + .5f) * blockLength()).out;
        const bool turned = out.x * sight.away.x + out.y * sight.away.z < -.25f;
        (turned ? result.backs : result.faces).set(std::size_t(block));
    }
    return result;
}

}  // namespace korvale::seats
