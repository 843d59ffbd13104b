#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace rt {

// One thing that can be ended from outside: a connection, a timer, a load, a tween.
struct Link {
    virtual ~Link() = default;
    virtual void cut() = 0;
};

// A lifetime. Whatever is given to a scope ends with it, so that no callback outlives its screen.
// After end() the scope can be used again.
class Scope {
public:
    Scope() = default;
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { end(); }

    void add(std::weak_ptr<Link> link);
    void atEnd(std::function<void()> action);
    void end();

private:
    std::vector<std::weak_ptr<Link>> links_;
    std::vector<std::function<void()>> actions_;
    std::size_t sweepAt_ = 32;
};

}  // namespace rt
