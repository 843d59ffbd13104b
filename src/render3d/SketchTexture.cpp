/*
 * Uploads a pixmap to one layer of a GPU texture and makes the smaller mip levels on the CPU,
 * halving the level before.
 */
#include "render3d/SketchTexture.h"

namespace korvale {

void fillLayer(rt::gpu::Device& device, rt::gpu::Texture& texture, int layer, Pixmap sketch) {
    for (int level = 0; level < texture.shape.levels; ++level) {
        // The parameter is the function's own variable, so replacing it leaves the caller's pixmap
        // as it was.
        if (level > 0) sketch = sketch.halved();
        device.fill(texture, {layer, level, {0, 0, sketch.width(), sketch.height()}}, sketch.bytes());
    }
}

rt::gpu::TexturePtr makeTexture(rt::gpu::Device& device, const Pixmap& sketch, int levels) {
    const rt::gpu::TexturePtr made =
        device.makeTexture({.width = sketch.width(), .height = sketch.height(), .levels = levels});
    fillLayer(device, *made, 0, sketch);
    return made;
}

}  // namespace korvale
