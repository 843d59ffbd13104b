#pragma once

#include "render3d/Camera.h"
#include "render3d/FigureCrew.h"
#include "render3d/Scenery.h"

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
        std::span<const FigureBones> bones;  // of both teams, in the order of the kits
        Point3 ball;
        float ballSpinX = 0, ballSpinZ = 0;  // degrees
        float crowdLift = 0;                 // metres
    };
    void draw(const Frame& frame);  // on the present target, which is cleared

private:
    struct Pictures {
        rt::gpu::TexturePtr grass, pattern, boards, net, crowd, nearCrowd, white;
    };
    struct Programs {
        rt::gpu::ProgramPtr ground, solid, cast, spots, ball;
    };

    void make();
    void drawSolid(const Solid& solid, const rt::gpu::Texture& picture, const rt::gpu::State& state,
                   const rt::gpu::Program& program, float lift = 0, float tint = 1);
    void drawGround();
    void drawSpots(const Frame& frame, float ballSize);
    void drawBall(const Frame& frame, float size);

    rt::gpu::Device& device_;
    Stadium stadium_;
    FigureCrew figures_;

    bool made_ = false;
    Pictures pictures_;
    Programs programs_;
    Solid ground_, wideLines_, lines_, goals_, nets_, boards_, sphere_;
    Solid nearPeople_, nearPlain_, bowlPeople_, bowlPlain_;
    rt::gpu::BufferPtr spots_;
    Matrix4 view_{};
    rt::Scope scope_;
};

}  // namespace korvale
