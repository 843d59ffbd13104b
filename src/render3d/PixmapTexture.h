#pragma once

#include "render3d/Pixmap.h"
#include "runtime/gpu/Device.h"

namespace korvale {

// Creates textures from pixmaps, including their mip levels.
rt::gpu::TexturePtr makeTexture(rt::gpu::Device& device, const Pixmap& pixmap, int levels = 4);
void fillLayer(rt::gpu::Device& device, rt::gpu::Texture& texture, int layer, Pixmap pixmap);

}  // namespace korvale
