/*
 * Draws up to 22 figures with one instanced call for each mesh. `setKit` just notes a change;
 * `take` creates the GPU objects if needed, paints the changed kits into their texture layers and
 * uploads the figures' numbers. `drawShadows` and `drawBodies` use what it left behind, so `take`
 * must come before them, and again after `forget`.
 */
#include "render3d/FigureCrew.h"

#include "render3d/MatchPrograms.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace korvale {

void FigureCrew::setKit(std::size_t figure, const Kit& kit) {
    kits_[figure] = kit;
    stale_[figure] = true;
}

// The kits themselves are kept, so the next `take` can paint them again.
void FigureCrew::forget() {
    made_ = false;
    stale_.fill(true);
}

void FigureCrew::make() {
    if (std::exchange(made_, true)) return;
    figure_ = programs::made(device_, programs::figure);
    shadow_ = programs::made(device_, programs::figureCast);
    body_ = {device_, figureBody()};
    shortHair_ = {device_, figureHair(1)};
    fullHair_ = {device_, figureHair(2)};
    const int size = kitSize * detail_;
    // A figure's number is also its layer.
    const rt::gpu::Texture::Shape layers{.width = size, .height = size, .levels = 3, .layers = int(men_)};
    kitPictures_ = device_.makeTexture(layers);
    hairPictures_ = device_.makeTexture(layers);
    slots_ = device_.makeBuffer(0);
}

void FigureCrew::updateKits() {
    for (std::size_t i = 0; i < count_; ++i) {
        // Clears the mark while reading it; kits beyond `count_` stay marked until their figure is
        // shown.
        if (!std::exchange(stale_[i], false)) continue;
        fillLayer(device_, *kitPictures_, int(i), paintKit(kits_[i], detail_));
        // Without a hair style the layer may keep an older picture, as no hair is drawn for that
        // figure.
        if (kits_[i].hairStyle > 0) fillLayer(device_, *hairPictures_, int(i), paintHair(kits_[i], detail_));
    }
}

void FigureCrew::take(const Matrix4& view, std::span<const FigureBones> bones) {
    make();
    count_ = std::min(bones.size(), men_);
    updateKits();
    constants_.view = view;
    std::copy_n(bones.begin(), count_, constants_.bones.begin());
    // First everybody, then those of each kind of hair.
    std::vector<float> slots;
    for (std::size_t kind = 0; kind < who_.size(); ++kind) {
        who_[kind].first = int(slots.size());
        for (std::size_t i = 0; i < count_; ++i)
            if (kind == 0 || kits_[i].hairStyle == int(kind)) slots.push_back(float(i));
        who_[kind].count = int(slots.size()) - who_[kind].first;
    }
    device_.refill(*slots_, std::as_bytes(std::span(slots)));
}

void FigureCrew::draw(const Solid& solid, std::size_t kind, const rt::gpu::Program& program,
                      const rt::gpu::Texture* picture, const rt::gpu::State& state, std::array<float, 4> light) {
    using rt::gpu::Attribute;
    if (who_[kind].count == 0) return;
    constexpr int stride = sizeof(FigureVertex);
    const rt::gpu::Buffer* vertices = solid.vertices.get();
    // The offsets rely on FigureVertex holding place, normal, texture coordinates and bone in this
    // order, as floats. The last input advances by figure and starts at the group's first slot, 4
    // bytes each.
    const Attribute attributes[]{{0, vertices, 0, stride, 3},
                                 {1, vertices, 12, stride, 3},
                                 {2, vertices, 24, stride, 2},
                                 {3, vertices, 32, stride, 1},
                                 {4, slots_.get(), who_[kind].first * 4, 4, 1, Attribute::Type::Float, true}};
    const rt::gpu::TextureUse use{picture};
    device_.draw({.program = &program,
                  .attributes = attributes,
                  .indices = solid.indices.get(),
                  .count = solid.count,
                  .instances = who_[kind].count,
                  .textures = {&use, picture ? 1u : 0u},
                  .vertexConstants = rt::gpu::bytesOf(constants_),
                  .fragmentConstants = rt::gpu::bytesOf(light),
                  .state = state});
}

void FigureCrew::drawShadows() {
    draw(body_, 0, *shadow_, nullptr, drawing::once);
}

// Hair has its light painted into its picture.
void FigureCrew::drawBodies() {
    draw(body_, 0, *figure_, kitPictures_.get(), drawing::solid, {.7f, .5f, 0, 0});
    draw(shortHair_, 1, *figure_, hairPictures_.get(), drawing::solid, {1, 0, 0, 0});
    draw(fullHair_, 2, *figure_, hairPictures_.get(), drawing::solid, {1, 0, 0, 0});
}

}  // namespace korvale
