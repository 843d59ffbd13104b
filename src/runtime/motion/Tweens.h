#pragma once

#include "runtime/base/Clock.h"
#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <functional>
#include <memory>
#include <vector>

namespace rt {

class DisplayObject;

enum class Ease { Linear, QuadIn, QuadOut, QuadInOut, ExpoOut, BackIn, BackOut, BounceOut };
double eased(Ease ease, double share);  // 0 to 1; the back eases go beyond

enum class Property { X, Y, ScaleX, ScaleY, Scale, Rotation, Turn, Width, Height, Alpha };

// A property of a display object and where it goes, or any number of a plain record.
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

// The same goal with the object's own functions in it. The object must outlive them.
TweenedValue bindTweenedValue(DisplayObject& object, TweenedValue goal);

struct TweenOptions {
    Ease ease = Ease::QuadOut;
    Seconds delay{0};
    bool inFrames = false;  // duration and delay count logical frames instead of seconds
    std::function<void()> onStart = {}, onStep = {}, onEnd = {};
};

// Moves numbers over time, at the display's rate. A new tween of an object replaces the running one, whose
// end never comes. Ends with its scope.
class Tweens : public Current<Tweens> {
public:
    Tweens();

    void to(Scope& scope, DisplayObject& object, double duration, std::vector<TweenedValue> goals,
            TweenOptions options = {});
    // From the given values to those that the object has now.
    void from(Scope& scope, DisplayObject& object, double duration, std::vector<TweenedValue> goals,
              TweenOptions options = {});
    // For records: `owner` is what stop() and replacement know the tween by.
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
