#include "ui/list/ListPlaceholder.h"

#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "ui/msgbox/MsgBox.h"

#include <utility>

namespace korvale {
namespace {

constexpr rt::Millis quickAnswer{150};  // what comes sooner needs no furniture
constexpr double fadeTime = 0.15, sweepTime = 1.2, sweepPause = 0.4;
constexpr int maxSweeps = 10;  // an answer that is lost isn't awaited for ever

std::shared_ptr<rt::Clip> take(rt::Container& place, std::string_view name) {
    auto* clip = place.findAs<rt::Clip>(name);
    if (!clip) return nullptr;
    clip->setInteractive(false);
    return std::static_pointer_cast<rt::Clip>(clip->shared_from_this());
}

// The lamps go on, and the ball drops on to the seat.
void light(rt::Clip& empty) {
    if (auto* bench = empty.findAs<rt::Clip>("bench")) bench->playOnce();
}

std::shared_ptr<rt::Clip> bareRow(const rt::Rect& at) {
    constexpr float wide = 2.5f;
    auto row = rt::library().skin(at.width > at.height * wide ? "assets.list.BareRow" : "assets.list.BareCell");
    row->setPosition(at.x, at.y);
    row->setWidth(at.width);
    row->setHeight(at.height);
    return row;
}

}  // namespace

void ListPlaceholder::layIn(rt::Container& place, rt::Point size) {
    place_ = &place;
    size_ = size;
    empty_ = take(place, "empty");
    skeleton_ = take(place, "waiting");
    place.removeAll();
    if (!empty_) return;
    empty_->setVisible(false);
    place.add(empty_);
}

void ListPlaceholder::setHeight(float height) {
    if (empty_) empty_->setY(empty_->y() + (height - size_.y) / 2);
    size_.y = height;
}

void ListPlaceholder::show(Sight sight) {
    if (sight == sight_) return;
    sight_ = sight;
    skeletonDelay_.cancelCall();
    if (empty_) empty_->setVisible(sight == Sight::Nothing);
    if (empty_ && sight == Sight::Nothing) light(*empty_);
    if (sight == Sight::Waiting && (empty_ || skeleton_))
        skeletonDelay_.callLater(quickAnswer, [this] { showSkeleton(); });
    if (sight != Sight::Waiting && skeleton_ && skeleton_->parent()) reveal();
}

void ListPlaceholder::showSkeleton() {
    if (!skeleton_) {
        skeleton_ = rt::make<rt::Clip>();
        skeleton_->setInteractive(false);
        for (const rt::Rect& place : places_()) skeleton_->add(bareRow(place));
    }
    if (!stripe_ && rt::Library::exists()) {
        stripe_ = rt::make<rt::Picture>(rt::library().picture("empty.sweep"));
        stripe_->setBox(rt::Point{stripe_->width(), size_.y});
        skeleton_->add(stripe_);
        skeleton_->setScrollRect(rt::Rect{0, 0, size_.x, size_.y});
    }
    fading_.end();
    entries_.setAlpha(1);
    place_->insert(skeleton_, 0);
    sweeping_.end();
    MsgBox::useOwnIndicator(sweeping_);
    if (stripe_) sweep(maxSweeps);
}

// A mown stripe passes over it.
void ListPlaceholder::sweep(int times) {
    stripe_->setX(-stripe_->width());
    if (times == 0) return sweeping_.end();
    rt::tweens().to(sweeping_, *stripe_, sweepTime, {{rt::Property::X, size_.x}},
                    {.ease = rt::Ease::Linear,
                     .delay = rt::Seconds(times == maxSweeps ? 0 : sweepPause),
                     .onEnd = [=, this] { sweep(times - 1); }});
}

// What has arrived fades in over it.
void ListPlaceholder::reveal() {
    entries_.setAlpha(0);
    rt::tweens().to(fading_, entries_, fadeTime, {{rt::Property::Alpha, 1}},
                    {.ease = rt::Ease::Linear, .onEnd = [this] {
                         sweeping_.end();
                         skeleton_->removeFromParent();
                     }});
}

void ListPlaceholder::rest() {
    skeletonDelay_.cancelCall();
    sweeping_.end();
    fading_.end();
    entries_.setAlpha(1);
    if (skeleton_) skeleton_->removeFromParent();
    if (empty_) empty_->setVisible(false);
    sight_ = Sight::Entries;
}

}  // namespace korvale
