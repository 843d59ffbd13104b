#pragma once

#include "runtime/base/Signal.h"

namespace korvale {

// A hub on which modules hear of each other's changes: a struct with one signal for each kind of news. Each thread has
// its own, as it has its own services: a server beside the client uses the same models.
//
//     struct ModuleNotifier : Notifier<ModuleNotifier> {
//         rt::Signal<const std::string&> onShowModule, onHideModule;
//     };
//     ModuleNotifier::e().onShowModule.connect(scope_, [this](auto& id) { … });
//
// News of every frame come from rt::frames().every().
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
