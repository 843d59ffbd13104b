/*
 * Formats a line from level, tag and text and sends it to the runtime's log, to the debug console
 * or to both, depending on two independent switches.
 */
#include "engine/LogManager.h"

#include "runtime/base/Log.h"

#include <array>

namespace korvale {
namespace {
// Indexed by the numeric value of Level, so the order must match the enum.
constexpr std::array<std::string_view, 7> levelNames{"ERROR", "WARNING", "SOCKET", "TEMP", "INFO", "EVENT", "LOADER"};

rt::LogLevel runtimeLevel(LogManager::Level level) {
    switch (level) {
        case LogManager::Level::Error:
            return rt::LogLevel::Error;
        case LogManager::Level::Warning:
            return rt::LogLevel::Warning;
        // The other five levels share Info; their names remain readable in the line.
        default:
            return rt::LogLevel::Info;
    }
}
}  // namespace

void LogManager::writeLog(Level level, std::string_view tag, std::string_view text,
                          [[maybe_unused]] const std::source_location& where) {
    if (!prints(level)) return;
    std::string line = fmt::format("[{}] {} {}", levelNames.at(std::size_t(level)), tag, text);
#ifndef NDEBUG
    // Without a slash, rfind() returns npos and adding 1 wraps to 0, which keeps the whole name.
    const std::string_view path = where.file_name();
    line += fmt::format(" ======= AT: [FILE:{} LINE:{}]", path.substr(path.rfind('/') + 1), where.line());
#endif
    if (isTrace) rt::writeLog(runtimeLevel(level), line);
    if (isDebugConsoleTrace) consoleLine.emit(line);
}

}  // namespace korvale
