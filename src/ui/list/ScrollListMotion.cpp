#include "engine/LayerManager.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/list/ScrollListBase.h"

#include <algorithm>
#include <cmath>
#include <utility>

// The motion of a list: it follows the finger and moves by itself.
namespace korvale {
namespace {

constexpr double glideTime = 0.3;
constexpr rt::Millis longTouchTime{80};
constexpr rt::Millis pressTime{50}, lightTime{100};  // a finger that only scrolls lights nothing
constexpr double lately = 100;                       // milliseconds of a finger's way that make a fling

}  // namespace

// The finger.

// A row may reach beyond its own size, as cards do that are higher on a high picture.
int ScrollListBase::entryUnder(rt::Point stage) const {
    for (const auto& [index, row] : rows_)
        if (rt::Rect{row->x(), row->y(), row->width(), row->height()}.contains(row->content().parent()->toLocal(stage)))
            return index;
    const rt::DisplayObject* part = rt::stage().hitTest(stage);
    for (const auto& [index, row] : rows_)
        if (part && part->isInside(row->content())) return index;
    return -1;
}

void ScrollListBase::press() {
    // A list that only selects leaves the click to the row that it stands in.
    hearing_.end();
    rt::DisplayObject& hears = clicked.hasListeners() ? static_cast<rt::DisplayObject&>(content()) : rt::stage();
    hears.clicked.connect(hearing_, [this](rt::PointerEvent& event) { click(event); });

    stoppedMotion_ = isMoving();
    motion_.end();
    dragOrigin_ = position_;
    pressed_ = -1;
    if (stoppedMotion_) return rt::stage().cancelClick();
    pressed_ = entryUnder(rt::stage().pointer());
    if (pressed_ < 0) return;
    if (!consumesClick(rt::stage().hitTest(rt::stage().pointer()), rowAt(pressed_)->content()))
        lighting_.callLater(pressTime, [this] { light(rowAt(pressed_)); });
    if (look_.longTouchEnabled) longTouch_.callLater(longTouchTime, [this] { startLongTouch(); });
    down.emit(pressed_);
}

void ScrollListBase::follow() {
    if (carriedRow_) {
        rt::Container& place = *carriedRow_->content().parent();
        const rt::Point at = place.toLocal(rt::stage().pointer()), size{carriedRow_->width(), carriedRow_->height()};
        return carriedRow_->content().setPosition(at - size * 0.5f);
    }
    if (!drag_.exceededSlop() && !stoppedMotion_) return;
    longTouch_.cancelCall();
    lighting_.cancelCall();
    light(nullptr);
    pressed_ = -1;
    const float end = lastPosition();
    if (!look_.scrollEnabled || end <= 0) return;
    motion_.end();
    const float beyond = std::trunc(layout().view() / 3);
    moveTo(std::clamp(dragOrigin_ - layout().along(drag_.offset()), -beyond, end + beyond));
}

void ScrollListBase::release() {
    lighting_.callLater(lightTime, [this] { light(nullptr); });
    longTouch_.cancelCall();
    if (carriedRow_) return endLongTouch();
    if (pressed_ >= 0) return up.emit(pressed_);
    if (!look_.scrollEnabled || lastPosition() <= 0) return;

    if (position_ < 0 || position_ > lastPosition()) return settle();
    const double millis = std::min(lately, drag_.time().count() * 1000);
    const auto fling = Fling::of(layout().along(drag_.speed()) * float(millis / 1000), millis);
    float target = position_ - (fling ? fling->way : 0);
    const float way = target - dragOrigin_;
    if (look_.pages)  // one at a time, however strong the flick
        target = layout().stop(dragOrigin_, std::abs(way) < layout().pagePitch() / 6 ? 0 : way > 0 ? 1 : -1, count_);
    else if (look_.snaps)
        target = layout().stop(target, 0, count_);
    target == position_ ? rest() : glide(target, fling && !look_.pages ? fling->seconds : glideTime);
}

// A tap, told when the finger has neither strayed nor stopped a moving list.
void ScrollListBase::click(const rt::PointerEvent& event) {
    const int index = std::exchange(pressed_, -1);
    if (index < 0 || index != entryUnder(event.stage) || consumesClick(event.target, rowAt(index)->content())) return;
    light(rowAt(index));
    if (look_.selectable) choose(index);
    playClickSound();
    clicked.emit(index);  // may close the panel that holds the list
}

// The row under the finger, while it may become a click. A row that was coloured meanwhile keeps its colour.
void ScrollListBase::light(BaseView* row) {
    if (lit_.row && lit_.row->colour() == lit_.shown) lit_.row->setColour(lit_.before);
    lit_ = {};
    if (!row || !(look_.selectable || clicked.hasListeners())) return;
    const rt::ColourTransform before = row->content().colour();
    lit_ = {row->content().shared_from_this(), before, rt::ColourTransform::lighten(20) * before};
    lit_.row->setColour(lit_.shown);
}

void ScrollListBase::startLongTouch() {
    if (pressed_ < 0) return;  // its entry has gone meanwhile
    carried_ = std::exchange(pressed_, -1);
    drag_.take();
    rt::stage().cancelClick();
    carriedRow_ = takeRow();
    fill(carried_, *carriedRow_);
    carriedRow_->content().setInteractive(false);
    LayerManager::instance().addToLayer(layer::top, carriedRow_->content().shared_from_this());
    follow();
    longTouchStarted.emit(carried_);
}

void ScrollListBase::endLongTouch() {
    const RowPtr row = std::move(carriedRow_);
    longTouchEnded.emit(std::exchange(carried_, -1));
}

void ScrollListBase::dropLongTouch() {
    longTouch_.cancelCall();
    carriedRow_.reset();
    carried_ = -1;
}

// Motion.

bool ScrollListBase::isMoving() const {
    return rt::tweens().moves(&position_);
}

void ScrollListBase::moveTo(float position) {
    position_ = position;
    arrange();
}

void ScrollListBase::scrollToIndex(int index, bool animated) {
    motion_.end();
    const float to = count_ ? layout().positionOf(index, count_) : 0;
    if (animated && to != position_) return glide(to, glideTime);  // a list that moves takes no taps
    position_ = to;
    redraw_.callLater([this] { arrange(); });
}

void ScrollListBase::showIndex(int index) {
    const rt::Rect slot = layout().slot(index);
    const float from = layout().along({slot.x, slot.y}), to = from + layout().along({slot.width, slot.height});
    if (from >= position_ && to <= position_ + layout().view()) return;
    motion_.end();
    position_ = std::clamp(from < position_ ? from : to - layout().view(), 0.f, lastPosition());
    redraw_.callLater([this] { arrange(); });
}

void ScrollListBase::turn(int by) {
    if (count_ > 0) glide(layout().stop(isMoving() ? target_ : position_, by, count_), glideTime);
}

void ScrollListBase::glide(float target, double seconds) {
    target_ = target;
    rt::tweens().to(motion_, &position_, seconds, {{position_, target}},
                    {.onStep = [this] { overshootEnd(); }, .onEnd = [this] { rest(); }});
}

// A list that runs against an end swings a little beyond it.
void ScrollListBase::overshootEnd() {
    const float end = lastPosition(), left = std::abs(target_ - position_);
    const bool past = (position_ >= end && target_ > position_) || (position_ <= 0 && target_ < position_);
    if (!past) return arrange();
    const float edge = target_ > position_ ? end : 0;
    if (left <= 50) {
        motion_.end();
        position_ = edge;
        return rest();
    }
    const float swing = std::trunc(std::min(10 + 2 * left / 500, layout().view() / 3));
    target_ = edge + (target_ > position_ ? swing : -swing);
    rt::tweens().to(motion_, &position_, 0.1 + 0.002 * swing, {{position_, target_}},
                    {.onStep = [this] { arrange(); }, .onEnd = [this] { settle(); }});
}

// Back between the ends.
void ScrollListBase::settle() {
    motion_.end();
    target_ = std::clamp(position_, 0.f, lastPosition());
    if (target_ == position_) return rest();
    rt::tweens().to(motion_, &position_, glideTime, {{position_, target_}},
                    {.onStep = [this] { arrange(); }, .onEnd = [this] { rest(); }});
}

void ScrollListBase::rest() {
    moveTo(std::trunc(position_));
}

}  // namespace korvale
