/*
 * Draws figures in instanced calls, and their shadows with the same body mesh. A kit is only
 * recorded when it is set; the next take creates what the GPU lacks, repaints changed kits and
 * sorts the figures into groups by hair. The draw calls use the groups, poses and view of the last
 * take, so take has to come first, and again after forget.
 */
#include "render3d/figure/FigureCrew.h"

#include "render3d/Light.h"
#include "render3d/Programs.h"
#include "render3d/SketchTexture.h"
#include "render3d/figure/Figure.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace korvale {

extern const std::string_view figureText;

// Shows its effect after the next take that includes this figure. The index isn't checked here and
// has to fit the arrays.
void FigureCrew::setKit(std::size_t figure, const Kit& kit) {
    kits_[figure] = kit;
    stale_[figure] = true;
}

// The recorded kits survive. Marking them as stale makes the next take paint them into the new
// textures.
void FigureCrew::forget() {
    made_ = false;
    stale_.fill(true);
}

void FigureCrew::make() {
    if (std::exchange(made_, true)) return;
    const auto program = [&](const char* name, int shadow) {
        return programOf(device_,
                         {name, figureText, {{"MEN", int(most)}, {"BONES", int(bone::count)}, {"SHADOW", shadow}}});
    };
    figure_ = program("match figures", 0);
    shadow_ = program("match figures' shadows", 1);
    body_ = {device_, figureBody()};
    shortHair_ = {device_, figureHair(Kit::ShortHair)};
    fullHair_ = {device_, figureHair(Kit::FullHair)};
    const rt::gpu::Texture::Shape layers{.width = kitSize, .height = kitSize, .levels = 3, .layers = int(most)};
    kitPictures_ = device_.makeTexture(layers);
    hairPictures_ = device_.makeTexture(layers);
    slots_ = device_.makeBuffer(0);
}

void FigureCrew::updateKits() {
    // A figure beyond count_ stays stale until a later take includes it.
    for (std::size_t i = 0; i < count_; ++i) {
        if (!std::exchange(stale_[i], false)) continue;
        fillLayer(device_, *kitPictures_, int(i), paintKit(kits_[i]));
        // A bald figure belongs to neither hair group, so whatever its layer holds isn't drawn. A
        // new style arrives through setKit, which makes the figure stale again.
        if (kits_[i].hairStyle != Kit::Bald) fillLayer(device_, *hairPictures_, int(i), paintHair(kits_[i]));
    }
}

void FigureCrew::take(const glm::mat4& view, std::span<const Bones> bones) {
    // Has to precede updateKits, which paints into the textures created here.
    make();
    count_ = std::min(bones.size(), most);
    updateKits();
    view_ = view;
    std::copy_n(bones.begin(), count_, constants_.bones.begin());
    std::vector<float> slots;
    // Each group gets a range of figure numbers in one buffer. The same number stands for a
    // figure's bones and its texture layer, so the numbers must not be compacted.
    for (std::size_t group = 0; group < groups_.size(); ++group) {
        groups_[group].first = int(slots.size());
        for (std::size_t i = 0; i < count_; ++i)
            if (group == Everybody || kits_[i].hairStyle == int(group)) slots.push_back(float(i));
        groups_[group].count = int(slots.size()) - groups_[group].first;
    }
    device_.refill(*slots_, std::as_bytes(std::span(slots)));
}

void FigureCrew::draw(const Solid& solid, Group group, const rt::gpu::Program& program, const rt::gpu::Texture* picture,
                      const rt::gpu::State& state, const glm::vec4& light) {
    using rt::gpu::Attribute;
    const auto [first, count] = groups_[group];
    if (count == 0) return;
    constexpr int stride = sizeof(FigureVertex), slot = sizeof(float);
    const rt::gpu::Buffer* vertices = solid.vertices.get();
    const Attribute attributes[]{{0, vertices, offsetof(FigureVertex, place), stride, 3},
                                 {1, vertices, offsetof(FigureVertex, normal), stride, 3},
                                 {2, vertices, offsetof(FigureVertex, spot), stride, 2},
                                 {3, vertices, offsetof(FigureVertex, bone), stride, 1},
                                 {4, slots_.get(), first * slot, slot, 1, Attribute::Type::Float, true}};
    // Shadows come without a picture; the list of textures is empty then.
    const rt::gpu::TextureUse use{picture};
    device_.draw({.program = &program,
                  .attributes = attributes,
                  .indices = solid.indices.get(),
                  .count = solid.count,
                  .instances = count,
                  .textures = {&use, picture ? 1u : 0u},
                  .vertexConstants = rt::gpu::bytesOf(constants_),
                  .fragmentConstants = rt::gpu::bytesOf(light),
                  .state = state});
}

void FigureCrew::drawShadows() {
    // The product applies shadowFall before the camera's view. It overwrites the view in
    // constants_, which is why drawBodies sets it again.
    constants_.view = view_ * shadowFall;
    draw(body_, Everybody, *shadow_, nullptr, drawing::once);
}

// Hair has its light painted into its picture.
void FigureCrew::drawBodies() {
    constants_.view = view_;
    draw(body_, Everybody, *figure_, kitPictures_.get(), drawing::solid, {.7f, .5f, 0, 0});
    draw(shortHair_, ShortHaired, *figure_, hairPictures_.get(), drawing::solid, {1, 0, 0, 0});
    draw(fullHair_, FullHaired, *figure_, hairPictures_.get(), drawing::solid, {1, 0, 0, 0});
}

}  // namespace korvale
