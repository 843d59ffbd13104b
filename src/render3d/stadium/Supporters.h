#pragma once

#include "render3d/Camera.h"
#include "render3d/GpuMesh.h"
#include "render3d/stadium/Mood.h"
#include "render3d/stadium/Stadium.h"

#include <glm/vec3.hpp>

#include <cstddef>
#include <span>
#include <vector>

namespace korvale {

// The spectators in the first rows around the pitch, for the close view, and their flags.
class Supporters {
public:
    Supporters() = default;
    Supporters(rt::gpu::Device& device, const Stadium& stadium);

    void draw(rt::gpu::Device& device, const CameraView& sight, const Mood& mood) const;
    const std::vector<glm::vec3>& seats() const { return seats_; }  // of all spectators

private:
    struct Shape {
        rt::gpu::ProgramPtr program;
        GpuMesh solid;
    };
    // Instances of one kind, sorted by block.
    struct Crowd {
        rt::gpu::BufferPtr buffer;
        std::vector<int> firsts;  // the first index of each block, and the end of the last one
    };
    // Draws the instances of consecutive blocks.
    void drawPeople(rt::gpu::Device& device, const Shape& shape, const Crowd& crowd, std::size_t firstBlock,
                    std::size_t endBlock, std::span<const std::byte> constants) const;

    Shape body_, back_, arms_, scarf_, flag_;
    Crowd people_, scarves_, flags_;
    std::vector<glm::vec3> seats_;
};

}  // namespace korvale
