#include "engine/LayerManager.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/list/ScrollListBase.h"

#include <algorithm>
#include <cmath>
#include <utility>

// The motion of a list: dragging, flicks and animated scrolling.
namespace korvale {
namespace {

constexpr double glideTime = 0.3;
constexpr rt::Millis longTouchTime{80};
constexpr rt::Millis pressTime{50}, highlightTime{100};  // a press that turns into scrolling highlights no row
constexpr double flingMillis = 50;  // the last milliseconds of a drag, which determine the speed of a fling

}  // namespace

// Also finds rows with parts outside their own size, e.g. cards that grow with the screen's height.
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
    // If nothing listens to `clicked`, the list leaves clicks to the row that contains it.
    clickScope_.end();
    rt::DisplayObject& clickSource = clicked.hasListeners() ? static_cast<rt::DisplayObject&>(content()) : rt::stage();
    clickSource.clicked.connect(clickScope_, [this](rt::PointerEvent& event) { click(event); });

    stoppedMotion_ = isMoving();
    motion_.end();
    dragOrigin_ = position_;
    pressed_ = -1;
    if (stoppedMotion_) return rt::stage().cancelClick();
    pressed_ = entryUnder(rt::stage().pointer());
    if (pressed_ < 0) return;
    if (!consumesClick(rt::stage().hitTest(rt::stage().pointer()), rowAt(pressed_)->content()))
        highlightDelay_.callLater(pressTime, [this] { highlight(rowAt(pressed_)); });
    if (look_.longTouchEnabled) longTouch_.callLater(longTouchTime, [this] { startLongTouch(); });
    down.emit(pressed_);
}

void ScrollListBase::follow() {
    if (draggedRow_) {
        rt::Container& place = *draggedRow_->content().parent();
        const rt::Point at = place.toLocal(rt::stage().pointer()), size{draggedRow_->width(), draggedRow_->height()};
        return draggedRow_->content().setPosition(at - size * 0.5f);
    }
    if (!drag_.exceededSlop() && !stoppedMotion_) return;
    longTouch_.cancelCall();
    highlightDelay_.cancelCall();
    highlight(nullptr);
    pressed_ = -1;
    const float end = lastPosition();
    if (!look_.scrollEnabled || end <= 0) return;
    motion_.end();
    const float beyond = std::trunc(layout().view() / 3);
    moveTo(std::clamp(dragOrigin_ - layout().along(drag_.offset()), -beyond, end + beyond));
}

void ScrollListBase::release() {
    highlightDelay_.callLater(highlightTime, [this] { highlight(nullptr); });
    longTouch_.cancelCall();
    const bool isBeyondEnd = position_ < 0 || position_ > lastPosition();
    if (isBeyondEnd) settle();  // the list may have become shorter meanwhile
    if (draggedRow_) return endLongTouch();
    if (pressed_ >= 0) return up.emit(pressed_);
    if (isBeyondEnd || !look_.scrollEnabled || lastPosition() <= 0) return;

    const double millis = std::min(flingMillis, drag_.time().count() * 1000);
    const auto fling = Fling::of(layout().along(drag_.speed()) * float(millis / 1000), millis);
    float target = position_ - (fling ? fling->way : 0);
    const float way = target - dragOrigin_;
    if (look_.pages)  // one page at a time, regardless of the speed
        target = layout().stop(dragOrigin_, std::abs(way) < layout().pagePitch() / 6 ? 0 : way > 0 ? 1 : -1, count_);
    else if (look_.snaps)
        target = layout().stop(target, 0, count_);
    target == position_ ? rest() : glide(target, fling && !look_.pages ? fling->seconds : glideTime);
}

// Selects the entry and emits `clicked`, unless the press was a drag or has stopped a moving list.
void ScrollListBase::click(const rt::PointerEvent& event) {
    const int index = std::exchange(pressed_, -1);
    if (index < 0 || index != entryUnder(event.stage) || consumesClick(event.target, rowAt(index)->content())) return;
    highlight(rowAt(index));
    if (look_.selectable) choose(index);
    playClickSound();
    clicked.emit(index);  // listeners may destroy the list
}

// Highlights the pressed row. If its colour is changed meanwhile, that colour is kept.
void ScrollListBase::highlight(BaseView* row) {
    if (highlighted_.row && highlighted_.row->colour() == highlighted_.shown)
        highlighted_.row->setColour(highlighted_.before);
    highlighted_ = {};
    if (!row || !(look_.selectable || clicked.hasListeners())) return;
    const rt::ColourTransform before = row->content().colour();
    highlighted_ = {row->content().shared_from_this(), before, rt::ColourTransform::lighten(20) * before};
    highlighted_.row->setColour(highlighted_.shown);
}

void ScrollListBase::startLongTouch() {
    if (pressed_ < 0) return;  // the entry has been removed
    draggedIndex_ = std::exchange(pressed_, -1);
    drag_.capture();
    rt::stage().cancelClick();
    draggedRow_ = takeRow();
    fill(draggedIndex_, *draggedRow_);
    draggedRow_->content().setInteractive(false);
    LayerManager::instance().addToLayer(layer::top, draggedRow_->content().shared_from_this());
    follow();
    longTouchStarted.emit(draggedIndex_);
}

void ScrollListBase::endLongTouch() {
    const RowPtr row = std::move(draggedRow_);
    longTouchEnded.emit(std::exchange(draggedIndex_, -1));
}

void ScrollListBase::dropLongTouch() {
    longTouch_.cancelCall();
    draggedRow_.reset();
    draggedIndex_ = -1;
}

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
    // If the list is already there, an animation would only block taps.
    if (animated && to != position_) return glide(to, glideTime);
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
                    {.onStep = [this] { overshootEnd(); }, .onEnd = [this] { settle(); }});
}

// A list that reaches an end at speed overshoots it a little.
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

// Scrolls back between both ends, again if the list becomes shorter meanwhile.
void ScrollListBase::settle() {
    motion_.end();
    target_ = std::clamp(position_, 0.f, lastPosition());
    if (target_ == position_) return rest();
    rt::tweens().to(motion_, &position_, glideTime, {{position_, target_}},
                    {.onStep = [this] { arrange(); }, .onEnd = [this] { settle(); }});
}

void ScrollListBase::rest() {
    moveTo(std::trunc(position_));
}

}  // namespace korvale
