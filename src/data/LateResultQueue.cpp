/*
 * Runs reports one after another. A report posted to an empty queue is tried at once; while others
 * wait, or a hold or TaskData blocks the queue, runNext() comes back every 300 ms.
 */
#include "data/LateResultQueue.h"

#include "data/tasks/TaskData.h"
#include "runtime/Frames.h"
#include "runtime/base/Guard.h"

#include <utility>

namespace korvale {
namespace {
constexpr rt::Millis checkInterval{300};
}

void LateResultQueue::post(Report report) {
    if (!exists()) return report();
    LateResultQueue& own = current();
    own.queue_.push_back(std::move(report));
    if (own.queue_.size() == 1) own.runNext();
}

LateResultQueue::Hold LateResultQueue::hold() {
    if (!exists()) return nullptr;
    Hold held = current().held_.lock();
    if (!held) current().held_ = held = std::make_shared<int>();
    return held;
}

void LateResultQueue::runNext() {
    if (held_.expired() && !TaskData::isHeld()) {
        const Report report = queue_.front();
        rt::guarded(report);
        // Removed only after it has run: a report that posts another finds the queue occupied, so
        // post() doesn't start a second chain of runNext().
        queue_.pop_front();
    }
    if (!queue_.empty()) rt::frames().after(scope_, checkInterval, [this] { runNext(); });
}

}  // namespace korvale
