#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <functional>
#include <memory>
#include <vector>

namespace rt {

class DisplayObject;

// Easing functions. BackIn and BackOut overshoot the target, BounceOut bounces off it.
enum class Ease { Linear, QuadIn, QuadOut, QuadInOut, ExpoOut, BackIn, BackOut, BounceOut };
double eased(Ease ease, double fraction);  // from 0 to 1

enum class Property { X, Y, ScaleX, ScaleY, Scale, Rotation, Turn, Width, Height, Alpha };

// A target value for a property of a display object, or for any other number.
struct TweenedValue {
    TweenedValue(Property property, double to) : property(property), to(to) {}
    template <class Number>
    TweenedValue(Number& value, double to)
        : to(to), get([&value] { return double(value); }), set([&value](double v) { value = Number(v); }) {}
    TweenedValue(std::function<double()> get, std::function<void(double)> set, double to)
        : to(to), get(std::move(get)), set(std::move(set)) {}

    Property property{};
    double to;
    std::function<double()> get;
    std::function<void(double)> set;
};

// Adds the getter and setter of the object's property. The object must outlive them.
TweenedValue bindTweenedValue(DisplayObject& object, TweenedValue goal);

struct TweenOptions {
    Ease ease = Ease::QuadOut;
    Seconds delay{0};
    bool inFrames = false;  // duration and delay count logical frames instead of seconds
    std::function<void()> onStart = {}, onStep = {}, onEnd = {};
};

// Animates numbers over time, at the display's rate. A new tween of the same owner replaces the running one, whose
// onEnd is never called. Tweens end with their scope.
class Tweens : public Current<Tweens> {
public:
    Tweens();

    void to(Scope& scope, DisplayObject& object, double duration, std::vector<TweenedValue> goals,
            TweenOptions options = {});
    // Animates from the given values to the current ones.
    void from(Scope& scope, DisplayObject& object, double duration, std::vector<TweenedValue> goals,
              TweenOptions options = {});
    // For numbers outside display objects: stop() and replacement identify the tween by `owner`.
    void to(Scope& scope, const void* owner, double duration, std::vector<TweenedValue> goals,
            TweenOptions options = {});

    void stop(const DisplayObject& object) { stop(static_cast<const void*>(&object)); }
    void stop(const void* owner);
    bool moves(const void* owner) const;

private:
    struct Tween;
    void start(Scope& scope, std::shared_ptr<Tween> tween, double duration, std::vector<TweenedValue> goals,
               TweenOptions options);
    void step();

    Scope scope_;
    std::vector<std::shared_ptr<Tween>> running_;
};

inline Tweens& tweens() {
    return Tweens::current();
}

}  // namespace rt
