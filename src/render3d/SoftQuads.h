#pragma once

#include "runtime/gpu/Device.h"

#include <glm/mat4x4.hpp>

#include <vector>

namespace korvale {

// Soft light and shadow, all in one call. Colours are premultiplied; light, which is added, has an alpha of 0.
class SoftQuads {
public:
    struct Corner {
        glm::vec3 place;
        glm::vec2 spot;  // from the middle to the edges, -1 to 1 each way
        glm::vec4 colour;
    };

    SoftQuads() = default;
    explicit SoftQuads(rt::gpu::Device& device);

    void quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d);  // in turn
    // `right` and `up` reach from its middle to its edge.
    void disc(const glm::vec3& middle, const glm::vec3& right, const glm::vec3& up, const glm::vec4& colour);
    // All that were added, which are forgotten then.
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
