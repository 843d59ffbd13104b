/*
 * Runs a call behind a catch for every exception, logs what it caught and passes it to the handler
 * of the current thread.
 */
#include "runtime/base/Guard.h"

#include "runtime/base/Log.h"

#include <exception>
#include <utility>

namespace rt {
namespace {
ExceptionHandler& handler() {
    static thread_local ExceptionHandler h;
    return h;
}
}  // namespace

void setExceptionHandler(ExceptionHandler h) {
    handler() = std::move(h);
}

void reportException(const std::string& what, const std::source_location& where) {
    const std::string file = where.file_name();
    const auto slash = file.rfind('/');
    logError("{} ({}:{})", what, slash == std::string::npos ? file : file.substr(slash + 1), where.line());
    // The copy keeps the function alive if the handler replaces itself through
    // setExceptionHandler() while it runs.
    if (const ExceptionHandler h = handler()) {
        try {
            h(what, where);
        } catch (const std::exception& e) {
            // Without this catch, the handler's own exception would leave runGuarded() from within
            // its catch block.
            logError("the exception handler failed: {}", e.what());
        }
    }
}

bool runGuarded(void (*call)(void* f), void* f, const std::source_location& where) {
    try {
        call(f);
        return true;
    } catch (const std::exception& e) {
        reportException(e.what(), where);
    } catch (...) {
        reportException("unknown exception", where);
    }
    return false;
}

}  // namespace rt
