#pragma once

#include "runtime/base/Guard.h"

#include <deque>
#include <functional>
#include <memory>
#include <utility>

namespace korvale {

// Handles what comes in, in order. While anybody holds the queue it waits, and goes on when the last holder lets go:
// by giving up the hold, by ending, by an error that takes its owner down.
template <class T>
class PausableQueue {
public:
    using Hold = std::shared_ptr<void>;

    explicit PausableQueue(std::function<void(const T&)> handle) : state_(std::make_shared<State>(std::move(handle))) {}
    PausableQueue(const PausableQueue&) = delete;
    PausableQueue& operator=(const PausableQueue&) = delete;
    ~PausableQueue() { state_->waiting.clear(); }

    void add(T item) {
        const auto state = state_;  // handling it may end the queue
        state->waiting.push_back(std::move(item));
        state->run();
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

        // One that is handled may bring others in, or make somebody hold the rest.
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
