#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <set>
#include <source_location>
#include <string>
#include <string_view>

namespace korvale {

// The engine's log. Lines of the levels in `printState` go to the runtime's log while `isTrace` is on.
class LogManager : public rt::Current<LogManager> {
public:
    enum class Level { Error, Warning, Socket, Temp, Info, Event, Loader };

    static LogManager& instance() { return current(); }

    bool isTrace = false;
    bool isWebTrace = false;
    bool isDebugConsoleTrace = false;
    rt::Signal<const std::string&> consoleLine;  // lines for the debug console
    std::set<Level> printState{Level::Error, Level::Warning, Level::Loader};

    // Check this before building an expensive line.
    bool prints(Level level) const { return (isTrace || isDebugConsoleTrace) && printState.contains(level); }
    void writeLog(Level level, std::string_view tag, std::string_view text,
                  const std::source_location& where = std::source_location::current());
};

}  // namespace korvale
