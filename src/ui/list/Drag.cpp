/*
 * Follows the pointer from a press on the area to its release. press() listens to the stage
 * through holding_, and ending that scope ends the drag. Each move adds a sample, from which
 * offset() and speed() are calculated. Beyond the slop the drag tries to become the stage's one
 * pointer owner; if another object owns the pointer, cancel() ends it.
 */
#include "ui/list/Drag.h"

#include "runtime/Frames.h"
#include "runtime/text/TextInput.h"

#include <cmath>

namespace korvale {

using namespace std::chrono_literals;

namespace {
constexpr rt::Nanos speedPeriod = 100ms;
}

Drag::Drag(rt::DisplayObject& area, float reach, rt::Point ways) : area_(area), slop_(reach), ways_(ways) {
    area.pressed.connect(scope_, [this](rt::PointerEvent&) { press(); });
    area.leavingStage.connect(scope_, [this] {
        down_ = false;
        holding_.end();
    });
}

void Drag::press() {
    down_ = true;
    exceededSlop_ = false;
    samples_.clear();
    sample();
    // Kept apart from samples_, whose first entries are dropped during the drag.
    start_ = samples_.back();
    holding_.end();
    rt::stage().moved.connect(holding_, [this](rt::PointerEvent&) { move(); });
    rt::stage().released.connect(holding_, [this](rt::PointerEvent&) {
        down_ = false;
        holding_.end();
        released.emit();
    });
    pressed.emit();
}

void Drag::move() {
    sample();
    rt::Stage& stage = rt::stage();
    // With `ways` {0, 1}, a move of 30 sideways and 8 down counts as 8 and stays within a slop of
    // 10.
    if (!exceededSlop_ && std::hypot(offset().x * ways_.x, offset().y * ways_.y) > slop_) {
        exceededSlop_ = true;
        stage.cancelClick();
    }
    // Tried again on each move, so an area that can scroll only later still gets a free pointer.
    if (exceededSlop_ && !stage.pointerOwner() && (!canMove || canMove())) stage.capturePointer(this);
    if (stage.pointerOwner() && stage.pointerOwner() != this) return cancel();
    moved.emit();
}

void Drag::cancel() {
    exceededSlop_ = true;
    // With the first sample alone, offset() and speed() are zero, so `moved` takes listeners back
    // to the start and `released` reports no speed.
    samples_ = {start_};
    moved.emit();
    down_ = false;
    holding_.end();
    released.emit();
}

void Drag::sample() {
    const rt::Nanos now = rt::frames().clock().now();
    // Several moves may arrive in one frame, with the same time. Only the last one counts.
    if (!samples_.empty() && samples_.back().time == now) samples_.pop_back();
    // The loop below keeps one sample from before the period, so that the speed covers all of it:
    // of 0, 40, 90 and 150 ms, only 0 is dropped at 150.
    samples_.push_back({area_.parent() ? area_.parent()->toLocal(rt::stage().pointer()) : rt::stage().pointer(), now});
    while (samples_.size() > 2 && samples_[1].time < now - speedPeriod) samples_.pop_front();
}

rt::Point Drag::offset() const {
    return samples_.empty() ? rt::Point() : samples_.back().at - start_.at;
}

rt::Point Drag::speed() const {
    const rt::Nanos now = rt::frames().clock().now();
    // A finger that has rested for more than 100 ms has no speed. Neighbouring samples differ in
    // time, so the division below isn't by zero.
    if (samples_.size() < 2 || samples_.back().time < now - speedPeriod) return {};
    const rt::Seconds time = now - samples_.front().time;
    return (samples_.back().at - samples_.front().at) * float(1 / time.count());
}

rt::Seconds Drag::time() const {
    return rt::frames().clock().now() - start_.time;
}

// Climbs from the part to the first object that handles clicks. Reaching the row, or running out
// of parents, means that the click is the row's.
bool consumesClick(const rt::DisplayObject* part, const rt::DisplayObject& row) {
    // Every TextField listens for clicks on its links, so only input fields count.
    const auto handlesClicks = [](const rt::DisplayObject& object) {
        return object.clicked.hasListeners() &&
               (!dynamic_cast<const rt::TextField*>(&object) || dynamic_cast<const rt::TextInput*>(&object));
    };
    while (part && part != &row && !handlesClicks(*part)) part = part->parent();
    return part && part != &row;
}

}  // namespace korvale
