#include "data/NotificationBatch.h"

#include "runtime/base/Guard.h"

#include <algorithm>
#include <deque>

namespace korvale {
namespace {

thread_local int open = 0;
thread_local std::deque<std::function<void()>> waiting;

thread_local std::uint64_t asked = 0, inState = 0;

}  // namespace

RequestStamp::RequestStamp() : number_(++asked) {}

bool RequestStamp::isInSnapshot() const {
    return number_ <= inState;
}

void RequestStamp::markInSnapshot() const {
    inState = std::max(inState, number_);
}

NotificationBatch::NotificationBatch() {
    ++open;
}

NotificationBatch::~NotificationBatch() {
    if (--open > 0) return;
    while (open == 0 && !waiting.empty()) {
        const auto news = std::move(waiting.front());
        waiting.pop_front();
        rt::guarded(news);
    }
}

void NotificationBatch::post(std::function<void()> news) {
    if (open > 0)
        waiting.push_back(std::move(news));
    else
        news();
}

void NotificationBatch::discardPending() {
    waiting.clear();
}

}  // namespace korvale
