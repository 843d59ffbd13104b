#include "render3d/MatchScene.h"

#include "data/match/Measures.h"
#include "render3d/Light.h"
#include "render3d/Programs.h"
#include "render3d/SketchTexture.h"
#include "render3d/stadium/Crowd.h"
#include "render3d/stadium/Grass.h"
#include "render3d/stadium/Pitch.h"
#include "render3d/stadium/Stands.h"

#include <glm/ext/matrix_transform.hpp>

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace korvale {

extern const std::string_view groundText, solidText, spotsText;

namespace {

constexpr float grownInWideView = 1.6f;  // the power by which the ball grows with the camera's distance
constexpr std::uint32_t nightGround = 0x0A1826;

}  // namespace

MatchScene::MatchScene(rt::gpu::Device& device, Stadium stadium)
    : device_(device), stadium_(stadium), figures_(device) {
    device.renewed.connect(scope_, [this] {
        made_ = false;
        figures_.forget();
    });
}

void MatchScene::make() {
    if (std::exchange(made_, true)) return;
    programs_ = {programOf(device_, {"match ground", groundText}), programOf(device_, {"match solid", solidText}),
                 programOf(device_, {"match spots", spotsText})};
    ball_ = BallModel(device_);
    ground_ = {device_, groundMesh()};
    wideLines_ = {device_, lineMesh(.22f)};
    lines_ = {device_, lineMesh(.12f)};
    goals_ = {device_, goalMesh()};
    nets_ = {device_, netMesh()};
    boards_ = {device_, boardMesh()};
    const Rows near = nearRows(), bowl = bowlRows(stadium_);
    nearPeople_ = {device_, near.people};
    nearPlain_ = {device_, near.plain};
    bowlPeople_ = {device_, bowl.people};
    bowlPlain_ = {device_, bowl.plain};
    pictures_.grass = makeTexture(device_, paintGrass(), 5);
    pictures_.pattern = makeTexture(device_, paintPattern(stadium_.pattern), 2);
    pictures_.boards = makeTexture(device_, paintBoards());
    pictures_.net = makeTexture(device_, paintNet());
    pictures_.crowd = makeTexture(device_, paintCrowd(stadium_));
    pictures_.nearCrowd = makeTexture(device_, paintNearCrowd(stadium_));
    pictures_.white = makeTexture(device_, Sketch(4, 4, 0xFFFFFF, 1), 1);
    spots_ = device_.makeBuffer(0);
}

void MatchScene::drawSolid(const Solid& solid, const rt::gpu::Texture& picture, const rt::gpu::State& state,
                           const glm::mat4& view, const glm::vec4& tint) {
    const auto attributes = meshAttributes(*solid.vertices);
    const struct {
        glm::mat4 view;
        glm::vec4 tint;
    } constants{view, tint};
    const rt::gpu::TextureUse use{&picture, true, true};
    device_.draw({.program = programs_.solid.get(),
                  .attributes = attributes,
                  .indices = solid.indices.get(),
                  .count = solid.count,
                  .textures = {&use, 1},
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = state});
}

void MatchScene::drawShadow(const Solid& solid, const rt::gpu::Texture& picture, const rt::gpu::State& state,
                            float dark) {
    drawSolid(solid, picture, state, view_ * shadowFall, {0, 0, 0, dark});
}

void MatchScene::drawGround() {
    const auto attributes = meshAttributes(*ground_.vertices);
    const rt::gpu::TextureUse uses[]{{pictures_.grass.get(), true, true}, {pictures_.pattern.get()}};
    device_.draw({.program = programs_.ground.get(),
                  .attributes = attributes,
                  .indices = ground_.indices.get(),
                  .count = ground_.count,
                  .textures = uses,
                  .vertexConstants = rt::gpu::bytesOf(view_),
                  .state = drawing::onGround});
}

// Under every foot and the ball.
void MatchScene::drawSpots(const Frame& frame, float ballSize) {
    std::vector<glm::vec4> spots;  // see Spots.glsl
    spots.reserve(2 * frame.bones.size() + 1);
    const bool wide = frame.camera->viewStatus() == MatchCameraControl::wide;
    for (const Bones& bones : wide ? std::span<const Bones>{} : frame.bones)
        for (const bone::Name foot : {bone::LeftFoot, bone::RightFoot}) {
            const float aside = foot == bone::LeftFoot ? legAside : -legAside;
            const glm::vec3 at = glm::vec4(.05f, .03f, aside, 1) * bones[foot];
            const float near = std::max(0.f, 1 + at.y / 2);
            spots.emplace_back(at.x, at.z, .34f * near, .42f * near);
        }
    const glm::vec4 under = shadowFall * glm::vec4(frame.ball.x, std::min(frame.ball.y, 0.f), frame.ball.z, 1);
    spots.emplace_back(under.x, under.z, .2f * ballSize, .5f);
    device_.refill(*spots_, std::as_bytes(std::span(spots)));
    const rt::gpu::Attribute attribute{.buffer = spots_.get(), .stride = sizeof(glm::vec4), .perInstance = true};
    device_.draw({.program = programs_.spots.get(),
                  .kind = rt::gpu::Draw::Kind::Strip,
                  .attributes = {&attribute, 1},
                  .count = 4,
                  .instances = int(spots.size()),
                  .vertexConstants = rt::gpu::bytesOf(view_),
                  .state = drawing::onGround});
}

void MatchScene::draw(const Frame& frame) {
    if (device_.lost()) return;
    make();
    view_ = frame.camera->viewProjection();
    const bool wide = frame.camera->viewStatus() == MatchCameraControl::wide;
    const float ballSize = std::pow(frame.camera->distance() / frame.camera->baseDistance() / .45f, grownInWideView);

    device_.clear({.colour = {{float(nightGround >> 16) / 255, float(nightGround >> 8 & 255) / 255,
                               float(nightGround & 255) / 255, 1}}});
    drawGround();
    drawSolid(wide ? wideLines_ : lines_, *pictures_.white, drawing::once, view_, glm::vec4(.5f));
    device_.clear({.stencil = 0});
    drawShadow(goals_, *pictures_.white, drawing::once, .3f);
    drawShadow(nets_, *pictures_.net, drawing::onGround, .25f);
    drawSpots(frame, ballSize);
    if (!wide) {
        figures_.take(view_, frame.bones);
        figures_.drawShadows();
    }
    drawSolid(wide ? bowlPlain_ : nearPlain_, *pictures_.white, drawing::inside, view_);
    drawSolid(wide ? bowlPeople_ : nearPeople_, wide ? *pictures_.crowd : *pictures_.nearCrowd, drawing::inside,
              glm::translate(view_, {0, -frame.crowdLift, 0}));
    drawSolid(boards_, *pictures_.boards, drawing::inside, view_);
    drawSolid(goals_, *pictures_.white, drawing::solid, view_);
    if (!wide) figures_.drawBodies();
    ball_.draw(device_, view_,
               {{frame.ball.x, std::min(frame.ball.y, 0.f), frame.ball.z},
                ballRadius * ballSize,
                frame.ballSpinX,
                frame.ballSpinZ});
    drawSolid(nets_, *pictures_.net, drawing::thin, view_);
}

}  // namespace korvale
