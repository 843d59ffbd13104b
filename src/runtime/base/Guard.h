#pragma once

#include <exception>
#include <functional>
#include <source_location>
#include <string>

namespace rt {

// Hears of every exception that a guard stopped: what it said and where the call had entered.
using FaultHandler = std::function<void(const std::string& what, const std::source_location& where)>;
void setFaultHandler(FaultHandler handler);
void reportFault(const std::string& what, const std::source_location& where);

// The one gate for calls from outside (events, timers, packets, loaders). An exception ends only this
// call: it is logged with the place that let it in, and the frame loop goes on. Says whether f came through.
template <class F>
bool guarded(F&& f, const std::source_location& where = std::source_location::current()) {
    try {
        f();
        return true;
    } catch (const std::exception& e) {
        reportFault(e.what(), where);
    } catch (...) {
        reportFault("unknown exception", where);
    }
    return false;
}

}  // namespace rt
