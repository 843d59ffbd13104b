#pragma once

#include <functional>
#include <utility>

namespace rt {

template <auto Method>
inline char methodTag = 0;  // not const: the linker could merge identical constants into one address

// A comparable function: two callbacks are equal if object and method are, e.g.
// `Callback<int>::to<&Panel::onCount>(this)`. One made from a lambda equals only its own copies.
template <class... Args>
class Callback {
public:
    Callback() = default;

    template <auto Method, class Object>
    static Callback to(Object* object) {
        Callback c;
        c.object_ = object;
        c.tag_ = &methodTag<Method>;
        c.call_ = [object](Args... args) { (object->*Method)(std::forward<Args>(args)...); };
        return c;
    }
    template <class F>
    static Callback of(F f) {
        Callback c;
        c.serial_ = ++lastSerial_;
        c.call_ = std::move(f);
        return c;
    }

    void operator()(Args... args) const {
        if (call_) call_(std::forward<Args>(args)...);
    }
    explicit operator bool() const { return bool(call_); }
    const void* object() const { return object_; }

    friend bool operator==(const Callback& a, const Callback& b) {
        return a.object_ == b.object_ && a.tag_ == b.tag_ && a.serial_ == b.serial_;
    }

private:
    static inline int lastSerial_ = 0;

    const void* object_ = nullptr;
    const void* tag_ = nullptr;
    int serial_ = 0;
    std::function<void(Args...)> call_;
};

}  // namespace rt
