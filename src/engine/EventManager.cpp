#include "engine/EventManager.h"

#include "engine/ErrorManager.h"
#include "engine/LogManager.h"
#include "runtime/display/Stage.h"
#include "runtime/text/TextInput.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <functional>

namespace korvale {
namespace {
using Listener = std::function<void(const std::any& data)>;
using Connect = void (*)(rt::DisplayObject&, rt::Scope&, Listener);

template <auto Signal>
void pointer(rt::DisplayObject& object, rt::Scope& scope, Listener listener) {
    (object.*Signal).connect(scope, [listener = std::move(listener)](rt::PointerEvent& event) { listener(&event); });
}

template <auto Signal>
void plain(rt::DisplayObject& object, rt::Scope& scope, Listener listener) {
    (object.*Signal).connect(scope, [listener = std::move(listener)] { listener({}); });
}

// Connects to a signal that only the stage has. Does nothing for other objects.
template <auto Signal>
void ofStage(rt::DisplayObject& object, rt::Scope& scope, Listener listener) {
    if (auto* stage = dynamic_cast<rt::Stage*>(&object))
        (stage->*Signal).connect(scope, [listener = std::move(listener)] { listener({}); });
}

template <auto Signal>
void ofInput(rt::DisplayObject& object, rt::Scope& scope, Listener listener) {
    if (auto* input = dynamic_cast<rt::TextInput*>(&object))
        (input->*Signal).connect(scope, [listener = std::move(listener)] { listener({}); });
}

template <auto OfStage, auto OfInput>
void key(rt::DisplayObject& object, rt::Scope& scope, Listener listener) {
    const auto forward = [listener = std::move(listener)](rt::KeyEvent& event) { listener(&event); };
    if (auto* stage = dynamic_cast<rt::Stage*>(&object)) (stage->*OfStage).connect(scope, forward);
    if (auto* input = dynamic_cast<rt::TextInput*>(&object)) (input->*OfInput).connect(scope, forward);
}

struct SystemType {
    std::string_view name;
    Connect connect = nullptr;  // null: never emitted
};

using D = rt::DisplayObject;
constexpr std::array systemTypes{
    SystemType{"add_to_stage", plain<&D::enteredStage>},
    SystemType{"resize", ofStage<&rt::Stage::resized>},
    SystemType{"focusIn", ofInput<&rt::TextInput::focusIn>},
    SystemType{"focusOut", ofInput<&rt::TextInput::focusOut>},
    SystemType{"click", pointer<&D::clicked>},
    SystemType{"mouse_down", pointer<&D::pressed>},
    SystemType{"mouse_move", pointer<&D::moved>},
    SystemType{"mouse_out", pointer<&D::left>},
    SystemType{"mouse_over", pointer<&D::entered>},
    SystemType{"mouse_up", pointer<&D::released>},
    SystemType{"connect"},
    SystemType{"close"},
    SystemType{"socketData"},
    SystemType{"ioError"},
    SystemType{"securityError"},
    SystemType{"contextMenu"},
    SystemType{"doubleClick", pointer<&D::doubleClicked>},
    SystemType{"middleClick"},
    SystemType{"middleMouseDown"},
    SystemType{"middleMouseUp"},
    SystemType{"mouseDown", pointer<&D::pressed>},
    SystemType{"mouseMove", pointer<&D::moved>},
    SystemType{"mouseOut", pointer<&D::left>},
    SystemType{"mouseOver", pointer<&D::entered>},
    SystemType{"mouseUp", pointer<&D::released>},
    SystemType{"mouseWheel"},
    SystemType{"releaseOutside"},
    SystemType{"rightClick"},
    SystemType{"rightMouseDown"},
    SystemType{"rightMouseUp"},
    SystemType{"rollOut", pointer<&D::left>},
    SystemType{"rollOver", pointer<&D::entered>},
    SystemType{"keyDown", key<&rt::Stage::keyDown, &rt::TextInput::keyDown>},
    SystemType{"keyUp", key<&rt::Stage::keyUp, &rt::TextInput::keyUp>},
};

const SystemType* systemType(std::string_view name) {
    const auto at = std::find_if(systemTypes.begin(), systemTypes.end(), [&](auto& t) { return t.name == name; });
    return at == systemTypes.end() ? nullptr : &*at;
}

std::string nameOf(const EventTarget& target) {
    return fmt::format("[{}]", target.display() ? target.display()->name() : "Director");
}

void traceEvent(const EventTarget& target, std::string_view what, std::string_view type) {
    LogManager& log = LogManager::instance();
    if (log.prints(LogManager::Level::Event))
        log.writeLog(LogManager::Level::Event, fmt::format("{}{}{}", nameOf(target), what, type), "");
}
}  // namespace

EventTarget::EventTarget(rt::DisplayObject& object)
    : address_(&object), display_(&object), life_(object.weak_from_this()) {
    shared_ = !life_.expired();  // false for the stage
}

EventTarget::EventTarget(Director& director) : address_(&director) {}

EventManager::Handlers* EventManager::find(const EventTarget& target, std::string_view type) const {
    const auto at = handlers_.find({target.address(), std::string(type)});
    return at == handlers_.end() || at->second->target.gone() ? nullptr : at->second.get();
}

std::weak_ptr<rt::Cancellable> EventManager::addEvent(const EventTarget& target, std::string_view type,
                                                      const Handler& handler) {
    // Forgets destroyed targets first: a new object may have the address of an old one.
    std::erase_if(handlers_, [](auto& entry) { return entry.second->target.gone() || entry.second->entries.empty(); });
    auto& place = handlers_[{target.address(), std::string(type)}];
    if (!place) place = std::make_unique<Handlers>(target);
    Handlers& handlers = *place;
    if (handlers.entries.findIf([&](const Entry& e) { return e.handler == handler; })) return {};

    Entry entry{handler, nullptr};
    if (const SystemType* system = systemType(type)) {
        if (!target.display())
            ErrorManager::throwErrorMsg(nameOf(target) + "对象不能监听事件！！没有addEventListener方法");
        entry.signalScope = std::make_shared<rt::Scope>();
        if (system->connect)
            system->connect(*target.display(), *entry.signalScope,
                            [handler, name = system->name, address = target.address()](const std::any& data) {
                                handler({name, address, data});
                            });
    }
    traceEvent(target, entry.signalScope ? " 添加一个系统事件：" : "添加一个自定义事件:", type);
    return handlers.entries.add(std::move(entry));
}

void EventManager::removeEvent(const EventTarget& target, std::string_view type, const Handler& handler) {
    Handlers* handlers = find(target, type);
    if (!handlers)
        return LogManager::instance().writeLog(LogManager::Level::Warning, "EventManager",
                                               fmt::format("不存在{}[{}]的事件处理", nameOf(target), type));
    if (handlers->entries.removeIf([&](const Entry& e) { return e.handler == handler; }))
        traceEvent(target, "自定义事件监听:", type);
}

void EventManager::removeEvent(const EventTarget& target, std::string_view type) {
    handlers_.erase({target.address(), std::string(type)});
}

bool EventManager::hasEvent(const EventTarget& target, std::string_view type) const {
    Handlers* handlers = find(target, type);
    return handlers && !handlers->entries.empty() && !systemType(type);
}

void EventManager::dispatchEventWith(const EventTarget& target, std::string_view type, const std::any& data) {
    Handlers* handlers = find(target, type);
    if (!handlers || systemType(type)) return;
    traceEvent(target, "执行自定义事件处理函数, type=", type);
    handlers->entries.each([&](const Entry& entry) {
        rt::guarded([&] { entry.handler({type, target.address(), data}); });
    });
}

}  // namespace korvale
