/*
 * Frames a part of the screen and reports the outcome through done, missed or lost. press keeps a
 * weak reference to its target, and update checks it regularly, showing the frame while the target
 * can be pressed and hiding it otherwise. look frames an area once and waits for a tap anywhere.
 * hide only takes the visuals away, so that update can bring them back, while remove also gives up
 * the target.
 */
#include "modules/guide/GuidePointer.h"

#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "modules/match/MatchGame.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/skin/Library.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/TipsLabelManager.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/PopLayerManager.h"

namespace korvale {
namespace {

constexpr rt::Millis updateInterval{100};
constexpr rt::Seconds unavailableTimeout{10};
constexpr int maxMisses = 3;
constexpr float gloveTurn = 62, gloveLength = 150;
constexpr float gloveReach = 160;  // horizontal space for the glove
constexpr float gloveOffset = 32;  // distance from the target's centre, which stays visible
constexpr float flagMargin = 24;

rt::Rect areaOf(const rt::DisplayObject& target) {
    return target.boundsIn(LayerManager::instance().getLayerByName(layer::top));
}

}  // namespace

GuidePointer::GuidePointer() : hand_(rt::library().skin("assets.guide.Hand")) {
    // The glove lies over the target and must not take touches, or hitTest in canBePressed could
    // find it instead of the target.
    hand_->setInteractive(false);
    anywhere_->rect(design::fullBleed, rt::Colour{0, 0});
    onTap(scope_, *anywhere_, [this] { succeed(); });
    rect_.missed.connect(scope_, [this] {
        if (++misses_ < maxMisses) return;
        remove();
        missed.emit();
    });
}

void GuidePointer::press(const std::shared_ptr<rt::DisplayObject>& target, std::int32_t tip) {
    remove();
    target_ = target;
    tip_ = tip;
    misses_ = 0;
    // Starts the timeout now, so a target that isn't ready yet still gets the full ten seconds.
    seen_ = rt::frames().clock().now();
    target->clicked.connect(aiming_, [this](rt::PointerEvent&) { succeed(); });
    rt::frames().repeat(aiming_, updateInterval, [this] { update(); });
    for (auto* screens : {&ModuleNotifier::e().onShowModule, &ModuleNotifier::e().onHideModule})
        screens->connect(aiming_, [this](const std::string&) { update(); });
    PopLayerManager::instance().coveredChanged.connect(aiming_, [this](bool) { update(); });
    update();
}

void GuidePointer::look(const rt::DisplayObject& part, std::int32_t tip) {
    remove();
    tip_ = tip;
    frame(areaOf(part));
    // The transparent shape covers the opening as well as the dimmed area, so taps on both reach
    // succeed instead of missed.
    rect_.content().add(anywhere_);
}

void GuidePointer::update() {
    const auto target = target_.lock();
    const rt::Nanos now = rt::frames().clock().now();
    if (target && canBePressed(*target)) {
        seen_ = now;
        const rt::Rect area = areaOf(*target);
        if (!rect_.content().onStage() || rect_.area() != area) frame(area);
        return;
    }
    hide();
    // A covered target is given time to return, but one that no longer exists is lost at once.
    if (target && now - seen_ < unavailableTimeout) return;
    remove();
    lost.emit();
}

bool GuidePointer::canBePressed(const rt::DisplayObject& target) const {
    if (!target.onStage()) return false;
    const rt::Rect area = target.boundsIn(rt::stage());
    if (area.empty()) return false;
    // The middle must hit the target or something inside it; a panel on top would be hit instead.
    const rt::DisplayObject* hit = rt::stage().hitTest(area.middle());
    return hit && hit->isInside(target);
}

void GuidePointer::frame(const rt::Rect& area) {
    rect_.frame(area);
    // update can frame a moved target again without hiding it first, so a pause already held is
    // kept.
    if (!pause_ && MatchGame::exists()) pause_ = MatchGame::instance().pause();
    // Places the glove on the side with enough space.
    const float side = area.middle().x + gloveLength > design::width ? -1.f : 1.f;
    hand_->setPosition(area.middle() + rt::Point{side * gloveOffset, 0});
    if (auto* glove = hand_->find("glove")) {
        // Near the top edge the glove turns by 118 degrees instead of 62; the sign mirrors it for
        // the left side.
        glove->setRotation(side * (area.middle().y < gloveLength ? 180 - gloveTurn : gloveTurn));
        glove->setScaleX(side);
    }
    hand_->setVisible(!target_.expired());
    LayerManager::instance().addToLayer(layer::top, hand_);
    if (!tip_) return;
    rt::Rect free = area.grown(flagMargin);
    // A free width of 200 gives narrow = 60 and widens the area to 320, which is gloveReach on
    // each side of the centre.
    if (const float narrow = gloveReach - free.width / 2; hand_->visible() && narrow > 0)
        free = {free.x - narrow, free.y, free.width + 2 * narrow, free.height};
    TipsLabelManager::instance().showFixed(free, tip_);
}

void GuidePointer::hide() {
    pause_.reset();
    rect_.remove();
    hand_->removeFromParent();
    TipsLabelManager::instance().hideFixed();
}

void GuidePointer::succeed() {
    // Target and pause are given up before done is emitted, so its handler can call press or look
    // again.
    aiming_.end();
    pause_.reset();
    target_.reset();
    anywhere_->removeFromParent();
    hand_->removeFromParent();
    TipsLabelManager::instance().hideFixed();
    rect_.fade();
    done.emit();
}

void GuidePointer::remove() {
    aiming_.end();
    target_.reset();
    anywhere_->removeFromParent();
    hide();
}

}  // namespace korvale
