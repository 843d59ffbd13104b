#pragma once

#include "runtime/base/Signal.h"

namespace korvale {

// A hub through which modules notify each other: a struct with one signal for each event. Each thread has its own
// hub, because a server on another thread uses the same models.
//
//     struct ModuleNotifier : Notifier<ModuleNotifier> {
//         rt::Signal<const std::string&> onShowModule, onHideModule;
//     };
//     ModuleNotifier::e().onShowModule.connect(scope_, [this](auto& id) { … });
//
// For a call in every frame, use rt::frames().every().
template <class Hub>
struct Notifier {
    static Hub& e() {
        static thread_local Hub hub;
        return hub;
    }

protected:
    Notifier() = default;
    Notifier(const Notifier&) = delete;
    Notifier& operator=(const Notifier&) = delete;
};

}  // namespace korvale
