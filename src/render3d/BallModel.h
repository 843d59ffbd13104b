#pragma once

#include "render3d/Camera.h"
#include "render3d/GpuMesh.h"

namespace korvale {

// The GPU model of the ball.
class BallModel {
public:
    BallModel() = default;
    explicit BallModel(rt::gpu::Device& device);

    struct Place {
        glm::vec3 at{};              // its lowest point
        float radius = 0;            // in metres
        float spinX = 0, spinZ = 0;  // in degrees
    };
    void draw(rt::gpu::Device& device, const CameraView& sight, const Place& place) const;

private:
    rt::gpu::ProgramPtr program_;
    GpuMesh sphere_;
};

}  // namespace korvale
