#pragma once

#include "render3d/captain/CaptainModel.h"
#include "render3d/captain/Motion.h"
#include "render3d/figure/Kit.h"
#include "runtime/display/Picture.h"
#include "runtime/gpu/Canvas.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

namespace korvale {

// The animated captain of the player's club on the main screen. He can be rotated by dragging and juggles a ball. The
// animation stops some time after the last touch. His texture is painted on a background thread; he appears when it is
// complete.
class PlayerModel3D {
public:
    // The size is in design units. The captain stands at the centre of the lower edge.
    PlayerModel3D(float width, float height);

    rt::Picture& content() const { return *picture_; }

    void wear(const Kit& kit, std::string_view name);  // the name is printed on his back
    void setRotation(float degrees);                   // 0: he faces the viewer, 180: he faces away
    float rotationAngle() const { return rotation_; }
    void juggle();

private:
    void fit();
    void make();
    void move(double seconds);
    void draw(rt::gpu::Device& device);

    float width_, height_;
    std::shared_ptr<rt::Picture> picture_ = rt::make<rt::Picture>();
    std::optional<rt::gpu::Canvas> canvas_;
    float density_ = 0;

    Kit kit_;
    std::string name_;
    bool stale_ = false;                          // the kit has changed since painting started
    std::optional<captain::KitPicture> painted_;  // not yet uploaded to the GPU
    std::optional<captain::Model> model_;

    captain::Motion motion_;
    float rotation_ = 160;
    double sinceDrawn_ = 0, sinceTouched_ = 0;
    rt::Scope scope_;
    std::jthread making_;
};

}  // namespace korvale
