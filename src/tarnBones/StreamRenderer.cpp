/*
 * Plays a recorded command stream: commands are read in order from the control data and turned
 * into quads, which are gathered and drawn together until the state changes or a batch is full.
 * Some commands open a unit and later ones draw it. Blurred content takes a detour through a
 * capture texture and passes that alternate between two more, and is then composed onto the
 * target. Each command must consume its data even if it draws nothing, and pending quads must be
 * flushed before the target changes.
 */
#include "tarnBones/StreamRenderer.h"

#include "tarnBones/BlurFilter.h"

#include <cmath>

namespace korvale::tarn {
namespace {

using rt::gpu::Factor;
using rt::gpu::PixelRect;

struct Factors {
    Factor source, target;
};

// For premultiplied colours, indexed by Blend.
constexpr std::array blends{
    Factors{Factor::One, Factor::Zero}, Factors{Factor::One, Factor::OneMinusSourceAlpha},
    Factors{Factor::One, Factor::One},  Factors{Factor::TargetColour, Factor::OneMinusSourceAlpha},
    Factors{Factor::One, Factor::One},  Factors{Factor::Zero, Factor::OneMinusSourceAlpha}};

// Multiplies the colour by the combined alpha: {1, 0.5, 0, 0.5} at a node alpha of 0.5 gives
// {0.25, 0.125, 0, 0.25}.
std::array<float, 4> premultiplied(const std::array<float, 4>& colour, float nodeAlpha) {
    const float alpha = colour[3] * nodeAlpha;
    return {colour[0] * alpha, colour[1] * alpha, colour[2] * alpha, alpha};
}

// Scale and offset that leave the whole quad as it is.
constexpr std::array<float, 4> fullTarget{1, 1, 0, 0};

// The byte offset `at` suits both buffers, because positions and texture coordinates have the same
// stride.
std::array<rt::gpu::Attribute, 2> quadsOf(const rt::gpu::Buffer& xy, const rt::gpu::Buffer& uv, std::size_t at = 0) {
    constexpr int vertex = sizeof(rt::Point);
    return {rt::gpu::Attribute{.location = 0, .buffer = &xy, .offset = int(at), .stride = vertex, .count = 2},
            rt::gpu::Attribute{.location = 1, .buffer = &uv, .offset = int(at), .stride = vertex, .count = 2}};
}

}  // namespace

StreamRenderer::StreamRenderer(rt::gpu::Device& device, const TextureTable& textures)
    : device_(device), textures_(textures), programs_(device) {
    // Objects of the lost context can't be used again. Programs and blur textures are made anew
    // when they are needed, and the null xy_ makes play() rebuild the buffers.
    device_.restored.connect(scope_, [this] {
        programs_.forget();
        passes_.clear();
        xy_ = nullptr;
    });
}

void StreamRenderer::makeBuffers() {
    // These two start empty, because play() refills them with the vertices of each frame.
    xy_ = device_.makeBuffer(0);
    uv_ = device_.makeBuffer(0);
    std::vector<std::uint16_t> indices;
    // Each quad has four corners and two triangles: quad 2 gets the indices 8, 11, 9 and 9, 10,
    // 11.
    for (std::size_t quad = 0; quad < ShaderPrograms::quadsPerDraw; ++quad)
        for (const int corner : {0, 3, 1, 1, 2, 3}) indices.push_back(std::uint16_t(quad * 4 + std::size_t(corner)));
    indices_ = device_.makeBuffer(indices.size() * sizeof indices[0]);
    device_.fill(*indices_, 0, std::as_bytes(std::span(indices)));

    // The vertical axes run in opposite directions: the corner at {-1, 1} takes the texture
    // coordinates {0, 0}.
    constexpr std::array<float, 8> places{-1, 1, 1, 1, 1, -1, -1, -1}, spots{0, 0, 1, 0, 1, 1, 0, 1};
    wholeXY_ = device_.makeBuffer(sizeof places);
    wholeUV_ = device_.makeBuffer(sizeof spots);
    device_.fill(*wholeXY_, 0, std::as_bytes(std::span(places)));
    device_.fill(*wholeUV_, 0, std::as_bytes(std::span(spots)));
}

std::uint32_t StreamRenderer::pushParticleDrawFunction(DrawParticles draw) {
    particles_.push_back(std::move(draw));
    return std::uint32_t(particles_.size() - 1);
}

void StreamRenderer::removeParticleDrawFunction(std::uint32_t slot) {
    // Erasing the entry would shift the later ones, whose slots have already been given out.
    if (slot < particles_.size()) particles_[slot] = nullptr;
}

int StreamRenderer::play(const FrameBatches& frame, const rt::gpu::TexturePtr& target, rt::Point size) {
    draws_ = 0;
    if (device_.lost()) return 0;
    if (!xy_) makeBuffers();
    frame_ = &frame;
    target_ = target;
    size_ = size;
    unit_ = {};
    container_.reset();
    quads_.clear();
    // The vertices of the whole frame are uploaded at once, and each pipe finds its own by a byte
    // offset.
    device_.refill(*xy_, frame.xy.all());
    device_.refill(*uv_, frame.uv.all());
    for (const FrameBatches::Pipe& pipe : frame.pipes()) {
        at_ = pipe.control;
        vertices_ = pipe.vertices;
        quad_ = 0;
        // An invalid animation may announce more commands than it contains.
        for (std::uint32_t i = 0; i < pipe.commands && at_ < frame.control.size(); ++i) execute(next<Command>());
        // The batch must end with its pipe, because first_ counts from vertices_, which changes
        // with the next one.
        flush();
    }
    // A container that was not completed would leave its capture texture as the target.
    if (container_) device_.setTarget(target_);
    return draws_;
}

template <class T>
T StreamRenderer::next() {
    const T value = frame_->control.read<T>(at_);
    at_ += sizeof value;
    return value;
}

void StreamRenderer::execute(Command command) {
    using Four = std::array<float, 4>;
    constexpr Four one{1, 1, 1, 1};
    switch (command) {
        case Command::ColorMultiplyAndOffset: {
            // The fields are read in separate statements, because C++ doesn't fix the order in
            // which function arguments are evaluated.
            const auto blend = next<Blend>();
            const auto times = next<Four>();
            return drawUnit(blend, times, next<Four>());
        }
        case Command::ColorMultiply: {
            const auto blend = next<Blend>();
            return drawUnit(blend, next<Four>());
        }
        case Command::ColorOffset: {
            const auto blend = next<Blend>();
            return drawUnit(blend, one, next<Four>());
        }
        case Command::NoneFilter:
            return drawUnit(next<Blend>(), one);
        case Command::innerGlowFilter:
            return drawGlow(unit_.clip);
        case Command::GlobeGlowFilter:
            // Unlike the inner glow, which uses the unit opened before it, this command brings its
            // own, without matrices.
            openUnit(0);
            return drawGlow(std::exchange(unit_.clip, {}));
        case Command::argbScaleOffset:
            return drawSolid();
        case Command::renderParticle: {
            const auto slot = next<std::uint32_t>();
            // Earlier quads must be drawn first, or they would cover the particles.
            flush();
            if (slot < particles_.size() && particles_[slot]) particles_[slot](device_);
            // The function may have set another target. Within a container, drawing goes on in its
            // capture texture.
            return device_.setTarget(container_ ? container_->textures->capture : target_);
        }
        case Command::renderContainerFilter:
            return beginContainer();
        case Command::renderContainerFilterComplete:
            return endContainer();
        default:
            // The other commands are themselves the number of matrices. Larger values are lowered
            // to 3, because unit_.colours has room for 3 * 20 = 60 floats.
            return openUnit(std::min(std::size_t(command), ShaderPrograms::maxMatrices));
    }
}

std::optional<PixelRect> StreamRenderer::readClip() {
    const auto area = next<std::array<float, 4>>();
    // An area without width or height stands for no clip, not for one that hides everything.
    if (area[2] <= 0 || area[3] <= 0) return {};
    return PixelRect{int(area[0]), int(area[1]), int(area[2]), int(area[3])};
}

// Units.

void StreamRenderer::openUnit(std::size_t matrices) {
    // Nothing is drawn yet: the unit waits for the command that brings its blend and quads.
    unit_.matrices = matrices;
    unit_.texture = textures_.getTarnTexture(next<std::uint32_t>());
    unit_.clip = readClip();
    unit_.transform = next<TransformBlock>();
    for (std::size_t i = 0; i < matrices * 20; ++i) unit_.colours[i] = next<float>();
}

void StreamRenderer::drawUnit(Blend blend, const std::array<float, 4>& times) {
    // Without matrices, the multiplier goes into the tint of each quad, so that units with
    // different multipliers can share a draw call. Matrices need the coloured program, here with
    // an offset of zero.
    if (unit_.matrices > 0) return drawUnit(blend, times, {});
    drawQuads({&programs_.plain(), unit_.texture, blend, unit_.clip}, unit_.transform,
              premultiplied(times, unit_.transform.alpha));
}

void StreamRenderer::drawUnit(Blend blend, const std::array<float, 4>& times, const std::array<float, 4>& plus) {
    // The multiplier takes floats 0 to 3, the offset 4 to 7, and the matrices follow from 8. Two
    // matrices use 48 floats, and three use all 68.
    std::array<float, 68> colours;
    std::ranges::copy(times, colours.begin());
    std::ranges::copy(plus, colours.begin() + 4);
    const std::size_t used = unit_.matrices * 20;
    std::copy_n(unit_.colours.begin(), used, colours.begin() + 8);
    const float alpha = unit_.transform.alpha;
    // The multiplier is already among the constants, so the tint carries only the node's alpha, in
    // all four channels.
    drawQuads({&programs_.coloured(unit_.matrices), unit_.texture, blend, unit_.clip}, unit_.transform,
              {alpha, alpha, alpha, alpha}, std::span(colours).first(8 + used));
}

void StreamRenderer::drawSolid() {
    const auto blend = next<Blend>();
    const std::optional<PixelRect> clip = readClip();
    const auto transform = next<TransformBlock>();
    const auto colour = next<std::array<float, 4>>();
    drawQuads({&programs_.solid(), nullptr, blend, clip}, transform, premultiplied(colour, transform.alpha));
}

void StreamRenderer::drawQuads(const DrawState& state, const TransformBlock& transform,
                               const std::array<float, 4>& tint, std::span<const float> colours) {
    // The counts have different units: 4 in the first and 12 in the second both mean two quads.
    // The first tells how many quads to draw, the second where the next unit starts.
    const std::size_t first = quad_, wanted = next<std::uint32_t>() / 2;
    quad_ += next<std::uint32_t>() / 6;
    // The unit is skipped while its texture has no GPU content. Its counts have been read by now,
    // so the following units still find their quads.
    if (state.texture && !state.texture->texture()) return;
    // A batch draws consecutive quads, so a gap ends it just as a new state does: with 3 quads
    // pending from index 5, only a unit that starts at 8 can join. Colour constants apply to a
    // whole draw call, so a unit that has them is never mixed with others.
    if (state != state_ || first != first_ + quads_.size() || !colours.empty()) flush();
    state_ = state;
    // The count may exceed the vertices that the frame contains, so it is limited to what is left
    // after the pipe's offset.
    const std::size_t end = std::min(first + wanted, (frame_->xy.size() - vertices_) / FrameBatches::quadBytes);
    for (std::size_t quad = first; quad < end; ++quad) {
        // With nothing pending, a unit of 100 quads is drawn as 64 and then 36. Both parts need
        // the colours, and the second batch gets a new first_.
        if (quads_.size() == ShaderPrograms::quadsPerDraw) flush(colours);
        if (quads_.empty()) first_ = quad;
        // Transform and tint belong to the quad rather than to DrawState, so that nodes in
        // different places can share a draw call.
        quads_.push_back({{transform.scaleX, transform.scaleY, transform.x, transform.y},
                          {transform.c, transform.d, transform.b, transform.a},
                          tint});
    }
    if (!colours.empty()) flush(colours);
}

void StreamRenderer::flush(std::span<const float> colours) {
    if (quads_.empty()) return;
    // The indices start at 0 in each draw call, so the attributes are moved to the first pending
    // quad instead.
    const auto attributes = quadsOf(*xy_, *uv_, vertices_ + first_ * FrameBatches::quadBytes);
    const TarnTexture* texture = state_.texture;
    const std::array uses{rt::gpu::TextureUse{.texture = texture ? texture->texture() : nullptr,
                                              .smooth = texture && texture->smoothing != TextureSmoothing::None,
                                              .levels = false}};
    // An unknown blend takes the last entry instead of reading past the table.
    const Factors factors = blends[std::min(std::size_t(state_.blend), blends.size() - 1)];
    device_.draw({.program = state_.program,
                  .attributes = attributes,
                  .indices = indices_.get(),
                  .count = int(quads_.size()) * 6,
                  .textures = std::span(uses).first(texture ? 1 : 0),
                  .vertexConstants = std::as_bytes(std::span(quads_)),
                  .fragmentConstants = std::as_bytes(colours),
                  .state = {.source = factors.source, .target = factors.target, .scissor = state_.clip}});
    quads_.clear();
    ++draws_;
}

// Blurs.

StreamRenderer::Blur StreamRenderer::readBlur(bool hasBounds) {
    Blur blur;
    // Each number is cut to an integer before they are added, so 1.5 and 1.5 give 2 passes.
    blur.passes = int(next<float>());
    blur.passes += int(next<float>());
    blur.width = next<std::int32_t>();
    blur.height = next<std::int32_t>();
    // In this layout, the bounds stand between the size and the glow, so the caller reads both.
    if (hasBounds) return blur;
    if (next<std::int32_t>() != 0) blur.glow = next<std::array<float, 4>>();
    return blur;
}

void StreamRenderer::capture(Blur& blur) {
    // The pending quads belong to the previous target.
    flush();
    // Blurs of the same size share their textures. Elements of a map keep their address when
    // others are added, so the pointer stored below stays valid until passes_ is cleared.
    Passes& textures = passes_[{blur.width, blur.height}];
    for (rt::gpu::TexturePtr* texture : {&textures.capture, &textures.first, &textures.second})
        if (!*texture) *texture = device_.makeTexture({.width = blur.width, .height = blur.height, .target = true});
    blur.textures = &textures;
    device_.setTarget(textures.capture);
    device_.clear({.colour = {{0, 0, 0, 0}}});
}

// Draws a node into a texture, blurs it there, and draws the result to the target.
void StreamRenderer::drawGlow(const std::optional<PixelRect>& clip) {
    const auto blend = next<Blend>();
    Blur blur = readBlur(true);
    // Braces, unlike the parentheses of a call, guarantee that x is read before y.
    const rt::Point bounds{float(next<std::int32_t>()), float(next<std::int32_t>())};
    if (next<std::int32_t>() != 0) blur.glow = next<std::array<float, 4>>();
    const float alpha = unit_.transform.alpha;
    const std::array<float, 4> tint{alpha, alpha, alpha, alpha};
    const DrawState state{&programs_.plain(), unit_.texture, blend};
    // Captures don't nest: within a container, the node goes directly into the container's
    // texture, without its own blur and clip. This comes after the reads, so that the stream stays
    // in step.
    if (container_) return drawQuads(state, unit_.transform, tint);

    TransformBlock inside = unit_.transform;
    const rt::Point origin{(inside.x + 1) / inside.scaleX, (1 - inside.y) / inside.scaleY};
    // The corner is cut to whole numbers, so that the texture's pixels line up with those of a
    // target of the stage's size.
    const rt::Point corner{std::trunc(bounds.x + origin.x - BlurFilter::MAX_BLUR),
                           std::trunc(bounds.y + origin.y - BlurFilter::MAX_BLUR)};
    inside.scaleX = 2 / float(blur.width);
    inside.scaleY = 2 / float(blur.height);
    // Places the same origin within the texture: 50 to the right of the corner of a texture 200
    // wide, x is 50 * 2 / 200 - 1 = -0.5.
    inside.x = (origin.x - corner.x) * inside.scaleX - 1;
    inside.y = 1 - (origin.y - corner.y) * inside.scaleY;
    capture(blur);
    drawQuads(state, inside, tint);
    compose(blur, {corner.x, corner.y, float(blur.width), float(blur.height)}, clip);
}

void StreamRenderer::beginContainer() {
    // Steps over the part of the transform and the blend that precede the blur's data.
    at_ += 16 + sizeof(Blend);
    Blur blur = readBlur(false);
    capture(blur);
    container_ = blur;
}

void StreamRenderer::endContainer() {
    const std::optional<PixelRect> clip = readClip();
    const auto area = next<rt::Rect>();
    // The clip and area are read first, so that the next command is found even if no container is
    // open.
    if (!container_) return;
    compose(*container_, area, clip);
    container_.reset();
}

void StreamRenderer::compose(const Blur& blur, const rt::Rect& area, const std::optional<PixelRect>& clip) {
    // The last captured quads may still be pending and must reach the capture texture before the
    // target changes.
    flush();
    const auto attributes = quadsOf(*wholeXY_, *wholeUV_);
    const rt::gpu::TexturePtr* last = &blur.textures->capture;
    // Each pass reads the result of the one before: three passes write to first, second and first
    // again. The capture itself stays unchanged, because a glow needs it afterwards. Without
    // passes, it is the result.
    for (int pass = 0; pass < blur.passes; ++pass) {
        const rt::gpu::TexturePtr& to = pass % 2 == 0 ? blur.textures->first : blur.textures->second;
        device_.setTarget(to);
        device_.clear({.colour = {{0, 0, 0, 0}}});
        const BlurFilter::Pass samples = BlurFilter::getImageOffsets(pass, blur.width, blur.height);
        const std::array constants{samples.weights, blur.glow.value_or(std::array<float, 4>{}), samples.offsets};
        const std::array uses{rt::gpu::TextureUse{.texture = last->get(), .levels = false}};
        // Only the last pass uses the glow program; those before it just blur.
        device_.draw({.program = &programs_.blur(blur.glow && pass == blur.passes - 1),
                      .attributes = attributes,
                      .indices = indices_.get(),
                      .count = 6,
                      .textures = uses,
                      .fragmentConstants = std::as_bytes(std::span(constants)),
                      .state = {}});
        ++draws_;
        last = &to;
    }
    // The object itself is drawn over its glow.
    if (blur.glow)
        for (int i = 0; i < 2; ++i) copy(*blur.textures->capture, fullTarget, {});
    device_.setTarget(target_);
    const rt::Point middle = area.middle();
    // The quad spans -1 to 1, so its scale is the area's share of the stage. On a stage 800 wide,
    // an area from 100 to 300 has its middle at 200, which gives a scale of 0.25 and an offset of
    // 2 * 200 / 800 - 1 = -0.5.
    copy(**last, {area.width / size_.x, area.height / size_.y, 2 * middle.x / size_.x - 1, 1 - 2 * middle.y / size_.y},
         clip);
}

// Draws at once, past the batch, so the caller must have flushed the pending quads.
void StreamRenderer::copy(const rt::gpu::Texture& from, const std::array<float, 4>& place,
                          const std::optional<PixelRect>& clip) {
    const auto attributes = quadsOf(*wholeXY_, *wholeUV_);
    const std::array uses{rt::gpu::TextureUse{.texture = &from, .levels = false}};
    device_.draw({.program = &programs_.copy(),
                  .attributes = attributes,
                  .indices = indices_.get(),
                  .count = 6,
                  .textures = uses,
                  .vertexConstants = rt::gpu::bytesOf(place),
                  .state = {.scissor = clip}});
    ++draws_;
}

}  // namespace korvale::tarn
