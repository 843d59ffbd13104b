/*
 * Lays four corner marks around an area, either as a dimming frame on the top layer or as a plain
 * mark within a screen. frame and mark both go through lay, which resets what an earlier fade left
 * behind. fade is the slow way out and remove the immediate one.
 */
#include "modules/guide/GuideRect.h"

#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/motion/Tweens.h"

namespace korvale {
namespace {
constexpr rt::Colour shade{0x000000, 0.3f};
constexpr double fadeDelay = 0.6, fadeTime = 0.3;
}  // namespace

GuideRect::GuideRect() : BaseView("assets.GuideRectSkin") {
    // At the bottom of the skin, so that the corners are drawn above the dimming.
    content().insert(shade_, 0);
    shade_->clicked.connect(scope_, [this](rt::PointerEvent&) { missed.emit(); });
    rightTop_.setScale(-1, 1);
    leftBottom_.setScale(1, -1);
    rightBottom_.setScale(-1, -1);
    for (rt::Clip* mark : {&leftTop_, &rightTop_, &leftBottom_, &rightBottom_}) mark->setInteractive(false);
    for (rt::Clip* mark : {&leftBottom_, &rightBottom_}) mark->findPath("mark/flag")->setVisible(false);
}

void GuideRect::frame(const rt::Rect& target) {
    lay(target, true);
    LayerManager::instance().addToLayer(layer::top, content().shared_from_this());
}

void GuideRect::mark(const rt::DisplayObject& entry) {
    // Taken out before the menu's index is read, since an old mark in the same screen could shift
    // it.
    remove();
    const rt::Container& menu = *entry.parent();
    rt::Container& screen = *menu.parent();
    lay(entry.boundsIn(screen), false);
    screen.insert(content().shared_from_this(), std::size_t(screen.indexOf(menu) + 1));
}

void GuideRect::lay(const rt::Rect& target, bool dims) {
    // A fade still running would otherwise remove the new frame when it ends.
    fading_.end();
    area_ = target;
    leftTop_.setPosition(target.x, target.y);
    rightTop_.setPosition(target.right(), target.y);
    leftBottom_.setPosition(target.x, target.bottom());
    rightBottom_.setPosition(target.right(), target.bottom());
    const rt::Rect& all = design::fullBleed;
    shade_->clear();
    shade_->setAlpha(1);
    shade_->setInteractive(true);
    // Four strips that don't overlap leave the target open to touches. A target at 100, 200 with
    // size 50 by 40 gets strips above y 200 and below y 240, and between them one left of x 100
    // and one right of x 150.
    if (dims)
        for (const rt::Rect& part : {rt::Rect{all.x, all.y, all.width, target.y - all.y},
                                     rt::Rect{all.x, target.bottom(), all.width, all.bottom() - target.bottom()},
                                     rt::Rect{all.x, target.y, target.x - all.x, target.height},
                                     rt::Rect{target.right(), target.y, all.right() - target.right(), target.height}})
            shade_->rect(part, shade);
    // A mere reminder has no flags, which would cover the neighbouring buttons.
    for (rt::Clip* mark : {&leftTop_, &rightTop_})
        if (auto* flag = dynamic_cast<rt::Clip*>(mark->findPath("mark/flag"))) {
            flag->setVisible(dims);
            dims ? flag->play() : flag->gotoAndStop(1);
        }
    showMarks(true);
}

void GuideRect::fade() {
    if (!content().onStage()) return;
    showMarks(false);
    shade_->clear();
    // The whole screen is filled, opening included, so that the dimming fades evenly.
    shade_->rect(design::fullBleed, shade);
    shade_->setInteractive(false);
    rt::tweens().to(fading_, *shade_, fadeTime, {{rt::Property::Alpha, 0}},
                    {.delay = rt::Seconds(fadeDelay), .onEnd = [this] { remove(); }});
}

void GuideRect::remove() {
    fading_.end();
    content().removeFromParent();
}

void GuideRect::showMarks(bool shown) {
    for (rt::Clip* mark : {&leftTop_, &rightTop_, &leftBottom_, &rightBottom_}) {
        mark->setVisible(shown);
        shown ? mark->playOnce() : mark->gotoAndStop(1);
    }
}

}  // namespace korvale
