/*
 * Plays tweens through rt::tweens() and calls each tween's virtual methods ahead of the functions
 * in its options. `tweens_` owns the started tweens, grouped by the address of their target, until
 * they are killed or end with `isKill_` set. Each tween in turn owns its target, so the address
 * stays valid as long as the entry has tweens.
 */
#include "engine/TweenManager.h"

#include "runtime/base/Contains.h"
#include "runtime/display/DisplayObject.h"

#include <utility>

namespace korvale {

Tween::Tween(rt::DisplayObject& target, double seconds, std::vector<rt::TweenedValue> goals, rt::TweenOptions options,
             bool isKill)
    : target_(target.shared_from_this()),
      seconds_(seconds),
      goals_(std::move(goals)),
      options_(std::move(options)),
      isKill_(isKill) {
    for (rt::TweenedValue& goal : goals_) goal = rt::bindTweenedValue(target, std::move(goal));
}

void TweenManager::to(const TweenPtr& tween) {
    start(tween, tween->goals_);
}

void TweenManager::from(const TweenPtr& tween) {
    // Works on a copy, so the tween keeps its original goals for a later start.
    std::vector<rt::TweenedValue> goals = tween->goals_;
    for (rt::TweenedValue& goal : goals) {
        const double now = goal.get();
        // Swaps the two ends. For an object at x = 100 and a goal of 0, the object jumps to 0 and
        // the goal becomes 100.
        goal.set(std::exchange(goal.to, now));
    }
    start(tween, std::move(goals));
}

void TweenManager::start(const TweenPtr& tween, std::vector<rt::TweenedValue> goals) {
    auto& ofTarget = tweens_[&tween->target()];
    // A tween that is started again is already listed; a second entry would make count() too high.
    if (!rt::contains(ofTarget, tween)) ofTarget.push_back(tween);

    Tween* running = tween.get();  // kept alive by tweens_ while it runs
    const auto both = [running](void (Tween::*own)(), const std::function<void()>& given) {
        (running->*own)();
        if (given) given();
    };
    rt::TweenOptions options = running->options_;
    options.onStart = [both, given = options.onStart] { both(&Tween::onStart, given); };
    options.onStep = [both, given = options.onStep] { both(&Tween::onUpdate, given); };
    options.onEnd = [this, both, running, given = options.onEnd, weak = std::weak_ptr(tween)] {
        // onComplete() may kill the tween, which drops the reference in `tweens_`; `keep` holds it
        // until this call is over. The closure itself stores a weak pointer, so it does not
        // prolong the tween's life.
        const TweenPtr keep = weak.lock();
        both(&Tween::onComplete, given);
        if (running->isKill_) kill(keep);
    };
    // Ends a run still in progress, so that two runs never drive the same tween.
    running->run_.end();
    rt::tweens().to(running->run_, running, running->seconds_, std::move(goals), std::move(options));
}

void TweenManager::kill(const TweenPtr& tween) {
    const auto at = tweens_.find(&tween->target());
    if (at == tweens_.end() || std::erase(at->second, tween) == 0) return;
    tween->run_.end();
    // An empty entry must not remain, because the target may be destroyed once its last tween is
    // released.
    if (at->second.empty()) tweens_.erase(at);
}

void TweenManager::killAll(const rt::DisplayObject& target) {
    // Takes the whole list out of the map first; the tweens are released when `all` goes out of
    // scope.
    const auto all = tweens_.extract(&target);
    if (all)
        for (const TweenPtr& tween : all.mapped()) tween->run_.end();
}

std::size_t TweenManager::count(const rt::DisplayObject& target) const {
    const auto at = tweens_.find(&target);
    return at == tweens_.end() ? 0 : at->second.size();
}

}  // namespace korvale
