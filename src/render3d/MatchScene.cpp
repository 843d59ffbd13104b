/*
 * Draws the match in a fixed order, from the ground up to the glow, and creates the GPU resources
 * for it piece by piece. Both prepare() and draw() advance the same counter, so pieces made in
 * idle frames are not made again, and draw() makes what is left. A restored device sets the
 * counter back to zero. In draw(), the camera's view is stored in sight_ first, because the
 * helpers read it from there; its bowl flag chooses between a far view with simple crowd meshes
 * and a close one with figures and supporters.
 */
#include "render3d/MatchScene.h"

#include "data/match/Measures.h"
#include "render3d/Confetti.h"
#include "render3d/PixmapTexture.h"
#include "render3d/Programs.h"
#include "render3d/stadium/Crowd.h"
#include "render3d/stadium/Grass.h"
#include "render3d/stadium/Net.h"
#include "render3d/stadium/Pitch.h"
#include "render3d/stadium/Stands.h"

#include <glm/ext/matrix_transform.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace korvale {

extern const std::string_view groundText, netText, gpuMeshText;

namespace {

// The growth is near to the power of -1.6: 1 at near = 1, and about 3 at near = 0.5.
constexpr float grownInWideView = 1.6f;  // exponent for the magnification of the ball with the camera's distance
constexpr std::array<float, 4> nightSky{6 / 255.f, 13 / 255.f, 22 / 255.f, 1};

}  // namespace

MatchScene::MatchScene(rt::gpu::Device& device, const Stadium& stadium)
    : device_(device), stadium_(stadium), figures_(device) {
    // The painting gets its own copy of the stadium, since std::async copies its arguments, so the
    // thread doesn't read this object.
    begin();
    device.restored.connect(scope_, [this] {
        begin();
        figures_.forget();
    });
}

// Painting the light takes the longest, so it runs on a background thread.
void MatchScene::begin() {
    // Starting again at 0 makes makePiece() go through the whole list once more and replace what
    // the lost context held.
    made_ = 0;
    // The explicit launch policy matters: without it the painting might be deferred until get()
    // and then run on the drawing thread. If an earlier painting is still running, this assignment
    // waits for it to end.
    light_ = std::async(std::launch::async, paintLight, stadium_);
}

bool MatchScene::prepare() {
    // One call makes at most one piece of the scene, and the figures get their turn after the
    // scene is complete. A lost device also gives false, with the counter left as it is.
    return !device_.lost() && (makePiece() || figures_.prepare());
}

bool MatchScene::makePiece() {
    // The light comes last because it has to wait for the background thread; the six pieces before
    // it give the painting time to finish.
    constexpr std::array pieces{&MatchScene::makeGround, &MatchScene::makeSolids, &MatchScene::makeNets,
                                &MatchScene::makeBall,   &MatchScene::makePeople, &MatchScene::makeBowl,
                                &MatchScene::makeLight};
    if (made_ == pieces.size()) return false;
    (this->*pieces[made_++])();
    return true;
}

void MatchScene::makeGround() {
    programs_.ground = programOf(device_, {"match ground", groundText});
    ground_ = {device_, groundMesh()};
    pictures_.blades = makeTexture(device_, paintBlades(), 5);
}

void MatchScene::makeSolids() {
    programs_.solid = programOf(device_, {"match solid", gpuMeshText});
    // The bowl view draws the .22 lines and the close view the .12 ones, so both are kept ready
    // for a change of camera.
    wideLines_ = {device_, lineMesh(.22f)};
    lines_ = {device_, lineMesh(.12f)};
    goals_ = {device_, goalMesh()};
    boards_ = {device_, boardMesh()};
    boardGlow_ = {device_, boardGlowMesh(stadium_)};
    slope_ = {device_, slopeMesh()};
    // It starts empty, so that drawConfetti() has a mesh to refill.
    confetti_ = {device_, Mesh{}};
    pictures_.boards = makeTexture(device_, paintBoards(stadium_));
    // drawSolid() samples a picture in any case. With a white one, only the vertex colours and the
    // tint count.
    pictures_.white = makeTexture(device_, Pixmap(4, 4, 0xFFFFFF, 1), 1);
}

void MatchScene::makeNets() {
    programs_.net = programOf(device_, {"match nets", netText});
    nets_ = {device_, netMesh()};
    pictures_.net = makeTexture(device_, paintNet());
}

void MatchScene::makeBall() {
    ball_ = BallModel(device_);
    soft_ = SoftQuads(device_);
}

void MatchScene::makePeople() {
    supporters_ = {device_, stadium_};
}

void MatchScene::makeBowl() {
    // People and plain parts are separate meshes because the people hop and carry the crowd
    // picture, while the rest stands still.
    const Rows bowl = bowlRows(stadium_);
    bowlPeople_ = {device_, bowl.people};
    bowlPlain_ = {device_, bowl.plain};
    pictures_.crowd = makeTexture(device_, paintCrowd(stadium_));
}

void MatchScene::makeLight() {
    // get() blocks until the painting is done and leaves the future empty, so this may run once
    // for each begin().
    pictures_.light = makeTexture(device_, light_.get(), 1);
}

void MatchScene::drawSolid(const GpuMesh& solid, const rt::gpu::Texture& picture, const rt::gpu::State& state,
                           const SolidLook& look) {
    const auto attributes = meshAttributes(*solid.vertices);
    // The order and sizes of these fields must match the program's block of constants. The
    // translation is applied before the view, and y points down, so a positive lift raises the
    // mesh by that many metres.
    const struct {
        glm::mat4 view;
        glm::vec4 tint, shift;
    } constants{glm::translate(sight_.matrix, {0, -look.lift, 0}), look.tint, {look.shift, 0, 0, 0}};
    // The last flag asks for mip levels, and is set only for a picture that has more than one.
    const rt::gpu::TextureUse use{&picture, true, true, picture.shape.levels > 1};
    device_.draw({.program = programs_.solid.get(),
                  .attributes = attributes,
                  .indices = solid.indices.get(),
                  .count = solid.count,
                  .textures = {&use, 1},
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = state});
}

// The ground gets darker towards the edges of the screen and flashes after a goal.
void MatchScene::drawGround(const Mood& mood) {
    const auto attributes = meshAttributes(*ground_.vertices);
    // In a close view on a large screen, a blade of grass is about one pixel wide and needs no mip levels.
    const bool tiny = sight_.bowl || device_.screenHeight() < 700;
    const rt::gpu::TextureUse uses[]{{pictures_.blades.get(), true, true, tiny},
                                     {pictures_.light.get(), true, false, false}};
    const struct {
        glm::mat4 view;
        glm::vec4 look;
    } constants{sight_.matrix, {sight_.look, .054f * std::pow(sight_.near, 1.65f), 0}};
    // The flash adds .45 at the moment of the goal, 2.67 in all, and dies away fast: 2.44 after
    // 0.2 seconds, and nearly the usual 2.22 after one.
    const glm::vec4 light(2.22f + (mood.cheers() ? .45f * std::exp(-3.5f * mood.sinceGoal) : 0), 0, 0, 0);
    device_.draw({.program = programs_.ground.get(),
                  .attributes = attributes,
                  .indices = ground_.indices.get(),
                  .count = ground_.count,
                  .textures = uses,
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .fragmentConstants = rt::gpu::bytesOf(light),
                  .state = drawing::ground});
}

void MatchScene::drawStands(const Mood& mood) {
    if (sight_.bowl) {
        drawSolid(bowlPlain_, *pictures_.white, drawing::inside);
        // The sine has a period of one second, and its absolute value gives two hops in that time
        // without sinking below the seats. At a joy of 1 the crowd is .25 up after a quarter of a
        // second.
        const float hop = mood.joy() * .25f * std::abs(std::sin(6.2832f * mood.sinceGoal));
        drawSolid(bowlPeople_, *pictures_.crowd, drawing::inside, {.lift = hop});
    } else {
        supporters_.draw(device_, sight_, mood);
        drawSolid(slope_, *pictures_.white, drawing::inside);
    }
    // The advertising boards scroll, and pulse after a goal.
    constexpr float metresASecond = .64f, pictureLength = 16;
    // The pulse returns about every 0.45 seconds, when the sine crosses zero, and gets weaker. The
    // first peak, after 0.22 seconds, brightens the boards by about 46 percent; their alpha stays
    // 1.
    const float beat =
        mood.cheers() ? .5f * std::exp(-.4f * mood.sinceGoal) * std::abs(std::sin(7 * mood.sinceGoal)) : 0;
    drawSolid(boards_, *pictures_.boards, drawing::inside,
              {.tint = glm::vec4(glm::vec3(1 + beat), 1),
               .shift = std::fmod(mood.clock * metresASecond / pictureLength, 1.f)});
}

// The mesh of the nets stays as it is. Only the place and the depth of the bulge go to the
// program, packed into one vector with the depth in w.
void MatchScene::drawNets(const BallFlight::Bulge& bulge) {
    constexpr int stride = sizeof(NetVertex);
    const rt::gpu::Buffer* vertices = nets_.vertices.get();
    const rt::gpu::Attribute attributes[]{{0, vertices, offsetof(NetVertex, place), stride, 3},
                                          {1, vertices, offsetof(NetVertex, spot), stride, 2},
                                          {2, vertices, offsetof(NetVertex, outwards), stride, 3},
                                          {3, vertices, offsetof(NetVertex, loose), stride, 1}};
    const struct {
        glm::mat4 view;
        glm::vec4 hit;
    } constants{sight_.matrix, {bulge.place, bulge.depth}};
    const rt::gpu::TextureUse use{pictures_.net.get(), true, true};
    device_.draw({.program = programs_.net.get(),
                  .attributes = attributes,
                  .indices = nets_.indices.get(),
                  .count = nets_.count,
                  .textures = {&use, 1},
                  .vertexConstants = rt::gpu::bytesOf(constants),
                  .state = drawing::thin});
}

void MatchScene::drawConfetti(const Frame& frame) {
    if (!frame.mood.cheers()) return;
    // The confetti is computed anew in each frame from the time since the goal, with no state kept
    // between frames. The sign of the ball's x tells at which end it falls, and the scoring side
    // gives the colours.
    confetti_.refill(device_, confetti(frame.mood.sinceGoal, std::copysign(1.f, frame.ball.x),
                                       (frame.mood.forGuests ? stadium_.away : stadium_.home).first));
    if (confetti_.count > 0) drawSolid(confetti_, *pictures_.white, drawing::solid);
}

void MatchScene::draw(const Frame& frame) {
    if (device_.lost()) return;
    // Makes the remaining pieces at once, as everything below relies on them. This can include
    // waiting for the light.
    while (makePiece()) {
    }
    sight_ = frame.camera->sight();
    // A depth of .5 moves the shown ball .4 further out, away from the middle of the pitch. Since
    // y points down, min() with 0 keeps it from being shown below the ground.
    const BallFlight::Bulge bulge = frame.flight.bulge(frame.mood.clock);
    // In the net, the ball is shown where the net bulges.
    const ShownBall ball{
        {frame.ball.x + std::copysign(.8f * bulge.depth, frame.ball.x), std::min(frame.ball.y, 0.f), frame.ball.z},
        std::pow(sight_.near, -grownInWideView)};

    device_.clear({.colour = nightSky});
    drawGround(frame.mood);
    drawSolid(sight_.bowl ? wideLines_ : lines_, *pictures_.white, drawing::onGround, {.tint = glm::vec4(.72f)});
    // These shadows are drawn at once, with the state for things on the ground; the glow gathered
    // in the same soft_ further down needs another state.
    lights::addBallShadows(soft_, ball);
    soft_.draw(device_, sight_.matrix, drawing::onGround);
    if (!sight_.bowl) {
        // take() hands over this frame's view and bones, so it precedes both the shadows here and
        // the bodies below.
        figures_.take(sight_, frame.bones);
        figures_.drawShadows();
    }
    drawStands(frame.mood);
    drawSolid(goals_, *pictures_.white, drawing::solid);
    if (!sight_.bowl) figures_.drawBodies();
    ball_.draw(device_, sight_, {ball.at, ballRadius * ball.growth, frame.ballSpinX, frame.ballSpinZ});
    // Nets come after the goals, bodies and ball, so that what is seen through the meshes is
    // already in the picture.
    drawNets(bulge);
    drawSolid(boardGlow_, *pictures_.white, drawing::thinInside);
    drawConfetti(frame);
    lights::addHalo(soft_, sight_, ball);
    lights::addHaze(soft_, sight_);
    lights::addFlashes(soft_, sight_, frame.mood, supporters_.seats());
    lights::addTrail(soft_, sight_, ball, frame.flight.places());
    soft_.draw(device_, sight_.matrix, drawing::thin);
}

}  // namespace korvale
