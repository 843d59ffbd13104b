/*
 * Turns a category and its text into one stamped line and hands it to the program's log, the
 * player's debug log and the listeners of written(), in that order.
 */
#include "data/device/GameLog.h"

#include "data/device/AppDataManager.h"
#include "runtime/base/Log.h"

#include <fmt/chrono.h>

namespace korvale {

rt::Signal<const std::string&>& GameLog::written() {
    static rt::Signal<const std::string&> signal;
    return signal;
}

std::string GameLog::format(std::string_view category, std::string_view text) {
    using namespace std::chrono;
    const auto now = system_clock::now();
    // The remainder is the part below a second, padded to three digits: 7 ms give ".007".
    const auto millis = duration_cast<milliseconds>(now.time_since_epoch()).count() % 1000;
    return fmt::format("-[{:%H:%M:%S}.{:03}]|{}|{}", fmt::localtime(system_clock::to_time_t(now)), millis, category,
                       text);
}

void GameLog::write(std::string_view category, std::string_view text) {
    const std::string line = format(category, text);
    rt::logInfo("{}", line);
    if (AppDataManager::exists()) AppDataManager::instance().appendLog(line);
    written().emit(line);
}

}  // namespace korvale
