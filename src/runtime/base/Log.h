#pragma once

#include <fmt/format.h>

#include <functional>
#include <string_view>

namespace rt {

enum class LogLevel { Info, Warning, Error };

// A reader of the log's lines beside the standard error stream. Safe from any thread; sinks are called under a lock.
using LogSink = std::function<void(LogLevel, std::string_view line)>;
void addLogSink(LogSink sink);
void clearLogSinks();
void setLogEcho(LogLevel least);  // what the error stream still shows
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
