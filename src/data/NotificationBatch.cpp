#include "data/NotificationBatch.h"

#include "runtime/base/Guard.h"

#include <algorithm>
#include <deque>

namespace korvale {
namespace {

thread_local int openBatches = 0;
thread_local std::deque<std::function<void()>> queued;

thread_local std::uint64_t lastNumber = 0, snapshotNumber = 0;

}  // namespace

RequestStamp::RequestStamp() : number_(++lastNumber) {}

bool RequestStamp::isInSnapshot() const {
    return number_ <= snapshotNumber;
}

void RequestStamp::markInSnapshot() const {
    snapshotNumber = std::max(snapshotNumber, number_);
}

NotificationBatch::NotificationBatch() {
    ++openBatches;
}

NotificationBatch::~NotificationBatch() {
    if (--openBatches > 0) return;
    while (openBatches == 0 && !queued.empty()) {
        const auto notification = std::move(queued.front());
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
