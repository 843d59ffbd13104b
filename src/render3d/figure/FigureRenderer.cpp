/*
 * Draws the visible figures of a match in instanced calls, together with shadows that have a mesh
 * of their own. Kits are compared with those already painted, and prepare does the outstanding GPU
 * work in small portions, so that a caller can spread it before the first take. Whatever is left,
 * take finishes at once before it stores the poses and groups the visible figures by hair. The
 * draw calls then work from this stored state, so they have to follow take.
 */
#include "render3d/figure/FigureRenderer.h"

#include "render3d/PixmapTexture.h"
#include "render3d/Programs.h"
#include "render3d/figure/Figure.h"
#include "render3d/figure/Shadows.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace korvale {

extern const std::string_view figureText, shadowsText;

using rt::gpu::Attribute;

namespace {

// Whether the player or one of his shadows may be visible.
bool isSeen(const Bones& bones, const glm::mat4& view) {
    // Takes a point at height 1 through the hips' bone, as a stand for the whole figure, and on
    // into clip space.
    const glm::vec4 at = view * glm::vec4(glm::vec4(0, 1, 0, 1) * bones[bone::Hips], 1);
    // The screen ends at 1 × w; the rest is a margin for the body and shadows around the point.
    // With w = 10 a figure at x = 14 is kept and one at x = 16 is dropped. A point behind the
    // camera has a negative w and fails both tests.
    return std::abs(at.x) < 1.5f * at.w && std::abs(at.y) < 1.8f * at.w;
}

}  // namespace

void FigureRenderer::setKit(std::size_t figure, const Kit& kit) {
    kits_[figure] = kit;
    // Lets prepare reach this kit before the first take, which then sets the count by the number
    // of poses.
    count_ = std::max(count_, figure + 1);
}

void FigureRenderer::forget() {
    made_ = false;
    // Empty entries differ from every kit, so prepare paints them all again into the new textures.
    painted_ = {};
}

// Does one portion of work per call: first the programs, meshes and empty textures together, then
// one figure's pictures. With 22 kits set and none painted, 23 calls return true and the next
// returns false. A later setKit with a different kit makes it return true again.
bool FigureRenderer::prepare() {
    if (!std::exchange(made_, true)) {
        make();
        return true;
    }
    for (std::size_t i = 0; i < count_; ++i) {
        const Kit& kit = kits_[i];
        if (painted_[i] == kit) continue;
        painted_[i] = kit;
        fillLayer(device_, *kitPictures_, int(i), paintKit(kit));
        if (kit.hairStyle != Kit::Bald) fillLayer(device_, *hairPictures_, int(i), paintHair(kit));
        return true;
    }
    return false;
}

void FigureRenderer::make() {
    const auto program = [&](const char* name, std::string_view text) {
        return programOf(
            device_,
            {name, text, {{"MEN", int(maxFigures)}, {"BONES", int(bone::count)}, {"TOWERS", int(floodlights.size())}}});
    };
    figure_ = program("match figures", figureText);
    shadow_ = program("match figures' shadows", shadowsText);
    body_ = {device_, figureBody()};
    shortHair_ = {device_, figureHair(Kit::ShortHair)};
    fullHair_ = {device_, figureHair(Kit::FullHair)};
    shadows_ = {device_, figureShadows()};
    // The first entry holds firstFall instead of a tower's place and height, so the loop starts at
    // 1.
    constants_.lamps[0] = {firstFall, 0, 0};
    for (std::size_t i = 1; i < floodlights.size(); ++i) constants_.lamps[i] = {floodlights[i], towerHeight, 0};
    const rt::gpu::Texture::Shape layers{.width = kitSize, .height = kitSize, .levels = 3, .layers = int(maxFigures)};
    kitPictures_ = device_.makeTexture(layers);
    hairPictures_ = device_.makeTexture(layers);
    slots_ = device_.makeBuffer(0);
}

void FigureRenderer::take(const CameraView& sight, std::span<const Bones> bones) {
    count_ = std::min(bones.size(), maxFigures);
    // Without this loop a figure could be drawn from a layer that hasn't been painted yet.
    while (prepare()) {
    }
    constants_.view = sight.matrix;
    away_ = sight.away;
    // Copies the unseen figures' bones too, because the slots hold the original numbers.
    std::copy_n(bones.begin(), count_, constants_.bones.begin());
    std::vector<std::size_t> seen;
    for (std::size_t i = 0; i < count_; ++i)
        if (isSeen(bones[i], sight.matrix)) seen.push_back(i);
    std::vector<float> slots;
    // If figures 0, 1 and 3 are seen, with short, no and full hair, the slots are 0, 1, 3, 0, 3.
    // Everybody then has first 0 and count 3, ShortHaired 3 and 1, FullHaired 4 and 1.
    for (std::size_t group = 0; group < groups_.size(); ++group) {
        groups_[group].first = int(slots.size());
        for (const std::size_t i : seen)
            if (group == Everybody || kits_[i].hairStyle == int(group)) slots.push_back(float(i));
        groups_[group].count = int(slots.size()) - groups_[group].first;
    }
    device_.refill(*slots_, std::as_bytes(std::span(slots)));
}

void FigureRenderer::draw(const GpuMesh& solid, Group group, const rt::gpu::Texture& picture, float edges) {
    const auto [first, count] = groups_[group];
    if (count == 0) return;
    constexpr int stride = sizeof(FigureVertex), slot = sizeof(float);
    const rt::gpu::Buffer* vertices = solid.vertices.get();
    // The last attribute advances once per instance and starts at the group's range, so one buffer
    // serves the three groups.
    const Attribute attributes[]{{0, vertices, offsetof(FigureVertex, place), stride, 3},
                                 {1, vertices, offsetof(FigureVertex, normal), stride, 3},
                                 {2, vertices, offsetof(FigureVertex, spot), stride, 2},
                                 {3, vertices, offsetof(FigureVertex, bone), stride, 1},
                                 {4, slots_.get(), first * slot, slot, 1, Attribute::Type::Float, true}};
    const rt::gpu::TextureUse use{&picture};
    device_.draw({.program = figure_.get(),
                  .attributes = attributes,
                  .indices = solid.indices.get(),
                  .count = solid.count,
                  .instances = count,
                  .textures = {&use, 1},
                  .vertexConstants = rt::gpu::bytesOf(constants_),
                  .fragmentConstants = rt::gpu::bytesOf(glm::vec4(away_, edges)),
                  .state = drawing::solid});
}

// Uses the range of everybody, since bald figures cast shadows as well. The vertex layout differs
// from that of the bodies, but the slots and constants are the same.
void FigureRenderer::drawShadows() {
    const auto [first, count] = groups_[Everybody];
    if (count == 0) return;
    constexpr int stride = sizeof(ShadowVertex), slot = sizeof(float);
    const rt::gpu::Buffer* vertices = shadows_.vertices.get();
    const Attribute attributes[]{{0, vertices, offsetof(ShadowVertex, from), stride, 3},
                                 {1, vertices, offsetof(ShadowVertex, to), stride, 3},
                                 {2, vertices, offsetof(ShadowVertex, corner), stride, 3},
                                 {3, vertices, offsetof(ShadowVertex, kind), stride, 3},
                                 {4, slots_.get(), first * slot, slot, 1, Attribute::Type::Float, true}};
    device_.draw({.program = shadow_.get(),
                  .attributes = attributes,
                  .indices = shadows_.indices.get(),
                  .count = shadows_.count,
                  .instances = count,
                  .vertexConstants = rt::gpu::bytesOf(constants_),
                  .state = drawing::onGround});
}

void FigureRenderer::drawBodies() {
    draw(body_, Everybody, *kitPictures_, .62f);
    draw(shortHair_, ShortHaired, *hairPictures_, .37f);
    draw(fullHair_, FullHaired, *hairPictures_, .37f);
}

}  // namespace korvale
