#pragma once

#include "runtime/gpu/Device.h"

#include <glm/mat4x4.hpp>

#include <vector>

namespace korvale {

// Draws soft light and shadow in one call. Colours are premultiplied; light is additive, with an alpha of 0.
class SoftQuads {
public:
    struct Corner {
        glm::vec3 place;
        glm::vec2 spot;  // -1 to 1 on both axes, 0 at the centre
        glm::vec4 colour;
    };

    SoftQuads() = default;
    explicit SoftQuads(rt::gpu::Device& device);

    void quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d);  // corners in order
    // `right` and `up` reach from the centre to the edge.
    void disc(const glm::vec3& middle, const glm::vec3& right, const glm::vec3& up, const glm::vec4& colour);
    // Draws the collected quads and removes them.
    void draw(rt::gpu::Device& device, const glm::mat4& view, const rt::gpu::State& state);

private:
    rt::gpu::ProgramPtr program_;
    rt::gpu::BufferPtr buffer_;
    std::vector<Corner> corners_;
};

inline glm::vec4 glow(const glm::vec3& colour, float strength) {
    return {colour * strength, 0};
}
inline glm::vec4 shadow(float strength) {
    return {0, 0, 0, strength};
}

}  // namespace korvale
