/*
 * Scrolls a row of cards by a single number, `position_`, from which refresh() derives everything
 * on screen. Drags, glides and jumps change that number and then call refresh(), which creates or
 * drops cards and scales them in keepVisible() before layOut() places them by their widths. A
 * press picks a possible tap target, a drag beyond the slop discards it, and the release either
 * reports the tap or glides to a card. Glides end with a deferred changeItem.
 */
#include "ui/list/HDisplayObjectList.h"

#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/util/DisplayUtil.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

constexpr float touchSlop = 20;       // horizontally
constexpr rt::Millis maxFlick{200};   // a longer press is a drag, which ends at the nearest card
constexpr float flickSeconds = 0.4f;  // seconds that a flick continues at its speed
constexpr double flickTime = 0.2;     // seconds per 1000 units/s
// A glide after a release lasts at least `minTime` and at most `maxTime`; centerOnIndex() uses
// `stepTime`. At 2000 units/s a release gives 0.4 s, from 4000 on 0.8 s.
constexpr double minTime = 0.3, stepTime = 0.4, maxTime = 0.8;
constexpr float edgeResistance = 0.3f;  // slows a drag beyond the first or last card
constexpr float fadeStep = 0.25f;       // loss of opacity per card from the middle

}  // namespace

HDisplayObjectList::HDisplayObjectList(rt::Container& holder, rt::Point size)
    : size_(size), drag_(holder, touchSlop, {1, 0}) {
    holder.removeAll();
    holder.add(row_);
    holder.add(dots_);
    holder.setHitArea(rt::Rect{0, 0, size.x, size.y});
    drag_.pressed.connect(scope_, [this] { press(); });
    drag_.moved.connect(scope_, [this] { follow(); });
    drag_.released.connect(scope_, [this] { release(); });
    drag_.canMove = [this] { return scrollEnabled && count_ > 1; };
    // Leaves no glide half done: the list jumps to the nearest card. Without cards the index is
    // -1, which centerOnIndex() ignores.
    holder.leavingStage.connect(scope_, [this] { centerOnIndex(centerIndex(), false); });
}

HDisplayObjectList::~HDisplayObjectList() {
    row_->removeAll();
}

void HDisplayObjectList::show(int count, MakeCard make) {
    rt::tweens().stop(this);
    row_->removeAll();
    cards_.clear();
    count_ = count;
    make_ = std::move(make);
    if (count > 0) {
        // The first card is made at once because its size, taken before any scaling, sets the
        // distance between all positions. It stays in `cards_`, so keepVisible() doesn't make it
        // again.
        const auto& first = cards_[0] = make_(0);
        slot_ = {first->width(), first->height()};
        // Starts with card 0 at the left end of the view: with 5 visible cards, card 2 is in the
        // middle. If there are only two cards, end() limits this to card 1.
        position_ = std::min(end(), slot_.x * float((look.pageSize - 1) / 2));
    }
    tapped_ = -1;
    // follow() subtracts the whole offset since the press. At position 200 and offset -50 the
    // origin becomes 150, and 150 + 50 gives 200 again, so the new cards don't jump.
    dragOrigin_ = position_ + (drag_.isDown() ? drag_.offset().x : 0);  // continues a drag in progress
    refresh();
}

rt::DisplayObject* HDisplayObjectList::card(int index) const {
    const auto at = cards_.find(index);
    return at == cards_.end() ? nullptr : at->second.get();
}

int HDisplayObjectList::nearest(float position) const {
    return slot_.x > 0 ? int(std::lround(std::clamp(position, 0.f, end()) / slot_.x)) : 0;
}

int HDisplayObjectList::centerIndex() const {
    return count_ > 0 ? nearest(position_) : -1;
}

void HDisplayObjectList::centerOnIndex(int index, bool animated) {
    // Also stops next() and prev() at the ends. A glide schedules changeItem even if the card is
    // already in the middle; the jump below doesn't schedule it.
    if (index < 0 || index >= count_) return;
    if (animated) return glideTo(index, stepTime);
    rt::tweens().stop(this);
    position_ = slot_.x * float(index);
    refresh();
}

void HDisplayObjectList::step(int by) {
    // Ignored during a glide, when the middle card is only one that is passing by.
    if (!isMoving()) centerOnIndex(centerIndex() + by);
}

bool HDisplayObjectList::isMoving() const {
    return rt::tweens().moves(this);
}

void HDisplayObjectList::press() {
    tapped_ = -1;
    dragOrigin_ = position_;
    if (!scrollEnabled) return;
    for (const auto& [index, card] : cards_)
        if (!isMoving() && DisplayUtil::isPointerOver(*card)) tapped_ = index;
    rt::tweens().stop(this);
}

void HDisplayObjectList::follow() {
    if (!scrollEnabled || count_ == 0) return;
    if (drag_.exceededSlop()) tapped_ = -1;
    const float to = dragOrigin_ - drag_.offset().x, in = std::clamp(to, 0.f, end());
    // Within the range `to` equals `in` and the row follows the finger exactly. Dragged 100 beyond
    // the last card, it moves by only 30.
    position_ = in + (to - in) * edgeResistance;
    refresh();
}

void HDisplayObjectList::release() {
    if (!scrollEnabled || count_ == 0) return;
    const float speed = drag_.time() <= maxFlick ? drag_.speed().x : 0;
    const bool tap = tapped_ >= 0;
    // A tap glides only if the finger has shifted the row slightly. Otherwise a flick adds its
    // run: at position 200, card width 100 and speed -1000, the target is 600, which is card 6 if
    // there are that many.
    if (!tap || position_ != dragOrigin_)
        glideTo(nearest(position_ - (tap ? 0 : speed * flickSeconds)),
                std::clamp(std::abs(speed) / 1000 * flickTime, minTime, maxTime));
    if (!tap) return;
    playClickSound();
    // Comes last, so that a listener may call show() without the rest of the release acting on the
    // new cards.
    clickItem.emit(tapped_);
}

void HDisplayObjectList::glideTo(int index, double duration) {
    const float target = slot_.x * float(index);
    const auto rest = [this] { change_.callLater([this] { changeItem.emit(); }); };
    if (target == position_) return rest();
    rt::tweens().to(scope_, this, duration, {rt::TweenedValue(position_, target)},
                    {.onStep = [this] { refresh(); }, .onEnd = rest});
}

void HDisplayObjectList::refresh() {
    keepVisible();
    layOut();
    const float span = slot_.x * float(look.pageSize);
    // Rounds up: 11 cards at 5 per page give 3 pages.
    const int pages = (count_ + look.pageSize - 1) / look.pageSize;
    rt::Container* holder = dots_->parent();  // null: the screen has been closed
    if (holder && look.showPageDots && span > 0)
        look.dots.draw(*holder, *dots_, size_, pages, int(std::max(0.f, position_) / span));
}

void HDisplayObjectList::keepVisible() {
    if (count_ == 0 || slot_.x <= 0) return;
    const float half = slot_.x * float(look.pageSize) / 2;
    // With cards 100 wide, 5 per page and position 200, this keeps cards 0 to 4; halfway between
    // two cards, at 250, it keeps 0 to 5.
    const int first = std::max(0, int(std::ceil((position_ - half) / slot_.x)));
    const int last = std::min(count_ - 1, int((position_ + half) / slot_.x));
    std::erase_if(cards_, [&](auto& entry) {
        const bool goes = entry.first < first || entry.first > last;
        if (goes) entry.second->removeFromParent();
        return goes;
    });
    for (int i = first; i <= last; ++i) {
        auto& card = cards_[i];
        if (!card) card = make_(i);
        if (!card->parent()) row_->add(card->shared_from_this());
        // One card from the middle, at 100 of 250, `closeness` is 0.6. By default this gives a
        // brightness of 0.76 and a scale of 0.84; fading would give an opacity of 0.75.
        const float away = std::abs(slot_.x * float(i) - position_), closeness = std::max(0.f, 1 - away / half);
        const float light = look.brightnessEnabled ? std::lerp(look.minBrightness, 1.f, closeness) : 1;
        card->setColour(rt::ColourTransform::multiply(light));
        if (look.fadeEnabled) card->setAlpha(std::max(0.f, 1 - away / slot_.x * fadeStep));
        card->setScale(std::lerp(look.minScale, 1.f, closeness));
    }
}

// Lays the cards side by side, then moves the row so that `position_` is in the middle.
void HDisplayObjectList::layOut() {
    const float in = std::clamp(position_, 0.f, end());
    float x = 0, middle = 0, before = 0;
    for (const auto& [index, card] : cards_) {
        // Scaled cards differ in width, so the middle is interpolated between the centres of two
        // neighbours. At position 130 and card width 100, card 1 sets its centre, then card 2
        // moves it 0.3 of the way to its own. This relies on the map's ascending order.
        const float width = card->width(), height = card->height(), past = in / slot_.x - float(index);
        if (past >= 0)
            middle = x + width / 2;
        else if (past > -1)
            middle = std::lerp(before, x + width / 2, 1 + past);
        before = x + width / 2;
        const float free = size_.y - height;
        card->setPosition(x, look.align == Align::Top ? 0 : look.align == Align::Middle ? free / 2 : free);
        x += width + look.padding;
    }
    // The part of a drag beyond the ends was left out of `in` and shifts the whole row here.
    row_->setX(size_.x / 2 - middle - (position_ - in));
}

}  // namespace korvale
