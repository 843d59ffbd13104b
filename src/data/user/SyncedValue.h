#pragma once

#include <functional>
#include <optional>
#include <utility>
#include <vector>

namespace korvale {

// A value stored on the server. Changes made before it is loaded are queued and applied to the loaded value. While a
// later write is pending, answers to earlier writes are ignored.
template <class T>
class SyncedValue {
public:
    using Change = std::function<void(T&)>;

    explicit SyncedValue(std::function<void(const T&)> write) : write_(std::move(write)) {}

    const T* get() const { return value_ ? &*value_ : nullptr; }  // null until it is loaded

    void change(Change change) {
        if (!value_) {
            queued_.push_back(std::move(change));
            return;
        }
        change(*value_);
        send();
    }

    // Handles the loaded value. `complete` may correct its format.
    void received(T stored, const Change& complete = {}) {
        T wanted = stored;
        if (complete) complete(wanted);
        for (const Change& change : std::exchange(queued_, {})) change(wanted);
        value_ = wanted;
        if (wanted != stored) send();
    }

    // Handles the answer to a write: the stored value, or nothing if the write failed.
    void written(std::optional<T> stored) {
        if (--pendingWrites_ == 0 && stored) value_ = std::move(stored);
    }

private:
    void send() {
        ++pendingWrites_;
        write_(*value_);
    }

    std::function<void(const T&)> write_;
    std::optional<T> value_;
    std::vector<Change> queued_;
    int pendingWrites_ = 0;
};

}  // namespace korvale
