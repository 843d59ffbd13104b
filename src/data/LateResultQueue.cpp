#include "data/LateResultQueue.h"

#include "data/tasks/TaskData.h"
#include "runtime/Frames.h"
#include "runtime/base/Guard.h"

#include <utility>

namespace korvale {
namespace {
constexpr rt::Millis looksAgainAfter{300};
}

void LateResultQueue::tell(News news) {
    if (!exists()) return news();
    LateResultQueue& own = current();
    own.waiting_.push_back(std::move(news));
    if (own.waiting_.size() == 1) own.tellNext();
}

LateResultQueue::Hold LateResultQueue::hold() {
    if (!exists()) return nullptr;
    Hold held = current().held_.lock();
    if (!held) current().held_ = held = std::make_shared<int>();
    return held;
}

void LateResultQueue::tellNext() {
    if (held_.expired() && !TaskData::isHeld()) {
        const News news = waiting_.front();
        rt::guarded(news);
        waiting_.pop_front();
    }
    if (!waiting_.empty()) rt::frames().after(scope_, looksAgainAfter, [this] { tellNext(); });
}

}  // namespace korvale
