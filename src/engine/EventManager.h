#pragma once

#include "runtime/base/Callback.h"
#include "runtime/base/Current.h"
#include "runtime/base/ReentrantList.h"

#include <any>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace rt {
class DisplayObject;
}

namespace korvale {

class Director;

// The object that an event belongs to. Doesn't keep the object alive.
class EventTarget {
public:
    EventTarget(rt::DisplayObject& object);
    EventTarget(Director& director);

    const void* address() const { return address_; }
    rt::DisplayObject* display() const { return display_; }
    bool gone() const { return shared_ && life_.expired(); }

private:
    const void* address_;
    rt::DisplayObject* display_ = nullptr;
    bool shared_ = false;
    std::weak_ptr<const void> life_;
};

struct BaseEvent {
    std::string_view type;
    const void* target;
    const std::any& value;

    // The event's data. Throws if it has another type.
    template <class T>
    const T& data() const {
        return std::any_cast<const T&>(value);
    }
};

// Events by target and type name. For types of the runtime ("click", "resize") the handler is connected to the
// target's own signal and gets the runtime's event as data. All other types are only emitted by dispatchEventWith().
class EventManager : public rt::Current<EventManager> {
public:
    using Handler = rt::Callback<const BaseEvent&>;
    static EventManager& instance() { return current(); }

    // Returns a handle that removes the handler. Does nothing if the handler was already added.
    std::weak_ptr<rt::Cancellable> addEvent(const EventTarget& target, std::string_view type, const Handler& handler);
    void removeEvent(const EventTarget& target, std::string_view type, const Handler& handler);
    void removeEvent(const EventTarget& target, std::string_view type);  // all its handlers
    bool hasEvent(const EventTarget& target, std::string_view type) const;
    void dispatchEventWith(const EventTarget& target, std::string_view type, const std::any& data = {});

private:
    struct Entry {
        Handler handler;
        std::shared_ptr<rt::Scope> signalScope;  // connection to the runtime's signal
    };
    struct Handlers {
        EventTarget target;
        rt::ReentrantList<Entry> entries;
    };
    Handlers* find(const EventTarget& target, std::string_view type) const;

    std::map<std::pair<const void*, std::string>, std::unique_ptr<Handlers>> handlers_;
};

}  // namespace korvale
