/*
 * Switches a list between its entries, an empty notice and a loading skeleton. attachTo() has to
 * come first, as it takes the clips out of the skin and sets the place that the skeleton is put
 * into. show() then drives the changes: loading starts a delayed showSkeleton(), and leaving that
 * state cancels the delay or, if the skeleton is already there, fades the entries in over it. The
 * scopes `sweeping_` and `fading_` hold the running animations, so ending them stops these.
 */
#include "ui/list/ListPlaceholder.h"

#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/util/DisplayUtil.h"

namespace korvale {
namespace {

constexpr rt::Millis skeletonTime{150};  // if the answer takes less time, no skeleton is shown
constexpr double fadeTime = 0.15, sweepTime = 1.2, sweepPause = 0.4;
constexpr int maxSweeps = 10;  // in case the answer never arrives

// Returns an owning pointer, because attachTo() removes all children right afterwards. Null if
// there is no clip of this name.
std::shared_ptr<rt::Clip> findClip(rt::Container& place, std::string_view name) {
    auto* clip = place.findAs<rt::Clip>(name);
    if (!clip) return nullptr;
    clip->setInteractive(false);
    return std::static_pointer_cast<rt::Clip>(clip->shared_from_this());
}

void playEmptyAnimation(rt::Clip& empty) {
    if (auto* bench = empty.findAs<rt::Clip>("bench")) bench->playOnce();
}

std::shared_ptr<rt::Clip> bareRow(const rt::Rect& at) {
    constexpr float rowRatio = 2.5f;
    // Chooses the skin by shape: 400 by 100 gets the row, 200 by 100 the cell.
    auto row = rt::library().skin(at.width > at.height * rowRatio ? "assets.list.BareRow" : "assets.list.BareCell");
    row->setPosition(at.x, at.y);
    row->setWidth(at.width);
    row->setHeight(at.height);
    return row;
}

}  // namespace

void ListPlaceholder::attachTo(rt::Container& place, rt::Point size) {
    place_ = &place;
    size_ = size;
    empty_ = findClip(place, "empty");
    skeleton_ = findClip(place, "waiting");
    place.removeAll();
    if (!empty_) return;
    empty_->setVisible(false);
    place.add(empty_);
}

void ListPlaceholder::setHeight(float height) {
    // Moves the notice by half the change, so it keeps its place relative to the middle: from 400
    // to 500 it goes down by 50. This needs the old `size_.y`.
    if (empty_) empty_->setY(empty_->y() + (height - size_.y) / 2);
    size_.y = height;
}

void ListPlaceholder::show(State state) {
    // Repeated calls neither restart the delay nor replay the empty animation.
    if (state == state_) return;
    state_ = state;
    skeletonDelay_.cancelCall();
    if (empty_) empty_->setVisible(state == State::Empty);
    if (empty_ && state == State::Empty) playEmptyAnimation(*empty_);
    // A skin with neither clip gets no skeleton at all.
    if (state == State::Loading && (empty_ || skeleton_))
        skeletonDelay_.callLater(skeletonTime, [this] { showSkeleton(); });
    if (state != State::Loading && skeleton_ && skeleton_->parent()) reveal();
}

void ListPlaceholder::showSkeleton() {
    if (!skeleton_) {
        skeleton_ = rt::make<rt::Clip>();
        skeleton_->setInteractive(false);
        // Built once from the places known now, then reused for later loading.
        for (const rt::Rect& place : places_()) skeleton_->add(bareRow(place));
    }
    if (!stripe_ && rt::Library::exists()) {
        stripe_ = rt::make<rt::Picture>(rt::library().picture("empty.sweep"));
        stripe_->setBox(rt::Point{stripe_->width(), size_.y});
        skeleton_->add(stripe_);
        // Clips the stripe, which starts and ends its way outside the skeleton.
        skeleton_->setScrollRect(rt::Rect{0, 0, size_.x, size_.y});
    }
    // A fade still running from an earlier answer would remove the skeleton when it ends, and may
    // have left the entries half transparent.
    fading_.end();
    entries_.setAlpha(1);
    place_->insert(skeleton_, 0);
    // Ended before the next two steps, which both attach to this scope; ending it later would undo
    // them.
    sweeping_.end();
    if (DisplayUtil::isShown(*place_)) MsgBox::useOwnIndicator(sweeping_);
    if (stripe_) sweep(maxSweeps);
}

// Moves a light stripe over the skeleton.
void ListPlaceholder::sweep(int times) {
    stripe_->setX(-stripe_->width());
    // Ten passes with nine pauses take 15.6 s. After that the scope ends, but the skeleton stays
    // until show() or rest() removes it.
    if (times == 0) return sweeping_.end();
    rt::tweens().to(sweeping_, *stripe_, sweepTime, {{rt::Property::X, size_.x}},
                    {.ease = rt::Ease::Linear,
                     .delay = rt::Seconds(times == maxSweeps ? 0 : sweepPause),
                     .onEnd = [=, this] { sweep(times - 1); }});
}

// Fades the entries in over the skeleton.
void ListPlaceholder::reveal() {
    entries_.setAlpha(0);
    rt::tweens().to(fading_, entries_, fadeTime, {{rt::Property::Alpha, 1}},
                    {.ease = rt::Ease::Linear, .onEnd = [this] {
                         // The skeleton lies below the entries and remains until they are opaque,
                         // so the background doesn't show through during the fade.
                         sweeping_.end();
                         skeleton_->removeFromParent();
                     }});
}

void ListPlaceholder::rest() {
    // Resets everything at once, without the fade that show() would start. Setting the state to
    // Entries lets the next Loading or Empty take effect.
    skeletonDelay_.cancelCall();
    sweeping_.end();
    fading_.end();
    entries_.setAlpha(1);
    if (skeleton_) skeleton_->removeFromParent();
    if (empty_) empty_->setVisible(false);
    state_ = State::Entries;
}

}  // namespace korvale
