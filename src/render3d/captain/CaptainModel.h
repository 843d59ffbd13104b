#pragma once

#include "render3d/captain/KitPicture.h"
#include "render3d/captain/Skeleton.h"
#include "runtime/gpu/Device.h"

#include <glm/mat4x4.hpp>

#include <span>

namespace korvale::captain {

// The GPU model of the captain, drawn in one call with his ball and the shadows of both.
class Model {
public:
    explicit Model(rt::gpu::Device& device);

    void wear(std::span<const Pixmap> levels);  // mip levels of the kit texture, the largest first
    void draw(const glm::mat4& view, const Bones& bones) const;

private:
    rt::gpu::Device& device_;
    rt::gpu::ProgramPtr program_;
    rt::gpu::BufferPtr vertices_, indices_;
    rt::gpu::TexturePtr picture_;
};

}  // namespace korvale::captain
