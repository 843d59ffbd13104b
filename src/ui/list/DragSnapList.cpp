/*
 * Moves a clip into a clipping window and turns sideways drags into page changes. A press notes
 * where the content stands, moves set its x from that origin, and the release hands the nearest
 * page to settle(). Its tween calls showPage() at the end, so page() and the dots keep the former
 * page until then.
 */
#include "ui/list/DragSnapList.h"

#include "runtime/motion/Tweens.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {
constexpr float potsY = 450;
constexpr double snapTime = 0.3;
}  // namespace

DragSnapList::DragSnapList(rt::Clip& content, rt::Point viewport)
    : content_(content), viewport_(viewport), width_(content.localBounds().right()) {
    rt::Container* const parent = content.parent();
    window_->setPosition(content.position());
    window_->setScrollRect(rt::Rect{0, 0, viewport.x, viewport.y});
    window_->setHitArea(rt::Rect{0, 0, viewport.x, viewport.y});
    if (parent) parent->insert(window_, std::size_t(parent->indexOf(content)));
    while (auto* pot = dynamic_cast<rt::Clip*>(content.find("pot" + std::to_string(pots_.size())))) {
        pots_.push_back(pot);
        // The dot's x is relative to the content, whose own x must be added before setPosition(0,
        // 0) clears it. The search ends at the first missing number.
        pot->setX(content.x() + pot->x());
        if (parent) parent->add(pot->shared_from_this());
    }
    content.setPosition(0, 0);
    window_->add(content.shared_from_this());
    setPotsY(potsY);
    showPage(0);

    drag_.canMove = [this] { return dragEnabled && lastPosition() > 0; };
    drag_.pressed.connect(scope_, [this] {
        // Has to be asked before stop(). A press that halts a moving list lets follow() drag at
        // once, without waiting for the slop.
        stoppedMotion_ = rt::tweens().moves(&content_);
        if (stoppedMotion_) drag_.capture();
        settling_.end();
        rt::tweens().stop(content_);
        dragOrigin_ = -content_.x();
    });
    drag_.moved.connect(scope_, [this] { follow(); });
    drag_.released.connect(scope_, [this] { release(); });
}

DragSnapList::~DragSnapList() {
    window_->removeFromParent();
}

void DragSnapList::setPotsY(float y) {
    for (rt::Clip* pot : pots_) pot->setY(y);
}

void DragSnapList::showPots(int count) {
    for (std::size_t i = 0; i < pots_.size(); ++i) pots_[i]->setVisible(int(i) < count);
}

float DragSnapList::lastPosition() const {
    return std::max(0.f, width_ - viewport_.x);
}

// The content can be dragged a third of a page beyond either end.
void DragSnapList::follow() {
    if (!dragEnabled || lastPosition() <= 0 || !(stoppedMotion_ || drag_.exceededSlop())) return;
    const float beyond = std::floor(viewport_.x / 3);
    content_.setX(-std::clamp(dragOrigin_ - drag_.offset().x, -beyond, lastPosition() + beyond));
}

void DragSnapList::release() {
    settle(int(std::floor(-content_.x() / viewport_.x + 0.5f)));
}

void DragSnapList::settle(int page) {
    // The last page may be narrower than the viewport: with a width of 1500 and a viewport of 600,
    // page 2 stops at 900 rather than 1200, and 900 / 600 = 1.5 still rounds to 2.
    const float target = std::clamp(float(page) * viewport_.x, 0.f, lastPosition());
    rt::tweens().to(settling_, content_, snapTime, {{rt::Property::X, -target}},
                    {.onEnd = [this, target] { showPage(int(std::round(target / viewport_.x))); }});
}

void DragSnapList::showPage(int page) {
    page_ = page;
    for (std::size_t i = 0; i < pots_.size(); ++i) pots_[i]->gotoAndStop(int(i) == page ? 2 : 1);
}

}  // namespace korvale
