#pragma once

#include "render3d/captain/KitPicture.h"
#include "render3d/captain/Skeleton.h"
#include "runtime/gpu/Device.h"

#include <glm/mat4x4.hpp>

#include <span>

namespace korvale::captain {

// The captain on the GPU: his ball and the shadows of both are drawn with him, at once.
class Model {
public:
    explicit Model(rt::gpu::Device& device);

    void wear(std::span<const Pixmap> levels);  // of his kit picture, the largest first
    void draw(const glm::mat4& view, const Bones& bones) const;

private:
    rt::gpu::Device& device_;
    rt::gpu::ProgramPtr program_;
    rt::gpu::BufferPtr vertices_, indices_;
    rt::gpu::TexturePtr picture_;
};

}  // namespace korvale::captain
