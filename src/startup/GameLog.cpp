/*
 * Gives a text its time and category and passes the finished line to the runtime's log, to the
 * stored app data if their manager exists, and to the listeners of written().
 */
#include "startup/GameLog.h"

#include "runtime/base/Log.h"
#include "startup/AppDataManager.h"

#include <chrono>
#include <ctime>

namespace korvale {

rt::Signal<const std::string&>& GameLog::written() {
    // Made at the first call, so it can be used whatever the order of static initialisation.
    static rt::Signal<const std::string&> signal;
    return signal;
}

void GameLog::write(std::string_view category, std::string_view text) {
    using namespace std::chrono;
    const auto now = system_clock::now();
    const std::time_t seconds = system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&seconds, &local);
    // std::tm ends at whole seconds, so the milliseconds come from the time since the epoch:
    // 1234567 gives 567.
    const auto millis = duration_cast<milliseconds>(now.time_since_epoch()).count() % 1000;
    const std::string line = fmt::format("-[{:02}:{:02}:{:02}.{:03}]|{}|{}", local.tm_hour, local.tm_min, local.tm_sec,
                                         millis, category, text);
    rt::logInfo("{}", line);
    if (AppDataManager::stands()) AppDataManager::instance().appendLog(line);
    written().emit(line);
}

}  // namespace korvale
