#pragma once

#include "tarnBones/FrameBatches.h"
#include "tarnBones/ShaderPrograms.h"
#include "tarnBones/TextureTable.h"

#include <functional>
#include <map>

namespace korvale::tarn {

// Executes the commands of a frame on the GPU.
class StreamRenderer {
public:
    StreamRenderer(rt::gpu::Device& device, const TextureTable& textures);

    // Draws to a texture or, if it is null, to the screen; `size` is the size of the stage. Returns the number of
    // draw calls.
    int play(const FrameBatches& frame, const rt::gpu::TexturePtr& target, rt::Point size);

    // Draws particles at their position in the drawing order.
    using DrawParticles = std::function<void(rt::gpu::Device&)>;
    std::uint32_t pushParticleDrawFunction(DrawParticles draw);
    void removeParticleDrawFunction(std::uint32_t slot);

private:
    // Textures for blurring content of one size.
    struct Passes {
        rt::gpu::TexturePtr capture, first, second;
    };
    struct Blur {
        int passes = 0, width = 0, height = 0;
        std::optional<std::array<float, 4>> glow;
        Passes* textures = nullptr;
    };
    // The state of the current unit.
    struct Unit {
        std::size_t matrices = 0;
        const TarnTexture* texture = nullptr;
        std::optional<rt::gpu::PixelRect> clip;
        TransformBlock transform;
        std::array<float, 60> colours{};
    };

    // The state with which quads are drawn. Consecutive quads with the same state share a draw call.
    struct DrawState {
        const rt::gpu::Program* program = nullptr;
        const TarnTexture* texture = nullptr;
        Blend blend = Blend::Normal;
        std::optional<rt::gpu::PixelRect> clip{};
        friend bool operator==(const DrawState&, const DrawState&) = default;
    };

    template <class T>
    T next();
    void execute(Command command);
    std::optional<rt::gpu::PixelRect> readClip();
    Blur readBlur(bool hasBounds);
    void openUnit(std::size_t matrices);
    void drawUnit(Blend blend, const std::array<float, 4>& times);
    void drawUnit(Blend blend, const std::array<float, 4>& times, const std::array<float, 4>& plus);
    void drawSolid();
    void drawGlow(const std::optional<rt::gpu::PixelRect>& clip);
    void drawQuads(const DrawState& state, const TransformBlock& transform, const std::array<float, 4>& tint,
                   std::span<const float> colours = {});
    void flush(std::span<const float> colours = {});  // draws the pending quads
    void beginContainer();
    void endContainer();
    // Blurs the captured content and draws it to this area of the target.
    void compose(const Blur& blur, const rt::Rect& area, const std::optional<rt::gpu::PixelRect>& clip);
    void copy(const rt::gpu::Texture& from, const std::array<float, 4>& place,
              const std::optional<rt::gpu::PixelRect>& clip);
    void capture(Blur& blur);
    void makeBuffers();

    rt::gpu::Device& device_;
    const TextureTable& textures_;
    ShaderPrograms programs_;
    rt::gpu::BufferPtr xy_, uv_, indices_, wholeXY_, wholeUV_;
    std::map<std::pair<int, int>, Passes> passes_;
    std::vector<DrawParticles> particles_;

    const FrameBatches* frame_ = nullptr;
    rt::gpu::TexturePtr target_;
    rt::Point size_;
    std::size_t at_ = 0;        // position in the control stream
    std::size_t vertices_ = 0;  // offset of the pipe's vertices
    std::size_t quad_ = 0;      // index of the pipe's next quad
    int draws_ = 0;
    Unit unit_;
    DrawState state_;
    std::size_t first_ = 0;  // index of the first pending quad
    std::vector<ShaderPrograms::Quad> quads_;
    std::optional<Blur> container_;  // the one that is being captured
    rt::Scope scope_;
};

}  // namespace korvale::tarn
