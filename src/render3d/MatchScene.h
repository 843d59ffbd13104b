#pragma once

#include "render3d/BallFlight.h"
#include "render3d/BallModel.h"
#include "render3d/Camera.h"
#include "render3d/Lights.h"
#include "render3d/Pixmap.h"
#include "render3d/figure/FigureRenderer.h"
#include "render3d/stadium/Mood.h"
#include "render3d/stadium/Stadium.h"
#include "render3d/stadium/Supporters.h"

#include <cstddef>
#include <future>
#include <span>

namespace korvale {

// The 3D scene of a match at night. After a loss of the GPU context, its resources are created again when they are
// needed.
class MatchScene {
public:
    explicit MatchScene(rt::gpu::Device& device, const Stadium& stadium = {});

    void setKit(std::size_t figure, const Kit& kit) { figures_.setKit(figure, kit); }

    // Creates the next GPU resource; false when all exist. Call it in idle frames: the first draw, and the first close
    // view, otherwise create the rest at once, which causes a long frame.
    bool prepare();

    struct Frame {
        const MatchCameraControl* camera = nullptr;
        std::span<const Bones> bones;  // both teams, in the order of the kits
        glm::vec3 ball{};
        float ballSpinX = 0, ballSpinZ = 0;  // degrees
        BallFlight flight{};
        Mood mood{};
    };
    void draw(const Frame& frame);  // clears the current render target first

private:
    struct Pictures {
        rt::gpu::TexturePtr blades, light, boards, net, crowd, white;
    };
    struct Programs {
        rt::gpu::ProgramPtr ground, solid, net;
    };

    void begin();
    bool makePiece();
    void makeGround();
    void makeSolids();
    void makeNets();
    void makeBall();
    void makePeople();
    void makeBowl();
    void makeLight();
    void drawSolid(const GpuMesh& solid, const rt::gpu::Texture& picture, const rt::gpu::State& state,
                   const SolidLook& look = {});
    void drawGround(const Mood& mood);
    void drawStands(const Mood& mood);
    void drawNets(const BallFlight::Bulge& bulge);
    void drawConfetti(const Frame& frame);

    rt::gpu::Device& device_;
    Stadium stadium_;
    FigureRenderer figures_;

    std::size_t made_ = 0;  // number of created resources
    std::future<Pixmap> light_;
    Pictures pictures_;
    Programs programs_;
    BallModel ball_;
    Supporters supporters_;
    SoftQuads soft_;
    GpuMesh ground_, wideLines_, lines_, goals_, nets_, boards_, boardGlow_, slope_, bowlPeople_, bowlPlain_, confetti_;
    CameraView sight_;  // of the current frame
    rt::Scope scope_;
};

}  // namespace korvale
