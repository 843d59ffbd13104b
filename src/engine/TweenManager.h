#pragma once

#include "runtime/motion/Tweens.h"

#include <map>
#include <memory>
#include <vector>

namespace korvale {

// An animation as an object: subclasses can react to its events, and one target can have several at once. Most
// screens use rt::tweens() instead.
class Tween {
public:
    // With `isKill` the manager releases the tween at its end.
    Tween(rt::DisplayObject& target, double seconds, std::vector<rt::TweenedValue> goals, rt::TweenOptions options = {},
          bool isKill = true);
    virtual ~Tween() = default;

    rt::DisplayObject& target() const { return *target_; }

protected:
    // Called before the functions of the options.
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
    void from(const TweenPtr& tween);  // animates from the given values to the current ones
    void kill(const TweenPtr& tween);
    void killAll(const rt::DisplayObject& target);

    std::size_t count(const rt::DisplayObject& target) const;

private:
    void start(const TweenPtr& tween, std::vector<rt::TweenedValue> goals);

    std::map<const rt::DisplayObject*, std::vector<TweenPtr>> tweens_;
};

}  // namespace korvale
