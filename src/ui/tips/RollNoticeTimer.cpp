#include "ui/tips/RollNoticeTimer.h"

#include "data/tables/RollNoticeConfig.h"
#include "runtime/Frames.h"

namespace korvale {

using namespace std::chrono_literals;

RollNoticeTimer::RollNoticeTimer(std::function<void(const std::string&)> show) : show_(std::move(show)) {
    rt::frames().after(scope_, 1min, [this] {
        next();
        rt::frames().repeat(scope_, 30min, [this] { next(); });
    });
}

void RollNoticeTimer::next() {
    const auto& notices = RollNoticeConfig::instance().cycleNotices();
    if (notices.empty()) return;
    show_(notices[index_++ % notices.size()]);
}

}  // namespace korvale
