#pragma once

#include "runtime/motion/Tweens.h"

#include <map>
#include <memory>
#include <vector>

namespace korvale {

// An animation as a record of its own: several of one object run side by side, and subclasses take part in them.
// What screens want is mostly rt::tweens().
class Tween {
public:
    // With `isKill` it is let go at its end.
    Tween(rt::DisplayObject& target, double seconds, std::vector<rt::TweenedValue> goals, rt::TweenOptions options = {},
          bool isKill = true);
    virtual ~Tween() = default;

    rt::DisplayObject& target() const { return *target_; }

protected:
    // Before the functions of the options.
    virtual void onStart() {}
    virtual void onUpdate() {}
    virtual void onComplete() {}

private:
    friend class TweenManager;
    std::shared_ptr<rt::DisplayObject> target_;
    double seconds_;
    std::vector<rt::TweenedValue> goals_;
    rt::TweenOptions options_;
    bool isKill_;
    rt::Scope run_;
};

class TweenManager : public rt::Current<TweenManager> {
public:
    using TweenPtr = std::shared_ptr<Tween>;
    static TweenManager& instance() { return current(); }

    void to(const TweenPtr& tween);
    void from(const TweenPtr& tween);  // from the goals to what the target is now
    void kill(const TweenPtr& tween);
    void killAll(const rt::DisplayObject& target);

    std::size_t count(const rt::DisplayObject& target) const;

private:
    void start(const TweenPtr& tween, std::vector<rt::TweenedValue> goals);

    std::map<const rt::DisplayObject*, std::vector<TweenPtr>> tweens_;
};

}  // namespace korvale
