/*
 * Draws one idling player into a canvas whose image a picture on the stage shows. The canvas calls
 * draw() back, while the setters and the frame clock just store new values and ask for a redraw.
 * fit() creates the canvas, because the pixel density is known once the picture is on the stage;
 * until then setKit() and setRotation() merely store.
 */
#include "render3d/PlayerModel3D.h"

#include "data/match/Motion.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace korvale {

namespace {

constexpr double beat = 1.0 / 15;    // he moves slowly: fewer pictures do
constexpr float seenHeight = 2.25f;  // metres, from the soles up
constexpr int kitDetail = 4;
constexpr float eye = 12, opening = 0.19f;

// Relaxed, his weight shifting from one leg to the other.
Pose idlePose(float time) {
    // The period is in seconds and the shift in parts of a period, so wave(11, .2f) starts a fifth
    // of the way in.
    const auto wave = [&](float period, float shift = 0) {
        return std::sin((time / period + shift) * 2 * std::numbers::pi_v<float>);
    };
    Pose pose;
    pose.lean = 1, pose.bend = 2 + 1.4f * wave(3.2f), pose.nod = -4 + 2 * wave(7.3f);
    pose.tilt = 1.5f * wave(9), pose.twist = 5 * wave(11, .2f);
    // Both thighs use the same wave with opposite signs: as one leg moves out to 10.5, the other
    // comes in to 7.5.
    pose.thigh = {5, 3}, pose.thighOut = {9 + 1.5f * wave(9), 9 - 1.5f * wave(9)}, pose.knee = {8, 6},
    pose.toe = {0, 0};
    pose.arm = {3 + 2 * wave(3.2f, .1f), 4 + 2 * wave(3.2f, .15f)}, pose.armOut = {11, 11}, pose.elbow = {16, 18};
    return pose;
}

FigureBones bonesOf(const Pose& pose, float facing) {
    const Bones placed = placeBones(pose, {0, 0, facing});
    FigureBones bones;
    for (std::size_t i = 0; i < boneCount; ++i)
        for (std::size_t row = 0; row < 3; ++row) bones[i * 3 + row] = placed[i][row];
    return bones;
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
    // Stores the new density and compares the old one, so a resize that leaves it unchanged keeps
    // the canvas.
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
    // At 60 frames a second about every fourth one is drawn. The surplus is dropped, so a long
    // frame causes no burst of redraws.
    if (sinceDrawn_ < beat) return;
    sinceDrawn_ = 0;
    canvas_->redraw();
}

void PlayerModel3D::draw() {
    // Seen from the height of his chest, a little from above.
    const float scale = 1 / std::tan(opening / 2), aspect = width_ / height_, tilt = 0.07f;
    // The point 1.065 m above the soles lands on the view axis, 12 m from the eye; y points down
    // before the lens flips it.
    const float c = std::cos(tilt), s = std::sin(tilt), middle = seenHeight / 2 - 0.06f;
    const Matrix4 place{{{1, 0, 0, 0}, {0, c, -s, middle * c}, {0, s, c, eye + middle * s}, {0, 0, 0, 1}}};
    // The last row copies the distance into w for the perspective. At 12 m the view is 2 * 12 *
    // tan(0.095) = 2.29 m high, just more than seenHeight.
    const Matrix4 lens{{{scale / aspect, 0, 0, 0}, {0, -scale, 0, 0}, {0, 0, 1.02f, -2.02f}, {0, 0, 1, 0}}};
    const float facing = -(rotation_ + 90) * std::numbers::pi_v<float> / 180;
    const FigureBones bones = bonesOf(idlePose(float(time_)), facing);
    figure_.take(lens * place, {&bones, 1});
    figure_.drawShadows();
    figure_.drawBodies();
}

}  // namespace korvale
