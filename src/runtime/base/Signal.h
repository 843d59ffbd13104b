#pragma once

#include "runtime/base/Guard.h"
#include "runtime/base/ReentrantList.h"
#include "runtime/base/Scope.h"

#include <functional>
#include <utility>

namespace rt {

// Calls its listeners by descending priority, then by time of adding. Listeners may be added and removed while it is
// emitted. An exception in one is reported, and the others are still called.
template <class... Args>
class Signal {
public:
    using Listener = std::function<void(Args...)>;

    void connect(Scope& scope, Listener listener, int priority = 0) {
        scope.add(listeners_.add(std::move(listener), priority));
    }
    // For listeners that live as long as the signal. The returned link disconnects them earlier.
    std::weak_ptr<Cancellable> connect(Listener listener, int priority = 0) {
        return listeners_.add(std::move(listener), priority);
    }
    // Calls the listener only for the next emission.
    void once(Scope& scope, Listener listener, int priority = 0) {
        auto link = std::make_shared<std::weak_ptr<Cancellable>>();
        *link = listeners_.add(
            [link, listener = std::move(listener)](Args... args) {
                if (auto self = link->lock()) self->cancel();
                listener(args...);
            },
            priority);
        scope.add(*link);
    }

    void emit(Args... args) {
        listeners_.each([&](Listener& listener) { guarded([&] { listener(args...); }); });
    }

    bool hasListeners() const { return !listeners_.empty(); }
    void disconnectAll() { listeners_.clear(); }

private:
    ReentrantList<Listener> listeners_;
};

}  // namespace rt
