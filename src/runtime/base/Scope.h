#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace rt {

// Something that can be cancelled: a connection, a timer, a load, a tween.
struct Cancellable {
    virtual ~Cancellable() = default;
    virtual void cancel() = 0;
};

// A lifetime. Everything added to a scope is cancelled when it ends, so that no callback outlives its screen. After
// end() the scope can be used again.
class Scope {
public:
    Scope() = default;
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { end(); }

    void add(std::weak_ptr<Cancellable> link);
    void atEnd(std::function<void()> action);
    void end();
    void forget();  // cancels the links but drops the actions, for objects that are already destroyed

private:
    std::vector<std::weak_ptr<Cancellable>> links_;
    std::vector<std::function<void()>> actions_;
    std::size_t sweepAt_ = 32;
};

// Wraps `f` in a function that does nothing after the scope has ended.
template <class F>
auto bound(Scope& scope, F f) {
    struct Bound final : Cancellable {
        explicit Bound(F call) : f(std::make_shared<F>(std::move(call))) {}
        void cancel() override { f = nullptr; }
        std::shared_ptr<F> f;
    };
    auto held = std::make_shared<Bound>(std::move(f));
    scope.add(held);
    return [held](auto&&... args) {
        if (const auto call = held->f) (*call)(std::forward<decltype(args)>(args)...);
    };
}

}  // namespace rt
