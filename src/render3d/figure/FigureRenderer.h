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

// Draws the players of up to two teams, all of them in a few instanced calls.
class FigureRenderer {
public:
    static constexpr std::size_t maxFigures = playerSlots;

    explicit FigureRenderer(rt::gpu::Device& device) : device_(device) {}

    void setKit(std::size_t figure, const Kit& kit);
    bool prepare();  // creates the next GPU resource; false when all exist
    void forget();   // call it after a loss of the GPU context

    // Sets the poses for the following draw calls, in the order of the kits.
    void take(const CameraView& sight, std::span<const Bones> bones);
    void drawShadows();
    void drawBodies();

private:
    void make();
    enum Group : std::size_t { Everybody, ShortHaired = Kit::ShortHair, FullHaired = Kit::FullHair };
    void draw(const GpuMesh& solid, Group group, const rt::gpu::Texture& picture, float edges);

    rt::gpu::Device& device_;
    std::array<Kit, maxFigures> kits_{};
    std::array<std::optional<Kit>, maxFigures> painted_;  // kits on the GPU
    std::size_t count_ = 0;

    bool made_ = false;
    rt::gpu::ProgramPtr figure_, shadow_;
    rt::gpu::TexturePtr kitPictures_, hairPictures_;
    GpuMesh body_, shortHair_, fullHair_, shadows_;
    rt::gpu::BufferPtr slots_;
    struct Members {
        int first = 0, count = 0;  // range in `slots_`
    };
    std::array<Members, 3> groups_;
    glm::vec3 away_{};  // from the camera
    struct {
        glm::mat4 view{1};
        std::array<Bones, maxFigures> bones{};
        std::array<glm::vec4, floodlights.size()> lamps{};  // see Shadows.glsl
    } constants_;
};

}  // namespace korvale
