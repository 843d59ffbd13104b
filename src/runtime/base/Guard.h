#pragma once

#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <type_traits>

namespace rt {

// Receives every exception that a guard caught on the thread that set the handler: its text, and the guard's position
// in the source.
using ExceptionHandler = std::function<void(const std::string& what, const std::source_location& where)>;
void setExceptionHandler(ExceptionHandler handler);
void reportException(const std::string& what, const std::source_location& where);

// Entry point for calls from outside (events, timers, packets, loaders). An exception ends only this call: it is logged
// with the guard's position, and the frame loop continues. Returns whether `call` completed.
bool runGuarded(void (*call)(void* f), void* f, const std::source_location& where);

template <class F>
bool guarded(F&& f, const std::source_location& where = std::source_location::current()) {
    using Call = std::remove_reference_t<F>;
    return runGuarded([](void* call) { (*static_cast<Call*>(call))(); },
                      const_cast<void*>(static_cast<const void*>(std::addressof(f))), where);
}

}  // namespace rt
