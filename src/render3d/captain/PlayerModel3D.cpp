/*
 * Shows the animated figure in a picture and redraws it only when something has changed. A new kit
 * passes from wear() to make(), which paints the texture in the background; draw() then uploads it
 * and creates the model on first use. move() animates only after that. The canvas exists once the
 * picture has been on the stage, and it is replaced when the density changes.
 */
#include "render3d/captain/PlayerModel3D.h"

#include "render3d/captain/Skin.h"
#include "runtime/Background.h"
#include "runtime/display/Stage.h"
#include "runtime/gpu/Renderer.h"

#include <cmath>
#include <span>
#include <utility>

namespace korvale {
namespace {

constexpr double slowFrame = 1.0 / 15;  // reduced frame rate for slow movements
constexpr double idleTime = 20, lastLookTime = 18.5;

// The mip level of the kit texture that matches the number of pixels per unit.
std::size_t kitLevel(float density) {
    // Level 1 is the next smaller one, so a density of 1 skips the largest level and a density of
    // 2 keeps it.
    return density < 1.4f ? 1 : 0;
}

// The same perspective as the background of the main screen: from chest height, looking horizontally. At the captain's
// position the view is `seenHeight` metres high, shifted so that the ground is slightly above its lower edge.
glm::mat4 portraitView(float aspect) {
    constexpr float away = 5.2f, eye = 1.2f, seenHeight = 2.32f, underGround = .09f, nearest = 3, farthest = 8;
    // At the captain's distance, a height of -.09 lands on -1, the lower edge, and -.09 + 2.32 =
    // 2.23 on 1, the upper edge.
    constexpr float scale = 2 * away / seenHeight, shift = 2 * (eye + underGround) / seenHeight - 1;
    constexpr float depth = (farthest + nearest) / (farthest - nearest);
    constexpr float behind = 2 * farthest * nearest / (farthest - nearest);
    // The matrix is given by columns. Depths from 3 to 8 metres map to -1 to 1.
    return {{scale / aspect, 0, 0, 0},
            {0, scale, 0, 0},
            {0, -shift, -depth, -1},
            {0, shift * away - scale * eye, depth * away - behind, away}};
}

}  // namespace

PlayerModel3D::PlayerModel3D(float width, float height) : width_(width), height_(height) {
    picture_->setBox(rt::Point{width, height});
    picture_->enteredStage.connect(scope_, [this] {
        motion_.enter();
        sinceTouched_ = 0;
        fit();
    });
    rt::stage().resized.connect(scope_, [this] { fit(); });
    rt::stage().pressed.connect(scope_, [this](rt::PointerEvent&) { sinceTouched_ = 0; });
    // The model's GPU resources are lost with the device, and the painted picture was dropped
    // after its upload, so the texture has to be painted again.
    rt::gpu::Renderer::current().device().restored.connect(scope_, [this] {
        model_.reset();
        make();
    });
    rt::frames().displayFrame.connect(scope_, [this](double seconds) { move(seconds); });
}

// Renders at the resolution of the screen.
void PlayerModel3D::fit() {
    // Without a stage there is no density to match; entering it calls this again.
    if (!picture_->onStage()) return;
    const float density = picture_->stageMatrix().a;
    const float before = std::exchange(density_, density);
    if (before == density) return;
    canvas_.emplace(rt::gpu::Canvas::Shape{.width = int(std::lround(width_ * density)),
                                           .height = int(std::lround(height_ * density)),
                                           .samples = 4,
                                           .density = density},
                    [this](rt::gpu::Device& device) { draw(device); });
    picture_->setImage(canvas_->image());
    // The uploaded texture starts at the level for the old density. Without a model nothing needs
    // repainting, as draw() chooses the level at upload.
    if (model_ && kitLevel(before) != kitLevel(density)) make();
}

void PlayerModel3D::wear(const Kit& kit, std::string_view name) {
    if (std::exchange(kit_, kit) == kit && name == name_) return;
    name_ = name;
    make();
}

// Only one texture is painted at a time; a later change is painted afterwards.
void PlayerModel3D::make() {
    // While a thread is running, only the flag is set; `take` sees it, drops the outdated picture
    // and starts again with the latest kit and name.
    stale_ = making_.joinable();
    if (stale_) return;
    std::string capitals = name_;
    // Only ASCII letters are changed; other bytes, such as those of accented letters in UTF-8,
    // stay as they are.
    for (char& letter : capitals)
        if (letter >= 'a' && letter <= 'z') letter = char(letter - 'a' + 'A');
    captain::Outfit outfit{kit_, captain::letter(std::to_string(kit_.shirtNumber)), captain::letter(capitals)};
    const auto take = [this](std::future<captain::KitPicture> picture) {
        // This must come first, because make() takes a joinable thread for painting in progress.
        making_ = {};
        if (stale_) return make();
        painted_ = picture.get();
        if (canvas_) canvas_->redraw();
    };
    making_ = rt::runInBackground(
        [outfit = std::move(outfit)] {
            // The mesh is built once and kept, so calling this here spares the drawing code the
            // wait.
            captain::captainSkin();
            return captain::paint(outfit);
        },
        rt::bound(scope_, take));
}

void PlayerModel3D::setRotation(float degrees) {
    rotation_ = degrees;
    if (canvas_) canvas_->redraw();
}

void PlayerModel3D::juggle() {
    motion_.juggle(rotation_);
}

void PlayerModel3D::move(double seconds) {
    // A model is only created while the canvas draws, so from here on the canvas exists.
    if (!picture_->onStage() || !model_) return;
    sinceTouched_ += seconds;
    if (sinceTouched_ > lastLookTime) motion_.lookRound();
    // The motion is frozen until a touch resets the time.
    if (sinceTouched_ > idleTime && motion_.looksRound()) return;
    motion_.advance(float(seconds));
    const bool quick = motion_.isQuick(rotation_);
    sinceDrawn_ += seconds;
    // The motion advances in every frame, but slow movements are drawn at most 15 times per
    // second, about every fourth frame at 60 Hz.
    if (sinceDrawn_ < slowFrame && !quick) return;
    sinceDrawn_ = 0;
    canvas_->redraw();
}

void PlayerModel3D::draw(rt::gpu::Device& device) {
    if (painted_) {
        if (!model_) model_.emplace(device);
        // The larger levels are cut off from the front, so that the model gets the chosen level as
        // its first.
        model_->wear(std::span(*painted_).subspan(kitLevel(density_)));
        painted_.reset();
    }
    if (!model_) return;
    model_->draw(portraitView(width_ / height_), captain::place(motion_.stance(rotation_), motion_.angle(rotation_)));
}

}  // namespace korvale
