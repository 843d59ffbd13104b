/*
 * Holds weak links and end actions. end() cancels the links that are still alive in order of
 * adding, then runs the actions, the last added first.
 */
#include "runtime/base/Scope.h"

#include "runtime/base/Guard.h"

#include <algorithm>
#include <utility>

namespace rt {

void Scope::add(std::weak_ptr<Cancellable> link) {
    // Removes expired links, so that a long-lived scope doesn't grow with each timer.
    if (links_.size() >= sweepAt_) {
        std::erase_if(links_, [](auto& l) { return l.expired(); });
        sweepAt_ = std::max<std::size_t>(32, links_.size() * 2);
    }
    links_.push_back(std::move(link));
}

void Scope::atEnd(std::function<void()> action) {
    actions_.push_back(std::move(action));
}

void Scope::forget() {
    actions_.clear();
    end();
}

void Scope::end() {
    // The list is emptied first, so a link added by a cancel() waits for a later end().
    for (auto& weak : std::exchange(links_, {}))
        if (auto link = weak.lock()) link->cancel();
    auto actions = std::exchange(actions_, {});
    for (auto it = actions.rbegin(); it != actions.rend(); ++it) guarded(*it);
}

}  // namespace rt
