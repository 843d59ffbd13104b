#pragma once

#include <cstdint>
#include <functional>
#include <utility>

namespace korvale {

// One change of the player's state, whole: as long as a Booking stands, what is announced waits, so that whoever hears
// of a change finds all of it done. Bookings may lie within each other; the outermost one tells, in order.
class NotificationBatch {
public:
    NotificationBatch();
    ~NotificationBatch();
    NotificationBatch(const NotificationBatch&) = delete;
    NotificationBatch& operator=(const NotificationBatch&) = delete;

    static void post(std::function<void()> news);
    static void discardPending();  // what still waits
};

// The place of a request among all. When the account's state has come anew, it holds what was asked for before: those
// answers book nothing any more.
class RequestStamp {
public:
    RequestStamp();

    bool isInSnapshot() const;
    void markInSnapshot() const;  // with all that was asked for before

private:
    std::uint64_t number_;
};

// Emits a signal of a hub, at once or when the change that is being booked is complete.
template <class Signal, class... Args>
void announce(Signal& signal, Args... args) {
    NotificationBatch::post([&signal, ... args = std::move(args)] { signal.emit(args...); });
}

}  // namespace korvale
