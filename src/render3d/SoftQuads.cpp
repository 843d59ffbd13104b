/*
 * Collects quads as plain triangles on the CPU and sends them to the GPU together. quad() and
 * disc() append corners, and draw() uploads the list, draws it and empties it, so whatever should
 * show again has to be added again.
 */
#include "render3d/SoftQuads.h"

#include "render3d/Programs.h"

#include <cstddef>
#include <span>

namespace korvale {

extern const std::string_view softText;

SoftQuads::SoftQuads(rt::gpu::Device& device)
    : program_(programOf(device, {"match light", softText})), buffer_(device.makeBuffer(0)) {}

void SoftQuads::quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
    // Two triangles share the diagonal from a to c, so 4 corners become 6 vertices. Corners that
    // don't go round the quad would make the triangles overlap.
    corners_.insert(corners_.end(), {a, b, c, a, c, d});
}

void SoftQuads::disc(const glm::vec3& middle, const glm::vec3& right, const glm::vec3& up, const glm::vec4& colour) {
    const auto corner = [&](float x, float y) { return Corner{middle + x * right + y * up, {x, y}, colour}; };
    quad(corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1));
}

void SoftQuads::draw(rt::gpu::Device& device, const glm::mat4& view, const rt::gpu::State& state) {
    // Returns before `buffer_` is dereferenced, which a default-constructed object hasn't set.
    if (corners_.empty()) return;
    device.refill(*buffer_, std::as_bytes(std::span(corners_)));
    constexpr int stride = sizeof(Corner);
    const rt::gpu::Attribute attributes[]{{0, buffer_.get(), offsetof(Corner, place), stride, 3},
                                          {1, buffer_.get(), offsetof(Corner, spot), stride, 2},
                                          {2, buffer_.get(), offsetof(Corner, colour), stride, 4}};
    device.draw({.program = program_.get(),
                 .attributes = attributes,
                 .count = int(corners_.size()),
                 .vertexConstants = rt::gpu::bytesOf(view),
                 .state = state});
    // The vector keeps its capacity, so later quads reuse the memory.
    corners_.clear();
}

}  // namespace korvale
