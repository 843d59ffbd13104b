#include "runtime/base/Guard.h"

#include "runtime/base/Log.h"

#include <exception>
#include <utility>

namespace rt {
namespace {
FaultHandler& handler() {
    static thread_local FaultHandler h;
    return h;
}
}  // namespace

void setExceptionHandler(FaultHandler h) {
    handler() = std::move(h);
}

void reportFault(const std::string& what, const std::source_location& where) {
    const std::string file = where.file_name();
    const auto slash = file.rfind('/');
    logError("{} ({}:{})", what, slash == std::string::npos ? file : file.substr(slash + 1), where.line());
    if (const FaultHandler h = handler()) {
        try {
            h(what, where);
        } catch (const std::exception& e) {
            logError("the fault handler failed: {}", e.what());
        }
    }
}

bool runGuarded(void (*call)(void* f), void* f, const std::source_location& where) {
    try {
        call(f);
        return true;
    } catch (const std::exception& e) {
        reportFault(e.what(), where);
    } catch (...) {
        reportFault("unknown exception", where);
    }
    return false;
}

}  // namespace rt
