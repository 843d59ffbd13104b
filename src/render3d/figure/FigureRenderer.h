#pragma once

#include "data/match/Measures.h"
#include "data/match/Pose.h"
#include "render3d/Camera.h"
#include "render3d/Floodlights.h"
#include "render3d/GpuMesh.h"
#include "render3d/figure/Kit.h"

#include <glm/mat4x4.hpp>

#include <array>
#include <cstddef>
#include <optional>
#include <span>

namespace korvale {

// Men in their kits, up to two teams: all are drawn at once, whatever they do.
class FigureRenderer {
public:
    static constexpr std::size_t most = playerSlots;

    explicit FigureRenderer(rt::gpu::Device& device) : device_(device) {}

    void setKit(std::size_t figure, const Kit& kit);
    bool prepare();  // makes one more piece of what the GPU needs; false when all are there
    void forget();   // the GPU was lost

    // The following draws these, in the order of their kits.
    void take(const CameraView& sight, std::span<const Bones> bones);
    void drawShadows();
    void drawBodies();

private:
    void make();
    enum Group : std::size_t { Everybody, ShortHaired = Kit::ShortHair, FullHaired = Kit::FullHair };
    void draw(const GpuMesh& solid, Group group, const rt::gpu::Texture& picture, float edges);

    rt::gpu::Device& device_;
    std::array<Kit, most> kits_{};
    std::array<std::optional<Kit>, most> painted_;  // as the GPU has them
    std::size_t count_ = 0;

    bool made_ = false;
    rt::gpu::ProgramPtr figure_, shadow_;
    rt::gpu::TexturePtr kitPictures_, hairPictures_;
    GpuMesh body_, shortHair_, fullHair_, shadows_;
    rt::gpu::BufferPtr slots_;
    struct Members {
        int first = 0, count = 0;  // among the slots
    };
    std::array<Members, 3> groups_;
    glm::vec3 away_{};  // from the camera
    struct {
        glm::mat4 view{1};
        std::array<Bones, most> bones{};
        std::array<glm::vec4, floodlights.size()> lamps{};  // see Shadows.glsl
    } constants_;
};

}  // namespace korvale
