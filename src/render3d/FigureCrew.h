#pragma once

#include "data/match/Pose.h"
#include "render3d/Camera.h"
#include "render3d/Kit.h"
#include "render3d/SceneParts.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>

namespace korvale {

// A figure's bones as programs read them.
using FigureBones = std::array<std::array<float, 4>, boneCount * 3>;

// Men in their kits, up to two teams: all are drawn at once, whatever they do.
class FigureCrew {
public:
    static constexpr std::size_t most = 22;

    explicit FigureCrew(rt::gpu::Device& device, std::size_t men = most, int detail = 1)
        : device_(device), men_(men), detail_(detail) {
        forget();
    }

    void setKit(std::size_t figure, const Kit& kit);
    void forget();  // the GPU was lost

    // The following draws these, in the order of their kits.
    void take(const Matrix4& view, std::span<const FigureBones> bones);
    void drawShadows();
    void drawBodies();

private:
    void make();
    void updateKits();
    void draw(const Solid& solid, std::size_t kind, const rt::gpu::Program& program, const rt::gpu::Texture* picture,
              const rt::gpu::State& state, std::array<float, 4> light = {});

    rt::gpu::Device& device_;
    std::size_t men_;
    int detail_;  // of their kits
    std::array<Kit, most> kits_{};
    std::array<bool, most> stale_{};  // kits that the GPU doesn't have yet
    std::size_t count_ = 0;

    bool made_ = false;
    rt::gpu::ProgramPtr figure_, shadow_;
    rt::gpu::TexturePtr kitPictures_, hairPictures_;
    Solid body_, shortHair_, fullHair_;
    rt::gpu::BufferPtr slots_;
    struct Who {
        int first = 0, count = 0;  // among the slots
    };
    std::array<Who, 3> who_;  // everybody; who has short hair, who has full
    struct {
        Matrix4 view{};
        std::array<float, 4> more{};
        std::array<FigureBones, most> bones{};
    } constants_;
};

}  // namespace korvale
