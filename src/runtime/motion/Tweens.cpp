/*
 * Moves numbers towards their goals, one step for each displayFrame signal. Both forms of to(),
 * and from() by way of to(), end in start(), which stops the owner's earlier tweens, gives
 * property goals their getters and setters, and adds the tween to running_. step() then turns the
 * elapsed time into an eased fraction and writes the values between start and goal. Stopping only
 * clears a flag; the next step() takes the tween off the list.
 */
#include "runtime/motion/Tweens.h"

#include "runtime/Frames.h"
#include "runtime/display/DisplayObject.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace rt {
namespace {

constexpr double overshoot = 1.70158;

// Falls below 0 before it rises to 1, with its lowest value of about -0.1 near t = 0.42. BackOut
// mirrors it and so peaks at about 1.1 near t = 0.58.
double backIn(double t) {
    return t * t * ((overshoot + 1) * t - overshoot);
}

// A fall, then two smaller bounces.
double bounceOut(double t) {
    constexpr double firstContact = 0.5, secondContact = 0.85;
    // A parabola that is 1 at both ends and dips by `height` halfway. The first bounce runs from
    // 0.5 to 0.85 and is lowest at 0.675, with 1 - 0.25 = 0.75.
    const auto bounce = [t](double from, double to, double height) {
        return 1 - 4 * height * (t - from) * (to - t) / ((to - from) * (to - from));
    };
    return t < firstContact    ? t * t / (firstContact * firstContact)
           : t < secondContact ? bounce(firstContact, secondContact, 0.25)
                               : bounce(secondContact, 1, 0.06);
}

}  // namespace

TweenedValue bindTweenedValue(DisplayObject& object, TweenedValue goal) {
    // A goal with its own setter stays unchanged, so binding twice does no harm and from() may
    // bind before start() does.
    if (goal.set) return goal;
    DisplayObject* o = &object;
    const auto bind = [&](auto get, auto set) {
        goal.get = [o, get] { return double((o->*get)()); };
        goal.set = [o, set](double v) { (o->*set)(float(v)); };
    };
    switch (goal.property) {
        case Property::X:
            bind(&DisplayObject::x, &DisplayObject::setX);
            break;
        case Property::Y:
            bind(&DisplayObject::y, &DisplayObject::setY);
            break;
        case Property::ScaleX:
            bind(&DisplayObject::scaleX, &DisplayObject::setScaleX);
            break;
        case Property::ScaleY:
            bind(&DisplayObject::scaleY, &DisplayObject::setScaleY);
            break;
        case Property::Scale:
            // Reads scaleX alone as the start value. The cast picks the overload of setScale()
            // that takes one number.
            bind(&DisplayObject::scaleX, static_cast<void (DisplayObject::*)(float)>(&DisplayObject::setScale));
            break;
        case Property::Rotation:
            bind(&DisplayObject::rotation, &DisplayObject::setRotation);
            break;
        case Property::Turn:
            bind(&DisplayObject::turn, &DisplayObject::setRotationY);
            break;
        case Property::Width:
            bind(&DisplayObject::width, &DisplayObject::setWidth);
            break;
        case Property::Height:
            bind(&DisplayObject::height, &DisplayObject::setHeight);
            break;
        case Property::Alpha:
            bind(&DisplayObject::alpha, &DisplayObject::setAlpha);
            break;
    }
    return goal;
}

double eased(Ease ease, double t) {
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::QuadIn:
            return t * t;
        case Ease::QuadOut:
            return t * (2 - t);
        case Ease::QuadInOut:
            return t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
        case Ease::ExpoOut:
            // The curve itself only reaches 1 - 1/1024 at t = 1, so the end is set apart.
            return t >= 1 ? 1 : 1 - std::exp2(-10 * t);
        case Ease::BackIn:
            return backIn(t);
        case Ease::BackOut:
            return 1 - backIn(1 - t);
        case Ease::BounceOut:
            return bounceOut(t);
    }
    return t;
}

struct Tweens::Tween final : Cancellable {
    void cancel() override { alive = false; }

    const void* owner = nullptr;
    std::weak_ptr<DisplayObject> object;  // empty for other numbers
    // Tells a destroyed object from a tween that never had one, since the weak pointer locks to
    // null in both cases.
    bool hasObject = false;
    bool alive = true, begun = false;
    double duration = 0;
    Nanos from{0};
    std::uint64_t fromFrame = 0;
    std::vector<TweenedValue> goals;
    // One value for each goal, in the same order, read once the delay is over.
    std::vector<double> starts;
    TweenOptions options;
};

Tweens::Tweens() {
    frames().displayFrame.connect(scope_, [this](double) { step(); });
}

void Tweens::to(Scope& scope, DisplayObject& object, double duration, std::vector<TweenedValue> goals,
                TweenOptions options) {
    auto tween = std::make_shared<Tween>();
    tween->owner = &object;
    // The object must be owned by a shared_ptr. Otherwise this pointer is empty and the first
    // step() ends the tween.
    tween->object = object.weak_from_this();
    tween->hasObject = true;
    start(scope, std::move(tween), duration, std::move(goals), std::move(options));
}

void Tweens::from(Scope& scope, DisplayObject& object, double duration, std::vector<TweenedValue> goals,
                  TweenOptions options) {
    for (TweenedValue& goal : goals) {
        goal = bindTweenedValue(object, std::move(goal));
        const double now = goal.get();
        // Swaps goal and current value at once, even if the tween has a delay. With x at 100 and a
        // given value of 0, x jumps to 0 and the goal becomes 100.
        goal.set(std::exchange(goal.to, now));
    }
    to(scope, object, duration, std::move(goals), std::move(options));
}

void Tweens::to(Scope& scope, const void* owner, double duration, std::vector<TweenedValue> goals,
                TweenOptions options) {
    auto tween = std::make_shared<Tween>();
    tween->owner = owner;
    start(scope, std::move(tween), duration, std::move(goals), std::move(options));
}

void Tweens::start(Scope& scope, std::shared_ptr<Tween> tween, double duration, std::vector<TweenedValue> goals,
                   TweenOptions options) {
    // Comes before the new tween joins running_, as it would stop that one too.
    stop(tween->owner);
    // Goals of tweens without an object skip this, so they must bring their own getter and setter.
    if (const auto object = tween->object.lock())
        for (TweenedValue& goal : goals) goal = bindTweenedValue(*object, std::move(goal));
    tween->duration = duration;
    tween->goals = std::move(goals);
    tween->options = std::move(options);
    tween->from = frames().clock().now();
    tween->fromFrame = frames().count();
    scope.add(tween);
    running_.push_back(std::move(tween));
}

void Tweens::stop(const void* owner) {
    // Leaves running_ itself alone, so callbacks may call this in the middle of a step().
    for (auto& tween : running_)
        if (tween->owner == owner) tween->alive = false;
}

bool Tweens::moves(const void* owner) const {
    // Also true while a tween still waits for its delay.
    return std::any_of(running_.begin(), running_.end(), [&](auto& t) { return t->alive && t->owner == owner; });
}

void Tweens::step() {
    std::vector<std::shared_ptr<Tween>> ended;  // destroying their callbacks may start others
    std::erase_if(running_, [&ended](auto& t) {
        if (!t->alive) ended.push_back(t);
        return !t->alive;
    });
    // Done before the snapshot, so tweens started by these destructors take part in this step.
    ended.clear();
    const auto snapshot = running_;  // callbacks may start and stop tweens
    for (const auto& tween : snapshot) {
        // Holds the object until its step is over. The setters use a plain pointer, and a callback
        // may drop the last other reference.
        const auto keep = tween->object.lock();
        if (tween->hasObject && !keep) tween->alive = false;
        if (!tween->alive) continue;
        const double elapsed = tween->options.inFrames ? double(frames().count() - tween->fromFrame)
                                                       : Seconds(frames().clock().now() - tween->from).count();
        const double time = elapsed - tween->options.delay.count();
        if (time < 0) continue;
        if (!std::exchange(tween->begun, true)) {
            // Read now rather than in start(), so changes made during the delay count.
            for (const TweenedValue& goal : tween->goals) tween->starts.push_back(goal.get());
            if (tween->options.onStart) guarded(tween->options.onStart);
            if (!tween->alive) continue;
        }
        // Checked before the division, so a duration of 0 goes straight to the goal. The last step
        // writes the goal itself, free of rounding errors. Halfway from 100 to 200, QuadOut gives
        // 0.75 and so 175.
        const bool ends = time >= tween->duration;
        const double fraction = ends ? 1 : eased(tween->options.ease, time / tween->duration);
        for (std::size_t i = 0; i < tween->goals.size(); ++i) {
            const TweenedValue& goal = tween->goals[i];
            goal.set(ends ? goal.to : tween->starts[i] + (goal.to - tween->starts[i]) * fraction);
        }
        if (tween->options.onStep) guarded(tween->options.onStep);
        // If onStep stops the tween in its last step, onEnd isn't called.
        if (!ends || !tween->alive) continue;
        // Cleared first, so within onEnd moves() no longer counts this tween.
        tween->alive = false;
        if (tween->options.onEnd) guarded(tween->options.onEnd);
    }
}

}  // namespace rt
