/*
 * Counts the open batches of the thread and queues news while there are any. Closing the outermost
 * one runs the queue in order.
 */
#include "data/NotificationBatch.h"

#include "runtime/base/Guard.h"

#include <deque>

namespace korvale {
namespace {

thread_local int openBatches = 0;
thread_local std::deque<std::function<void()>> queued;

}  // namespace

NotificationBatch::NotificationBatch() {
    ++openBatches;
}

NotificationBatch::~NotificationBatch() {
    if (--openBatches > 0) return;
    while (openBatches == 0 && !queued.empty()) {
        const auto notification = std::move(queued.front());
        // Removed before it runs: a listener may open and close a batch of its own, which drains
        // the rest of the queue from inside this call.
        queued.pop_front();
        rt::guarded(notification);
    }
}

void NotificationBatch::post(std::function<void()> news) {
    if (openBatches > 0)
        queued.push_back(std::move(news));
    else
        news();
}

void NotificationBatch::discardPending() {
    queued.clear();
}

}  // namespace korvale
