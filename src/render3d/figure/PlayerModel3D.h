#pragma once

#include "render3d/figure/FigureCrew.h"
#include "runtime/display/Picture.h"
#include "runtime/gpu/Canvas.h"

#include <memory>
#include <optional>

namespace korvale {

// One footballer at large, alive: he breathes, looks about, and turns with the finger.
class PlayerModel3D {
public:
    // In design units; he stands on the middle of the lower edge.
    PlayerModel3D(float width, float height);

    rt::Picture& content() const { return *picture_; }

    void setKit(const Kit& kit);
    void setRotation(float degrees);  // 0: he looks at the player, 180: away from him
    float rotationAngle() const { return rotation_; }

private:
    void fit();
    void move(double seconds);
    void draw();

    float width_, height_;
    std::shared_ptr<rt::Picture> picture_ = rt::make<rt::Picture>();
    FigureCrew figure_;
    std::optional<rt::gpu::Canvas> canvas_;
    float density_ = 0;
    float rotation_ = 160;
    double time_ = 0, sinceDrawn_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
