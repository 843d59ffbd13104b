#pragma once

#include "tarnBones/FrameBatches.h"
#include "tarnBones/ShaderPrograms.h"
#include "tarnBones/TextureTable.h"

#include <functional>
#include <map>

namespace korvale::tarn {

// Carries out the commands of a frame on the GPU.
class StreamRenderer {
public:
    StreamRenderer(rt::gpu::Device& device, const TextureTable& textures);

    // On a texture, or the screen where there is none, of this size. Says how often it has drawn.
    int play(const FrameBatches& frame, const rt::gpu::TexturePtr& target, rt::Point size);

    // A function that draws particles in their place among the nodes.
    using DrawParticles = std::function<void(rt::gpu::Device&)>;
    std::uint32_t pushParticleDrawFunction(DrawParticles draw);
    void removeParticleDrawFunction(std::uint32_t slot);

private:
    // Textures in which something of that size is blurred.
    struct Passes {
        rt::gpu::TexturePtr capture, first, second;
    };
    struct Blur {
        int passes = 0, width = 0, height = 0;
        std::optional<std::array<float, 4>> glow;
        Passes* textures = nullptr;
    };
    // The settings of the unit that was opened last.
    struct Unit {
        std::size_t matrices = 0;
        const TarnTexture* texture = nullptr;
        std::optional<rt::gpu::PixelRect> clip;
        TransformBlock transform;
        std::array<float, 60> colours{};
    };

    // The settings with which quads are drawn. Those that follow each other with the same share a draw.
    struct Pen {
        const rt::gpu::Program* program = nullptr;
        const TarnTexture* texture = nullptr;
        Blend blend = Blend::Normal;
        std::optional<rt::gpu::PixelRect> clip{};
        friend bool operator==(const Pen&, const Pen&) = default;
    };

    template <class T>
    T next();
    void obey(Command command);
    std::optional<rt::gpu::PixelRect> readClip();
    Blur readBlur(bool hasBounds);
    void openUnit(std::size_t matrices);
    void drawUnit(Blend blend, const std::array<float, 4>& times);
    void drawUnit(Blend blend, const std::array<float, 4>& times, const std::array<float, 4>& plus);
    void drawSolid();
    void drawGlow(const std::optional<rt::gpu::PixelRect>& clip);
    void drawQuads(const Pen& pen, const TransformBlock& transform, const std::array<float, 4>& tint,
                   std::span<const float> colours = {});
    void send(std::span<const float> colours = {});  // the quads that wait
    void beginContainer();
    void endContainer();
    // Blurs what was captured and lays it on this area of the target.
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
    std::size_t at_ = 0;        // in the control stream
    std::size_t vertices_ = 0;  // where the pipe's begin
    std::size_t quad_ = 0;      // of the pipe, that comes next
    int draws_ = 0;
    Unit unit_;
    Pen pen_;
    std::size_t first_ = 0;  // of the quads that wait
    std::vector<ShaderPrograms::Quad> quads_;
    std::optional<Blur> container_;  // that is being captured
    rt::Scope scope_;
};

}  // namespace korvale::tarn
