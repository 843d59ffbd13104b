#pragma once

#include "render3d/captain/PlayerModel3D.h"
#include "runtime/base/Scope.h"
#include "runtime/display/Container.h"

#include <memory>
#include <string_view>

namespace korvale {

// The 3D player on the pitch of the main screen, behind its entries.
class MainScene {
public:
    MainScene();
    ~MainScene() { hide(); }

    void show();
    void hide() { figure_->removeFromParent(); }

    static std::string_view background(bool blurred) { return blurred ? "mainbgblur" : "mainbg"; }

private:
    void dress();
    void turn(rt::PointerEvent& press);

    std::shared_ptr<rt::Container> figure_ = rt::make<rt::Container>();
    PlayerModel3D player_{360, 560};
    rt::Scope turning_;
    rt::Scope scope_;
};

}  // namespace korvale
