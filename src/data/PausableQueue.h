#pragma once

#include "runtime/base/Guard.h"

#include <deque>
#include <functional>
#include <memory>
#include <utility>

namespace korvale {

// A queue that handles its items in order and pauses while any Hold exists. When the last one is released, it resumes.
template <class T>
class PausableQueue {
public:
    using Hold = std::shared_ptr<void>;

    explicit PausableQueue(std::function<void(const T&)> handle) : state_(std::make_shared<State>(std::move(handle))) {}
    PausableQueue(const PausableQueue&) = delete;
    PausableQueue& operator=(const PausableQueue&) = delete;
    ~PausableQueue() { state_->waiting.clear(); }

    void add(T item) {
        const auto state = state_;  // handling the item may destroy the queue
        state->waiting.push_back(std::move(item));
        state->run();
    }

    // Calls `f` for each item that hasn't been handled yet.
    template <class F>
    void forEachWaiting(F f) {
        for (T& item : state_->waiting) f(item);
    }

    [[nodiscard]] Hold hold() {
        struct Holder {
            explicit Holder(std::weak_ptr<State> s) : state(std::move(s)) {}
            ~Holder() {
                if (const auto queue = state.lock()) queue->run();
            }
            std::weak_ptr<State> state;
        };
        Hold held = state_->held.lock();
        if (!held) state_->held = held = std::make_shared<Holder>(state_);
        return held;
    }
    bool isHeld() const { return !state_->held.expired(); }

private:
    struct State {
        explicit State(std::function<void(const T&)> f) : handle(std::move(f)) {}

        // Handlers may add items or pause the queue.
        void run() {
            if (running) return;
            running = true;
            while (held.expired() && !waiting.empty()) {
                const T item = std::move(waiting.front());
                waiting.pop_front();
                rt::guarded([&] { handle(item); });
            }
            running = false;
        }

        std::function<void(const T&)> handle;
        std::deque<T> waiting;
        std::weak_ptr<void> held;
        bool running = false;
    };
    std::shared_ptr<State> state_;
};

}  // namespace korvale
