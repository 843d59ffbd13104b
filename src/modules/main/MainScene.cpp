#include "modules/main/MainScene.h"

#include "data/Notifiers.h"
#include "data/user/UserData.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "render3d/figure/ClothKit.h"
#include "runtime/display/Stage.h"
#include "ui/tips/SimpleTips.h"

#include <cmath>

namespace korvale {
namespace {
constexpr rt::Point area{design::width / 4, design::height * 0.6f};
constexpr rt::Point feet{640, 608};
constexpr float dragBegins = 8;
}  // namespace

MainScene::MainScene() {
    rt::Picture& picture = player_.content();
    picture.setPosition(feet.x - picture.width() / 2, feet.y - picture.height());
    figure_->setName("captain");
    figure_->add(picture.shared_from_this());
    figure_->setHitArea(rt::Rect{(design::width - area.x) / 2, (design::height - area.y) / 2, area.x, area.y});
    figure_->pressed.connect(scope_, [this](rt::PointerEvent& press) { turn(press); });
    figure_->clicked.connect(scope_, [this](auto&) {
        SimpleTips::showTips("暂未开放，敬请期待!");
        player_.juggle();
    });
    UserNotifier::e().onUpdateName.connect(scope_, [this](auto&) { dress(); });
}

// Turns the player with the finger.
void MainScene::turn(rt::PointerEvent& press) {
    const float from = player_.rotationAngle(), x = press.stage.x, scale = figure_->stageMatrix().a;
    turning_.end();
    rt::stage().moved.connect(turning_, [this, from, x, scale](rt::PointerEvent& event) {
        const float way = (event.stage.x - x) / scale;
        if (std::abs(way) > dragBegins) rt::stage().cancelClick();
        player_.setRotation(from + way * 0.6f);
    });
    rt::stage().released.connect(turning_, [this](rt::PointerEvent&) { turning_.end(); });
}

void MainScene::show() {
    dress();
    LayerManager::instance().addToLayer(layer::ground, figure_);
}

// The player wears the club's kit, with its name on the back.
void MainScene::dress() {
    const SelfUserInfo& club = UserData::instance().userInfo;
    Kit kit = kitOf(PlayerClothConfig::instance().getCloth(club.currentSkinId));
    kit.shirtNumber = 10;
    player_.wear(kit, club.name);
}

}  // namespace korvale
