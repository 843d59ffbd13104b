/*
 * Uploads a pixmap to one layer of a texture, halving it again for each further mip level.
 */
#include "render3d/PixmapTexture.h"

namespace korvale {

void fillLayer(rt::gpu::Device& device, rt::gpu::Texture& texture, int layer, Pixmap pixmap) {
    for (int level = 0; level < texture.shape.levels; ++level) {
        // Halves the by-value copy, so 64 pixels become 32, then 16, and the caller's pixmap is
        // untouched.
        if (level > 0) pixmap = pixmap.halved();
        device.fill(texture, {layer, level, {0, 0, pixmap.width(), pixmap.height()}}, pixmap.bytes());
    }
}

rt::gpu::TexturePtr makeTexture(rt::gpu::Device& device, const Pixmap& pixmap, int levels) {
    const rt::gpu::TexturePtr made =
        device.makeTexture({.width = pixmap.width(), .height = pixmap.height(), .levels = levels});
    fillLayer(device, *made, 0, pixmap);
    return made;
}

}  // namespace korvale
