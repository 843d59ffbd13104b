/*
 * Drives the loading bar by a tween of fixed length, not by measured work. show() resets the
 * picture and starts the tween; step() then derives the percentage, the lamps and the change to
 * the gifts from the bar's current width, and calls fun_ once 90 % is reached. end() hides the
 * panel, informs the listeners of ended_ and calls fun2_ if it is still set. Tweens and next-frame
 * calls hang on run_, so ending it stops them together.
 */
#include "startup/LoadPanel.h"

#include "data/tables/user/GiftConfig.h"
#include "engine/LayerManager.h"
#include "protocol/ProtocolManager.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/msgbox/MsgBox.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {
namespace {
constexpr rt::Point secondDayPlace{80, 196}, seventhDayPlace{352, 196};
constexpr float giftScale = 1.8f;
constexpr int lamps = 5;

// Shows the player card that a new club gets for logging in on this day.
void showGift(ItemCell& cell, int day) {
    constexpr int player = 4;
    const SignDayVo* gift = GiftConfig::instance().getNewcomerGift(day);
    // Without a gift for this day, or without a player card among its awards, the cell stays as it
    // is.
    if (!gift) return;
    const auto award = std::ranges::find(gift->awards, player, &ConfigPropVo::itemType);
    if (award != gift->awards.end()) cell.show(awardLook(award->toGoods()));
}
}  // namespace

LoadPanel::LoadPanel() : BaseView("assets.LoadPanel") {
    secondDay_.setPosition(secondDayPlace.x, secondDayPlace.y);
    seventhDay_.setPosition(seventhDayPlace.x, seventhDayPlace.y);
    for (ItemCell* cell : {&secondDay_, &seventhDay_}) cell->content().setScale(giftScale);
    addChild(secondDay_);
    addChild(seventhDay_);
    showGifts(false);
}

void LoadPanel::show() {
    run_.end();
    running_ = true;
    LayerManager::instance().addToLayer(layer::top, skin().shared_from_this(),
                                        {.centre = true, .modal = true, .maskAlpha = 1});
    ProtocolManager::instance().is_loginPanel = true;
    // step() takes the visibility of gifts_ as the sign that the change was made, so it has to be
    // reset for each run.
    showGifts(false);
    showGift(secondDay_, 2);  // early, so that the pictures load in time
    showGift(seventhDay_, 7);
    for (int i = 0; i < lamps; ++i) part(fmt::format("light{}", i)).setAlpha(0);
    bar_.setWidth(minWidth);
    // Brings texts and lamps to their start before the tween moves: a width of 1 out of 1052 gives
    // 0 %.
    step();
    rt::tweens().to(run_, bar_, loadTime, {{rt::Property::Width, maxWidth}},
                    {.onStep = [this] { step(); }, .onEnd = [this] { end(); }});
}

void LoadPanel::hide() {
    // Has to end the tween, or step() and end() would go on for a hidden panel.
    run_.end();
    running_ = false;
    fun_ = fun2_ = nullptr;
    if (ProtocolManager::exists()) ProtocolManager::instance().is_loginPanel = false;
    removeFromParent();
}

void LoadPanel::setFun(std::function<void()> call, bool hide) {
    if (!running_) return callNextFrame(std::move(call));
    fun_ = std::move(call);
    hideWithFun_ = hide;
}

void LoadPanel::setFun2(std::function<void()> call) {
    if (!running_) return callNextFrame(std::move(call));
    fun2_ = std::move(call);
}

void LoadPanel::waitBeyond(rt::Scope& scope) {
    // The listener ends with the scope, so the captured reference doesn't outlast it. end() emits
    // only after hide() has cleared is_loginPanel; the other way round, hide() would undo the flag
    // set here.
    afterBar(scope, [&scope] {
        MsgBox::showWaiting();
        ProtocolManager::instance().is_loginPanel = true;  // requests then need no waiting panel of their own
        scope.atEnd([] {
            MsgBox::hideWaiting();
            if (ProtocolManager::exists()) ProtocolManager::instance().is_loginPanel = false;
        });
    });
}

void LoadPanel::callNextFrame(std::function<void()> call) {
    if (call) rt::frames().next(run_, std::move(call));
}

void LoadPanel::step() {
    const float progress = bar_.width() / maxWidth;
    percent_.setText(std::to_string(int(progress * 100)) + "%");
    updateLamps(progress * lamps);
    if (progress > 0.5f && !gifts_.visible()) showGifts(true);
    if (progress < 0.9f || !fun_) return;
    // Taken out before the call, so that it runs once and may itself set a new function. A fun2_
    // set up to now is dropped, because this call replaces it.
    const auto call = std::exchange(fun_, nullptr);
    fun2_ = nullptr;
    if (hideWithFun_) hide();
    call();
}

// Each lamp flickers before it turns on and its light fades in.
void LoadPanel::updateLamps(float litLamps) {
    constexpr float darkness = 0.86f, lightPerLamp = 0.155f, flickerFrom = 0.4f;
    constexpr double fadeTime = 0.15;
    enum Frame { Dark = 1, Flickering, Lit };
    // At half the bar litLamps is 2.5: two lamps are lit and the darkness is 0.86 - 2 * 0.155 =
    // 0.55. The third lamp flickers, since 2.5 is beyond 2.4, and the last two are dark.
    part("dark").setAlpha(darkness - lightPerLamp * std::floor(litLamps));
    for (int i = 0; i < lamps; ++i) {
        rt::Clip& lamp = clip(fmt::format("lamp{}", i));
        const Frame frame = litLamps >= float(i + 1) ? Lit : litLamps >= float(i) + flickerFrom ? Flickering : Dark;
        // This runs at each step of the bar. Without the check, the fade of a lit lamp would start
        // anew each time.
        if (lamp.currentFrame() == frame) continue;
        lamp.gotoAndStop(frame);
        if (frame == Lit) rt::tweens().to(run_, part(fmt::format("light{}", i)), fadeTime, {{rt::Property::Alpha, 1}});
    }
}

void LoadPanel::end() {
    // Has to be taken out first, because hide() clears it.
    const auto call = std::exchange(fun2_, nullptr);
    hide();
    ended_.emit();
    if (call) call();
}

void LoadPanel::showGifts(bool gifts) {
    gifts_.setVisible(gifts);
    secondDay_.setVisible(gifts);
    seventhDay_.setVisible(gifts);
    welcome_.setVisible(!gifts);
    description_.setText(gifts ? "正在准备进入游戏" : "加载不需要流量");
}

}  // namespace korvale
