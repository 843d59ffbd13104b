/*
 * Writes log lines to the standard error stream and to the registered sinks. One mutex guards the
 * settings and stays locked while the sinks run, so a sink must not log or change the sinks
 * itself.
 */
#include "runtime/base/Log.h"

#include <cstdio>
#include <mutex>
#include <vector>

namespace rt {
namespace {
struct State {
    std::mutex mutex;
    std::vector<LogSink> sinks;
    LogLevel echo = LogLevel::Info;
};
State& state() {
    static State s;
    return s;
}
}  // namespace

void addLogSink(LogSink sink) {
    const std::lock_guard lock(state().mutex);
    state().sinks.push_back(std::move(sink));
}

void clearLogSinks() {
    const std::lock_guard lock(state().mutex);
    state().sinks.clear();
}

void setLogEcho(LogLevel minLevel) {
    const std::lock_guard lock(state().mutex);
    state().echo = minLevel;
}

void writeLog(LogLevel level, std::string_view line) {
    // Indexed by LogLevel, so the order must match the enum.
    static constexpr const char* prefixes[] = {"", "warning: ", "error: "};
    const std::lock_guard lock(state().mutex);
    // The echo level filters only this stream; sinks receive every level.
    if (level >= state().echo) fmt::print(stderr, "{}{}\n", prefixes[int(level)], line);
    for (const LogSink& sink : state().sinks) sink(level, line);
}

}  // namespace rt
