/*
 * Scrolls by moving a scroll rectangle over the content, so content_ itself stays put. Drags,
 * flicks and eased motions change position_, and place() applies it to the view and calls
 * positionChanged(). A press stops the motion, follow() applies the drag, and release() then picks
 * a page, starts glide() once per frame, or eases back into range through glideTo(). speed_,
 * gliding_ and the tween on this object hold the running motion, and stop() ends them together.
 */
#include "ui/list/ScrollView.h"

#include "data/ThemeColour.h"
#include "runtime/Frames.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"

#include <algorithm>
#include <cmath>

namespace korvale {
namespace {

// Deceleration after a flick: the damping multiplies the speed 30 times per second, converted to the actual frame rate.
constexpr double stepsPerSecond = 30;
// Over one second inside the content, 0.96 to the power of 30 leaves about 29% of the speed.
// Beyond an end, 0.2 to the power of 3 leaves under 1% after a tenth of a second.
constexpr double damping = 0.96, dampingOutside = 0.2;
constexpr float minSpeed = 30, minFlingSpeed = 60, maxSpeed = 6000, minPageFlickSpeed = 30;
constexpr float resistance = 0.3f;  // slows a drag beyond an end
constexpr double settleTime = 0.25;

constexpr float markWidth = 5, markAlpha = 0.5f, minMarkLength = 10;
constexpr rt::Seconds barVisibleTime{1};
constexpr double barFadeTime = 0.5;

constexpr float rt::Point::*axes[] = {&rt::Point::x, &rt::Point::y};

}  // namespace

ScrollView::ScrollView(rt::Point viewport, Orientation way)
    : viewport_(viewport), ways_{way == Orientation::Vertical ? 0.f : 1.f, way == Orientation::Horizontal ? 0.f : 1.f} {
    view_->add(content_);
    view_->add(indicator_);
    indicator_->setInteractive(false);
    indicator_->setAlpha(0);
    place({});
    drag_.pressed.connect(scope_, [this] {
        // isMoving() has to be asked before stop() clears what it reads.
        if (isMoving()) rt::stage().cancelClick();  // the press only stops the motion
        stop();
        appliedOffset_ = {};
    });
    drag_.canMove = [this] {
        const rt::Point size = contentSize();
        return scrollEnabled && ((ways_.x > 0 && size.x > viewport_.x) || (ways_.y > 0 && size.y > viewport_.y));
    };
    drag_.moved.connect(scope_, [this] { follow(); });
    drag_.released.connect(scope_, [this] { release(); });
    // A bounce cut off here would otherwise leave the position beyond an end.
    view_->leavingStage.connect(scope_, [this] {
        stop();
        place(clamped(position_));
    });
}

ScrollView::ScrollView(rt::DisplayObject& content, rt::Point viewport, Orientation way) : ScrollView(viewport, way) {
    view_->setPosition(content.position());
    if (rt::Container* parent = content.parent()) parent->insert(view_, std::size_t(parent->indexOf(content)));
    content.setPosition(0, 0);
    content_->add(content.shared_from_this());
}

ScrollView::~ScrollView() {
    view_->removeFromParent();
}

void ScrollView::setViewport(rt::Point size) {
    viewport_ = size;
    place(clamped(position_));
}

rt::Point ScrollView::contentSize() const {
    if (contentSize_) return *contentSize_;
    const rt::Rect bounds = content_->localBounds();
    // The far edges count, not the width and height: content from 20 to 120 gives 120, so the gap
    // before it can be scrolled too.
    return {bounds.right(), bounds.bottom()};
}

rt::Point ScrollView::clamped(rt::Point position) const {
    const rt::Point size = contentSize();
    // Content 500 high in a viewport of 300 scrolls from 0 to 200. Content that fits gets only 0,
    // as std::clamp needs an upper bound that isn't below the lower one.
    for (const auto axis : axes)
        position.*axis = std::clamp(position.*axis, 0.f, std::max(0.f, size.*axis - viewport_.*axis));
    return position;
}

// Doesn't clamp, because bouncing passes through positions beyond the ends.
void ScrollView::place(rt::Point position) {
    position_ = position;
    const rt::Rect seen{position.x, position.y, viewport_.x, viewport_.y};
    view_->setScrollRect(seen);
    view_->setHitArea(seen);
    positionChanged();
}

void ScrollView::scrollTo(rt::Point position, bool animated) {
    stop();
    if (animated) return glideTo(clamped(position));
    place(clamped(position));
}

bool ScrollView::isMoving() const {
    return speed_ != rt::Point() || rt::tweens().moves(this);
}

void ScrollView::stop() {
    speed_ = {};
    gliding_.end();
    rt::tweens().stop(this);
}

void ScrollView::follow() {
    if (!scrollEnabled) return;
    const rt::Point way = drag_.offset(), in = clamped(position_);
    rt::Point to = position_;
    for (const auto axis : axes) {
        // Beyond an end, 10 units of drag move the content by 3.
        const float pull = position_.*axis == in.*axis ? 1 : resistance;
        to.*axis -= (way.*axis - appliedOffset_.*axis) * ways_.*axis * pull;
    }
    appliedOffset_ = way;
    place(bounces ? to : clamped(to));
    showIndicator();
}

void ScrollView::release() {
    if (!scrollEnabled) return;
    if (pagingEnabled) {
        const float speed = drag_.speed().x;
        const int before = page_;
        // At page 2, a speed of -50 leads to page 3, 50 to page 1, and 10 back to page 2. The page
        // is clamped, so a flick past the last page emits nothing.
        scrollToPage(page_ + (speed < -minPageFlickSpeed) - (speed > minPageFlickSpeed));
        if (page_ != before) pageChanged.emit(page_);
        return;
    }
    for (const auto axis : axes) {
        const float speed = (drag_.speed() * -1).*axis * ways_.*axis;
        speed_.*axis = std::abs(speed) < minFlingSpeed ? 0 : std::clamp(speed, -maxSpeed, maxSpeed);
    }
    if (speed_ == rt::Point()) return glideTo(clamped(position_));
    rt::frames().displayFrame.connect(gliding_, [this](double seconds) { glide(seconds); });
}

void ScrollView::glide(double seconds) {
    const rt::Point in = clamped(position_);
    rt::Point to = position_ + speed_ * float(seconds);
    if (!bounces) to = clamped(to);
    for (const auto axis : axes) {
        const double kept = position_.*axis == in.*axis ? damping : dampingOutside;
        speed_.*axis *= float(std::pow(kept, seconds * stepsPerSecond));
        // Without bouncing, the clamped position stops changing at an end; zeroing the speed there
        // lets the glide finish at once.
        if (std::abs(speed_.*axis) < minSpeed || to.*axis == position_.*axis) speed_.*axis = 0;
    }
    place(to);
    showIndicator();
    if (speed_ == rt::Point()) glideTo(clamped(position_));
}

void ScrollView::glideTo(rt::Point target) {
    gliding_.end();
    if (target == position_) return;
    const auto goal = [this](float rt::Point::*axis, float to) {
        return rt::TweenedValue([this, axis] { return double(position_.*axis); },
                                [this, axis](double value) { position_.*axis = float(value); }, to);
    };
    // The tween writes position_ directly, so each step has to pass it to place(). It is keyed by
    // this object, by which stop() and isMoving() find it.
    rt::tweens().to(scope_, this, settleTime, {goal(&rt::Point::x, target.x), goal(&rt::Point::y, target.y)},
                    {.onStep = [this] {
                        place(position_);
                        showIndicator();
                    }});
}

int ScrollView::pageCount() const {
    return viewport_.x > 0 ? int(std::ceil(contentSize().x / viewport_.x)) : 0;
}

void ScrollView::scrollToPage(int page, bool animated) {
    // A width of 700 in a viewport of 300 has 3 pages; the last starts at 600, but scrollTo()
    // clamps that to 400.
    page_ = std::clamp(page, 0, std::max(0, pageCount() - 1));
    scrollTo({float(page_) * viewport_.x, 0}, animated);
}

// Shows the scroll bar for barVisibleTime, then fades it out.
void ScrollView::showIndicator() {
    const float contentHeight = std::max(contentSize().y, viewport_.y);
    if (!showsScrollIndicator || contentHeight <= viewport_.y) return;
    // For a viewport of 300 and a content height of 900, the mark is 100 long; at position 300 its
    // top is 200 * 300 / 600 = 100.
    const float length = std::max(minMarkLength, viewport_.y * viewport_.y / contentHeight);
    const float top = (viewport_.y - length) * position_.y / (contentHeight - viewport_.y);
    indicator_->clear();
    // The mark lies inside the scrolled view, so adding position_ keeps it in place in the
    // viewport.
    indicator_->rect({position_.x + viewport_.x - markWidth, position_.y + top, markWidth, length},
                     rt::Colour{themeColour("text2")}, markWidth / 2);
    indicator_->setAlpha(markAlpha);
    rt::tweens().to(scope_, *indicator_, barFadeTime, {{rt::Property::Alpha, 0}}, {.delay = barVisibleTime});
}

}  // namespace korvale
