/*
 * Places the 3D player on the main screen, dresses it in the club's kit and lets the finger turn
 * it. A press starts turn, which follows the pointer through turning_ until the release; a press
 * that hardly moves counts as a tap and makes the player juggle. show dresses the player anew
 * before adding it to the ground layer.
 */
#include "modules/main/MainScene.h"

#include "data/Notifiers.h"
#include "data/user/UserData.h"
#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "render3d/figure/ClothKit.h"
#include "runtime/display/Stage.h"
#include "ui/control/ClickSound.h"
#include "ui/tips/SimpleTips.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {
constexpr rt::Point area{design::width / 4, design::height * 0.6f};
constexpr rt::Point feet{640, 608};
constexpr float tapDistance = 10;  // a tap moves less than this on each axis, all movements added up
}  // namespace

MainScene::MainScene() {
    rt::Picture& picture = player_.content();
    // Puts the middle of the picture's lower edge at feet: a picture of 360 by 560 would start at
    // (460, 48).
    picture.setPosition(feet.x - picture.width() / 2, feet.y - picture.height());
    figure_->setName("captain");
    figure_->add(picture.shared_from_this());
    // The touch area is centred on the screen and doesn't depend on the size of the picture.
    figure_->setHitArea(rt::Rect{(design::width - area.x) / 2, (design::height - area.y) / 2, area.x, area.y});
    figure_->pressed.connect(scope_, [this](rt::PointerEvent& press) { turn(press); });
    onTap(scope_, *figure_, [this] {
        SimpleTips::showTips("暂未开放，敬请期待!");
        player_.juggle();
    });
    UserNotifier::e().onUpdateName.connect(scope_, [this](auto&) { dress(); });
}

// Turns the player with the finger.
void MainScene::turn(rt::PointerEvent& press) {
    // Pointer positions are in stage units; dividing by the scale turns them into units of the
    // figure.
    const float from = player_.rotationAngle(), scale = figure_->stageMatrix().a;
    turning_.end();
    const auto turn = [this, from, scale, start = press.stage, last = press.stage,
                       moved = rt::Point()](rt::PointerEvent& event) mutable {
        // Adds up the path, not the distance from the start: 6 to the right and 6 back make 12,
        // which is no tap any more.
        moved.x += std::abs(event.stage.x - last.x) / scale;
        moved.y += std::abs(event.stage.y - last.y) / scale;
        last = event.stage;
        // Without this, the release after a turn would also count as a tap and show the tip.
        if (std::max(moved.x, moved.y) >= tapDistance) rt::stage().cancelClick();
        // The angle follows the net distance from the start, so 100 units to the right add 60, and
        // going back restores it.
        player_.setRotation(from + (event.stage.x - start.x) / scale * 0.6f);
    };
    rt::stage().moved.connect(turning_, turn);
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
