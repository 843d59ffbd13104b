#include "modules/main/MainScene.h"

#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/display/Picture.h"
#include "runtime/skin/Library.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {

namespace {
constexpr rt::Point area{design::width / 4, design::height * 0.6f};
constexpr rt::Point feet{640, 608};
}  // namespace

MainScene::MainScene() {
    const auto picture = rt::make<rt::Picture>(rt::library().picture("main.figure"));
    picture->setPosition(feet.x - picture->width() / 2, feet.y - picture->height());
    figure_->add(picture);
    figure_->setHitArea(rt::Rect{(design::width - area.x) / 2, (design::height - area.y) / 2, area.x, area.y});
    figure_->clicked.connect(scope_, [](auto&) { SimpleTips::showTips("暂未开放，敬请期待!"); });
}

void MainScene::show() {
    LayerManager::instance().addToLayer(layer::ground, figure_);
}

}  // namespace korvale
