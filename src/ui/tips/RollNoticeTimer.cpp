/*
 * Feeds the configured notices to the notice line, one per timer call, each to be shown once.
 */
#include "ui/tips/RollNoticeTimer.h"

#include "data/tables/texts/RollNoticeConfig.h"
#include "runtime/Frames.h"
#include "ui/tips/RollNotice.h"

namespace korvale {

using namespace std::chrono_literals;

namespace {
constexpr int priority = 2;
}

RollNoticeTimer::RollNoticeTimer() {
    rt::frames().after(scope_, 1min, [this] {
        next();
        rt::frames().repeat(scope_, 30min, [this] { next(); });
    });
}

void RollNoticeTimer::next() {
    const auto& notices = RollNoticeConfig::instance().cycleNotices();
    // The index keeps growing and is reduced only here: 3 notices come in the order 0, 1, 2, 0.
    // The check for an empty list also prevents a division by zero.
    if (!notices.empty()) RollNotice::instance().showNotice(notices[index_++ % notices.size()], 1, priority);
}

}  // namespace korvale
