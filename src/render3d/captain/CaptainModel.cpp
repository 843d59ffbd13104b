/*
 * Keeps the captain's mesh on the GPU and draws it in whatever pose the bones give. The
 * constructor uploads vertices and indices once, wear() replaces the kit texture, and draw() sends
 * just the view and the bones. wear() has to come before the first draw(), since `picture_` is
 * empty until then.
 */
#include "render3d/captain/CaptainModel.h"

#include "render3d/GpuMesh.h"
#include "render3d/Programs.h"
#include "render3d/captain/Skin.h"

#include <cstddef>
#include <string_view>

namespace korvale {

extern const std::string_view captainText;

namespace captain {

// The model keeps a reference to the device, which must outlive it.
Model::Model(rt::gpu::Device& device)
    : device_(device),
      program_(programOf(device, {"captain", captainText, {{"BONES", int(boneCount)}}})),
      vertices_(device.makeBuffer(0)),
      indices_(device.makeBuffer(0)) {
    device.refill(*vertices_, std::as_bytes(std::span(captainSkin().vertices)));
    device.refill(*indices_, std::as_bytes(std::span(captainSkin().indices)));
}

void Model::wear(std::span<const Pixmap> levels) {
    // At least one level is required, as front() of an empty span is undefined.
    const Pixmap& largest = levels.front();
    picture_ =
        device_.makeTexture({.width = largest.width(), .height = largest.height(), .levels = int(levels.size())});
    // Levels are uploaded as given, with no halving here, so their sizes must already follow the
    // mip chain.
    for (std::size_t level = 0; level < levels.size(); ++level) {
        const Pixmap& pixmap = levels[level];
        device_.fill(*picture_, {0, int(level), {0, 0, pixmap.width(), pixmap.height()}}, pixmap.bytes());
    }
}

void Model::draw(const glm::mat4& view, const Bones& bones) const {
    // Sent as raw bytes, so the order and layout of the members must match the constants that the
    // program declares.
    const struct {
        glm::mat4 view;
        Bones bones;
    } constants{view, bones};
    constexpr int stride = sizeof(SkinVertex);
    const rt::gpu::Attribute attributes[]{{0, vertices_.get(), offsetof(SkinVertex, place), stride, 3},
                                          {1, vertices_.get(), offsetof(SkinVertex, normal), stride, 3},
                                          {2, vertices_.get(), offsetof(SkinVertex, spot), stride, 2},
                                          {3, vertices_.get(), offsetof(SkinVertex, first), stride, 4}};
    const rt::gpu::TextureUse use{picture_.get()};
    // The depth test lets near parts cover far ones whatever the order of their triangles.
    device_.draw({.program = program_.get(),
                  .attributes = attributes,
                  .indices = indices_.get(),
                  .count = int(captainSkin().indices.size()),
                  .textures = {&use, 1},
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = {.depth = drawing::Compare::Less, .writeDepth = true}});
}

}  // namespace captain
}  // namespace korvale
