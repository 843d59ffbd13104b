#pragma once

#include <fmt/format.h>

#include <functional>
#include <string_view>

namespace rt {

enum class LogLevel { Info, Warning, Error };

// Receives log lines in addition to the standard error stream. Sinks may be called from any thread, one at a time.
using LogSink = std::function<void(LogLevel, std::string_view line)>;
void addLogSink(LogSink sink);
void clearLogSinks();
void setLogEcho(LogLevel minLevel);  // minimum level for the standard error stream
void writeLog(LogLevel level, std::string_view line);

template <class... Args>
void logInfo(fmt::format_string<Args...> format, Args&&... args) {
    writeLog(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void logWarning(fmt::format_string<Args...> format, Args&&... args) {
    writeLog(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void logError(fmt::format_string<Args...> format, Args&&... args) {
    writeLog(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}

}  // namespace rt
