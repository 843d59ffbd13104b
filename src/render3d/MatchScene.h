#pragma once

#include "render3d/BallModel.h"
#include "render3d/Camera.h"
#include "render3d/figure/FigureCrew.h"
#include "render3d/stadium/Stadium.h"

#include <span>

namespace korvale {

// The pitch with all that is on and around it, drawn by the GPU in a dozen calls. It survives the loss of the GPU:
// what was there is made again when it is needed next.
class MatchScene {
public:
    explicit MatchScene(rt::gpu::Device& device, Stadium stadium = {});

    void setKit(std::size_t figure, const Kit& kit) { figures_.setKit(figure, kit); }

    struct Frame {
        const MatchCameraControl* camera = nullptr;
        std::span<const Bones> bones;  // of both teams, in the order of the kits
        glm::vec3 ball{};
        float ballSpinX = 0, ballSpinZ = 0;  // degrees
        float crowdLift = 0;                 // metres
    };
    void draw(const Frame& frame);  // on the present target, which is cleared

private:
    struct Pictures {
        rt::gpu::TexturePtr grass, pattern, boards, net, crowd, nearCrowd, white;
    };
    struct Programs {
        rt::gpu::ProgramPtr ground, solid, spots;
    };

    void make();
    void drawSolid(const Solid& solid, const rt::gpu::Texture& picture, const rt::gpu::State& state,
                   const glm::mat4& view, const glm::vec4& tint = glm::vec4(1));
    void drawShadow(const Solid& solid, const rt::gpu::Texture& picture, const rt::gpu::State& state, float dark);
    void drawGround();
    void drawSpots(const Frame& frame, float ballSize);

    rt::gpu::Device& device_;
    Stadium stadium_;
    FigureCrew figures_;

    bool made_ = false;
    Pictures pictures_;
    Programs programs_;
    BallModel ball_;
    Solid ground_, wideLines_, lines_, goals_, nets_, boards_;
    Solid nearPeople_, nearPlain_, bowlPeople_, bowlPlain_;
    rt::gpu::BufferPtr spots_;
    glm::mat4 view_{1};
    rt::Scope scope_;
};

}  // namespace korvale
