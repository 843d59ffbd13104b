#pragma once

#include <stdexcept>
#include <string>
#include <typeinfo>
#include <utility>

namespace rt {

// Base class of services with one current instance per thread: the newest one alive. The client creates one of each; a
// test creates its own on the stack.
template <class T>
class Current {
public:
    Current(const Current&) = delete;
    Current& operator=(const Current&) = delete;

    static T& current() {
        if (!newest_)
            throw std::logic_error(std::string(typeid(T).name()).insert(0, "no instance of this service exists: "));
        return *static_cast<T*>(newest_);
    }
    static bool exists() { return newest_ != nullptr; }

protected:
    Current() : before_(std::exchange(newest_, this)) {}
    // Another instance may be newer: a replacement is created before the instance that it replaces is destroyed.
    ~Current() {
        Current** link = &newest_;
        while (*link && *link != this) link = &(*link)->before_;
        if (*link) *link = before_;
    }

private:
    static inline thread_local Current* newest_ = nullptr;
    Current* before_;
};

}  // namespace rt
