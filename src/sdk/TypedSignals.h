#pragma once

#include "runtime/base/Signal.h"

#include <map>
#include <string>
#include <string_view>

namespace korvale {

// One signal for each type of event, created on first use.
template <class Event>
class TypedSignals {
public:
    rt::Signal<const Event&>& on(std::string_view type) { return signals_[std::string(type)]; }
    void emit(const Event& event) {
        if (const auto signal = signals_.find(event.type); signal != signals_.end()) signal->second.emit(event);
    }

private:
    std::map<std::string, rt::Signal<const Event&>> signals_;
};

}  // namespace korvale
