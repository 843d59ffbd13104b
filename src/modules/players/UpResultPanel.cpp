#include "modules/players/UpResultPanel.h"

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/guide/GuideMoment.h"

#include <utility>

namespace korvale {

using namespace std::chrono_literals;

namespace {

constexpr double changeTime = 0.3;
constexpr rt::Millis entrance = 500ms, pause = 1000ms, firstStar = 500ms, starStep = 100ms, starTime = 200ms;

}  // namespace

UpResultPanel::UpResultPanel() : PopUpPanel("assets.player.UpResultPanelSkin") {
    card_.placeIn(clip("avatarHolder"));
    for (auto& star : stars_) star = std::make_unique<BaseView>("assets.player.UpStarAni");
    completeBtn_.clicked.connect(scope_, [this] { close(); });
}

void UpResultPanel::show(Result result, std::function<void()> closed) {
    result_ = std::make_unique<Result>(std::move(result));
    closed_ = std::move(closed);
    open();
}

void UpResultPanel::onOpen() {
    const PlayerInfo &before = result_->before, &after = result_->after;
    const bool stage = result_->kind == PlayerUpgradeEffect::UPTYPE_STAGE;
    part("change/propertyChangeArea").setVisible(!stage);
    part("change/maxLvChangeArea").setVisible(stage);
    text("change/maxLvChangeArea/oldLvTxt").setText(fmt::format("等级 {}", before.maxLv()));
    text("change/maxLvChangeArea/newLvTxt").setText(fmt::format("等级 {}", after.maxLv()));
    for (const Attr attribute : allAttributes)
        text(fmt::format("change/propertyChangeArea/oldProperty/{}Txt", attributeKey(attribute)))
            .setText(fmt::format("{:.0f}", result_->attributes[attribute]));
    newProperty_.show(after, result_->lineup);

    isRunning_ = true;
    part("change").setVisible(false);
    completeBtn_.setVisible(false);
    const bool level = result_->kind == PlayerUpgradeEffect::UPTYPE_LV;
    part("levels").setVisible(level);
    part("expBar").setVisible(level);
    card_.showExpBar = card_.showLevel = !level;
    card_.show(before, result_->lineup);
    // Who has seen enough taps it away.
    rt::stage().clicked.connect(running_, [this](rt::PointerEvent&) { rest(); });
    rt::frames().after(running_, entrance, [this] {
        if (result_->kind == PlayerUpgradeEffect::UPTYPE_LV) return playLevelBar();
        if (result_->kind == PlayerUpgradeEffect::UPTYPE_STAR_SUCCESS) return playStars();
        card_.show(result_->after, result_->lineup);
        rt::frames().after(running_, pause, [this] { rest(); });
    });
}

void UpResultPanel::playLevelBar() {
    const PlayerInfo& after = result_->after;
    const double share = PlayerConfig::instance().getExpTable(after.config.quality).progressOf(after.exp());
    levelBar_.run(result_->before.lv(), after.lv(), share,
                  [this] { rt::frames().after(running_, pause, [this] { rest(); }); });
}

// Drops the stars into their places one after another.
void UpResultPanel::playStars() {
    card_.show(result_->after, result_->lineup);
    const auto count = std::size_t(result_->after.star);
    for (std::size_t i = 0; i < std::min(count, stars_.size()); ++i) {
        rt::Picture& place = card_.picture(fmt::format("star{}", i));
        place.setVisible(false);
        rt::frames().after(running_, firstStar + starStep * i, [this, i, &place] {
            BaseView& star = *stars_[i];
            star.setPosition(place.x(), place.y());
            card_.addChild(star);
            star.skin().setAction(star.skin().totalFrames(), [&star] { star.skin().stop(); });
            star.skin().gotoAndPlay(1);
        });
    }
    rt::frames().after(running_, starTime * count + pause, [this] { rest(); });
}

void UpResultPanel::rest() {
    if (!std::exchange(isRunning_, false)) return;
    running_.end();
    for (auto& star : stars_) star->removeFromParent();
    part("levels").setVisible(false);
    part("expBar").setVisible(false);
    card_.showExpBar = card_.showLevel = true;
    card_.show(result_->after, result_->lineup);
    completeBtn_.setVisible(true);
    guideAt(GuideMoment::TrainingResult, content());
    rt::DisplayObject& change = part("change");
    change.setVisible(true);
    change.setAlpha(1);
    rt::tweens().from(onStage_, change, changeTime, {{rt::Property::Alpha, 0}});
}

void UpResultPanel::onClose() {
    running_.end();
    PlayerUpgradeEffect::instance().clear();
    if (closed_) std::exchange(closed_, {})();
}

}  // namespace korvale
