#pragma once

#include <functional>
#include <utility>

namespace korvale {

// Batches notifications: while one of these exists, announce() queues its signals, so that listeners see only the
// complete change. They can be nested; the outermost one emits the signals in order.
class NotificationBatch {
public:
    NotificationBatch();
    ~NotificationBatch();
    NotificationBatch(const NotificationBatch&) = delete;
    NotificationBatch& operator=(const NotificationBatch&) = delete;

    static void post(std::function<void()> news);
    static void discardPending();
};

// Emits a signal, or queues it while a NotificationBatch exists.
template <class Signal, class... Args>
void announce(Signal& signal, Args... args) {
    NotificationBatch::post([&signal, ... args = std::move(args)] { signal.emit(args...); });
}

}  // namespace korvale
