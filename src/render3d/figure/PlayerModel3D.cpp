/*
 * Draws one idle footballer into a canvas whose image a display picture shows. fit() makes the
 * canvas once the picture is on stage, and makes it again when the pixel density changes. The
 * motion signal advances the clock in move(), which asks for a redraw at a limited rate. draw()
 * works out the pose from the clock and the heading from the rotation, so a skipped picture loses
 * nothing.
 */
#include "render3d/figure/PlayerModel3D.h"

#include "render3d/Camera.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <glm/ext/matrix_transform.hpp>
#include <glm/trigonometric.hpp>

#include <cmath>
#include <numbers>
#include <utility>

namespace korvale {

namespace {

constexpr double beat = 1.0 / 15;    // he moves slowly: fewer pictures do
constexpr float seenHeight = 2.25f;  // metres, from the soles up
constexpr int kitDetail = 4;
// These two go together: 2.25 m seen from 12 m take about 2.25 / 12 = .1875 radians, so a nearer
// eye needs a wider opening.
constexpr float eye = 12, opening = 0.19f;

// Relaxed, his weight shifting from one leg to the other.
Pose idlePose(float time) {
    // `period` is in seconds and `shift` is a share of it. The unequal periods below keep the
    // whole movement from repeating soon.
    const auto wave = [&](float period, float shift = 0) {
        return std::sin((time / period + shift) * 2 * std::numbers::pi_v<float>);
    };
    Pose pose;
    pose.lean = 1, pose.bend = 2 + 1.4f * wave(3.2f), pose.nod = -4 + 2 * wave(7.3f);
    pose.tilt = 1.5f * wave(9), pose.twist = 5 * wave(11, .2f);
    // The thighs swing against each other: after 2.25 s, a quarter of the period, they stand at
    // 10.5 and 7.5, and their sum stays 18.
    pose.thigh = {5, 3}, pose.thighOut = {9 + 1.5f * wave(9), 9 - 1.5f * wave(9)}, pose.knee = {8, 6},
    pose.toe = {0, 0};
    pose.arm = {3 + 2 * wave(3.2f, .1f), 4 + 2 * wave(3.2f, .15f)}, pose.armOut = {11, 11}, pose.elbow = {16, 18};
    return pose;
}

}  // namespace

PlayerModel3D::PlayerModel3D(float width, float height)
    : width_(width), height_(height), figure_(rt::gpu::Renderer::current().device(), 1, kitDetail) {
    picture_->setBox(rt::Point{width, height});
    picture_->enteredStage.connect(scope_, [this] { fit(); });
    rt::stage().resized.connect(scope_, [this] { fit(); });
    rt::gpu::Renderer::current().device().renewed.connect(scope_, [this] { figure_.forget(); });
    rt::frames().motion.connect(scope_, [this](double seconds) { move(seconds); });
}

// A pixel of his is one of the screen's.
void PlayerModel3D::fit() {
    if (!picture_->onStage()) return;
    const float density = picture_->stageMatrix().a;
    // density_ starts at 0, so the first density found on stage makes a canvas; after that, an
    // unchanged one keeps it.
    if (std::exchange(density_, density) == density) return;
    canvas_.emplace(rt::gpu::Canvas::Shape{.width = int(std::lround(width_ * density)),
                                           .height = int(std::lround(height_ * density)),
                                           .samples = 4,
                                           .density = density},
                    [this](rt::gpu::Device&) { draw(); });
    picture_->setImage(canvas_->image());
}

void PlayerModel3D::setKit(const Kit& kit) {
    figure_.setKit(0, kit);
    // Before fit() has made a canvas, the kit just waits in figure_.
    if (canvas_) canvas_->redraw();
}

void PlayerModel3D::setRotation(float degrees) {
    rotation_ = degrees;
    if (canvas_) canvas_->redraw();
}

void PlayerModel3D::move(double seconds) {
    if (!picture_->onStage()) return;
    time_ += seconds;
    sinceDrawn_ += seconds;
    if (sinceDrawn_ < beat) return;
    sinceDrawn_ = 0;
    // Needs the canvas, so fit() must have run by the time the picture is on stage.
    canvas_->redraw();
}

void PlayerModel3D::draw() {
    // Seen from the height of his chest, a little from above.
    constexpr float tilt = 0.07f, middle = seenHeight / 2 - 0.06f, nearest = 1, farthest = 101;
    glm::mat4 view = glm::translate(lensOf(opening, width_ / height_, nearest, farthest), {0, 0, eye});
    // The shift by `middle` (1.065 m) acts on the figure first, so the tilt turns him about his
    // chest and not about his soles.
    view = glm::translate(glm::rotate(view, tilt, {1, 0, 0}), {0, middle, 0});
    const Bones bones = placeBones(idlePose(float(time_)), {0, 0, -glm::radians(rotation_ + 90)});
    figure_.take(view, {&bones, 1});
    figure_.drawShadows();
    figure_.drawBodies();
}

}  // namespace korvale
