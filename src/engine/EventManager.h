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

// The object that an event is about. Being one keeps nothing alive.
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

    // What was given with the event; throws when that is of another type.
    template <class T>
    const T& data() const {
        return std::any_cast<const T&>(value);
    }
};

// Events by target and type text. Types of the runtime ("click", "resize") are heard on the target itself, with
// the runtime's event as data; all others exist only here and reach their handlers inside dispatchEventWith().
class EventManager : public rt::Current<EventManager> {
public:
    using Handler = rt::Callback<const BaseEvent&>;
    static EventManager& instance() { return current(); }

    // The returned link takes the handler off again; one that stands already is left as it is.
    std::weak_ptr<rt::Cancellable> addEvent(const EventTarget& target, std::string_view type, const Handler& handler);
    void removeEvent(const EventTarget& target, std::string_view type, const Handler& handler);
    void removeEvent(const EventTarget& target, std::string_view type);  // all its handlers
    bool hasEvent(const EventTarget& target, std::string_view type) const;
    void dispatchEventWith(const EventTarget& target, std::string_view type, const std::any& data = {});

private:
    struct Entry {
        Handler handler;
        std::shared_ptr<rt::Scope> heard;  // the connection to an event of the runtime
    };
    struct Handlers {
        EventTarget target;
        rt::ReentrantList<Entry> entries;
    };
    Handlers* find(const EventTarget& target, std::string_view type) const;

    std::map<std::pair<const void*, std::string>, std::unique_ptr<Handlers>> handlers_;
};

}  // namespace korvale
