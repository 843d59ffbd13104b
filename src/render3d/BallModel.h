#pragma once

#include "render3d/Solid.h"

#include <glm/mat4x4.hpp>

namespace korvale {

// The ball on the GPU.
class BallModel {
public:
    BallModel() = default;
    explicit BallModel(rt::gpu::Device& device);

    struct Place {
        glm::vec3 at{};              // its lowest point
        float radius = 0;            // metres
        float spinX = 0, spinZ = 0;  // degrees
    };
    void draw(rt::gpu::Device& device, const glm::mat4& view, const Place& place) const;

private:
    rt::gpu::ProgramPtr program_;
    Solid sphere_;
};

}  // namespace korvale
