#pragma once

#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <type_traits>

namespace rt {

// Hears of every exception that a guard stopped on the thread that has set it: what it said and where the call had
// entered.
using FaultHandler = std::function<void(const std::string& what, const std::source_location& where)>;
void setExceptionHandler(FaultHandler handler);
void reportFault(const std::string& what, const std::source_location& where);

// The one gate for calls from outside (events, timers, packets, loaders). An exception ends only this
// call: it is logged with the place that let it in, and the frame loop goes on. Says whether f came through.
bool runGuarded(void (*call)(void* f), void* f, const std::source_location& where);

template <class F>
bool guarded(F&& f, const std::source_location& where = std::source_location::current()) {
    using Call = std::remove_reference_t<F>;
    return runGuarded([](void* call) { (*static_cast<Call*>(call))(); },
                      const_cast<void*>(static_cast<const void*>(std::addressof(f))), where);
}

}  // namespace rt
