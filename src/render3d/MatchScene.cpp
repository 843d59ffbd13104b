#include "render3d/MatchScene.h"

#include "render3d/MatchPrograms.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

namespace korvale {

namespace {

constexpr float ballRadius = .14f;
constexpr float grownInWideView = 1.6f;  // the power by which the ball grows with the camera's distance
constexpr std::uint32_t nightGround = 0x0A1826;

std::array<rt::gpu::Attribute, 3> solidAttributes(const rt::gpu::Buffer& buffer) {
    constexpr int stride = sizeof(MeshVertex);
    return {{{0, &buffer, 0, stride, 3},
             {1, &buffer, 12, stride, 2},
             {2, &buffer, 20, stride, 4, rt::gpu::Attribute::Type::Share}}};
}

Mesh sphereMesh() {
    constexpr int rows = 8, columns = 14;
    constexpr float half = std::numbers::pi_v<float>;
    Mesh mesh;
    const auto at = [](int row, int column) {
        const float up = float(row) / rows * half, turn = float(column) / columns * 2 * half;
        return MeshVertex{{std::sin(up) * std::cos(turn), std::cos(up), std::sin(up) * std::sin(turn)}, {}, 0};
    };
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            mesh.quad(at(row, column), at(row, column + 1), at(row + 1, column + 1), at(row + 1, column));
    return mesh;
}

struct ViewConstants {
    Matrix4 view;
    std::array<float, 4> more{};
};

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
    programs_ = {programs::made(device_, programs::ground), programs::made(device_, programs::solid),
                 programs::made(device_, programs::cast), programs::made(device_, programs::spots),
                 programs::made(device_, programs::ball)};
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
    sphere_ = {device_, sphereMesh()};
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
                           const rt::gpu::Program& program, float lift, float tint) {
    const auto attributes = solidAttributes(*solid.vertices);
    const ViewConstants constants{view_, {lift, tint, 0, 0}};
    const rt::gpu::TextureUse use{&picture, true, true};
    device_.draw({.program = &program,
                  .attributes = attributes,
                  .indices = solid.indices.get(),
                  .count = solid.count,
                  .textures = {&use, 1},
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = state});
}

void MatchScene::drawGround() {
    const auto attributes = solidAttributes(*ground_.vertices);
    const ViewConstants constants{view_};
    const rt::gpu::TextureUse uses[]{{pictures_.grass.get(), true, true}, {pictures_.pattern.get()}};
    device_.draw({.program = programs_.ground.get(),
                  .attributes = attributes,
                  .indices = ground_.indices.get(),
                  .count = ground_.count,
                  .textures = uses,
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = drawing::onGround});
}

// Under every foot and the ball.
void MatchScene::drawSpots(const Frame& frame, float ballSize) {
    std::vector<MeshVertex> vertices;
    const auto spot = [&](float x, float z, float radius, float alpha) {
        constexpr std::array<float, 2> corners[]{{-1, 1}, {1, 1}, {1, -1}, {-1, 1}, {1, -1}, {-1, -1}};
        for (const auto& c : corners)
            vertices.push_back({{x + c[0] * radius, 0, z + c[1] * radius}, c, paint(0, alpha)});
    };
    const bool wide = frame.camera->viewStatus() == MatchCameraControl::wide;
    for (const FigureBones& bones : wide ? std::span<const FigureBones>{} : frame.bones)
        for (const std::size_t foot : {10u, 11u}) {
            const float left = foot == 10 ? .092f : -.092f;
            const auto along = [&](std::size_t row) {
                const auto& r = bones[foot * 3 + row];
                return r[0] * .05f + r[1] * .03f + r[2] * left + r[3];
            };
            const float near = std::max(0.f, 1 + along(1) / 2);
            spot(along(0), along(2), .34f * near, .42f * near);
        }
    const float height = std::max(0.f, -frame.ball.y);
    spot(frame.ball.x - .3f * height, frame.ball.z - .5f * height, .2f * ballSize, .5f);
    device_.refill(*spots_, std::as_bytes(std::span(vertices)));
    const auto attributes = solidAttributes(*spots_);
    const ViewConstants constants{view_};
    device_.draw({.program = programs_.spots.get(),
                  .attributes = attributes,
                  .count = int(vertices.size()),
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = drawing::onGround});
}

void MatchScene::drawBall(const Frame& frame, float size) {
    constexpr float degree = std::numbers::pi_v<float> / 180;
    const float ca = std::cos(frame.ballSpinX * degree), sa = std::sin(frame.ballSpinX * degree);
    const float cb = std::cos(frame.ballSpinZ * degree), sb = std::sin(frame.ballSpinZ * degree);
    const float radius = ballRadius * size;
    const struct {
        ViewConstants view;
        std::array<std::array<float, 4>, 3> turn;
    } constants{{view_, {frame.ball.x, std::min(frame.ball.y, 0.f) - radius, frame.ball.z, radius}},
                {{{cb, -sb * ca, sb * sa, 0}, {sb, cb * ca, -cb * sa, 0}, {0, sa, ca, 0}}}};
    const auto attributes = solidAttributes(*sphere_.vertices);
    device_.draw({.program = programs_.ball.get(),
                  .attributes = {attributes.data(), 1},
                  .indices = sphere_.indices.get(),
                  .count = sphere_.count,
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = drawing::solid});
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
    drawSolid(wide ? wideLines_ : lines_, *pictures_.white, drawing::once, *programs_.solid, 0, .5f);
    device_.clear({.stencil = 0});
    drawSolid(goals_, *pictures_.white, drawing::once, *programs_.cast, 0, .3f);
    drawSolid(nets_, *pictures_.net, drawing::onGround, *programs_.cast, 0, .25f);
    drawSpots(frame, ballSize);
    if (!wide) {
        figures_.take(view_, frame.bones);
        figures_.drawShadows();
    }
    drawSolid(wide ? bowlPlain_ : nearPlain_, *pictures_.white, drawing::inside, *programs_.solid);
    drawSolid(wide ? bowlPeople_ : nearPeople_, wide ? *pictures_.crowd : *pictures_.nearCrowd, drawing::inside,
              *programs_.solid, frame.crowdLift);
    drawSolid(boards_, *pictures_.boards, drawing::inside, *programs_.solid);
    drawSolid(goals_, *pictures_.white, drawing::solid, *programs_.solid);
    if (!wide) figures_.drawBodies();
    drawBall(frame, ballSize);
    drawSolid(nets_, *pictures_.net, drawing::thin, *programs_.solid);
}

}  // namespace korvale
