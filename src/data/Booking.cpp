/*
 * Queues news while a Booking is open on the thread; the last destructor runs it in order.
 * Separate per-thread counters tell whether an Asked is covered by the newest one taken into the
 * state.
 */
#include "data/Booking.h"

#include "runtime/base/Guard.h"

#include <algorithm>
#include <deque>

namespace korvale {
namespace {

thread_local int open = 0;
thread_local std::deque<std::function<void()>> waiting;

thread_local std::uint64_t asked = 0, inState = 0;

}  // namespace

Asked::Asked() : number_(++asked) {}

bool Asked::isInState() const {
    return number_ <= inState;
}

void Asked::takenIntoState() const {
    inState = std::max(inState, number_);
}

Booking::Booking() {
    ++open;
}

Booking::~Booking() {
    if (--open > 0) return;
    // Each piece leaves the queue before it runs, because it may open and close a Booking itself,
    // whose destructor then drains the rest.
    while (open == 0 && !waiting.empty()) {
        const auto news = std::move(waiting.front());
        waiting.pop_front();
        rt::guarded(news);
    }
}

void Booking::tell(std::function<void()> news) {
    if (open > 0)
        waiting.push_back(std::move(news));
    else
        news();
}

void Booking::forget() {
    waiting.clear();
}

}  // namespace korvale
