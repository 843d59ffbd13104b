#pragma once

#include <functional>
#include <optional>
#include <utility>
#include <vector>

namespace korvale {

// A value that the server keeps for the account. Changes made before the server has told it are applied over what it
// tells; while a later write is under way, the answer to an earlier one doesn't count.
template <class T>
class SyncedValue {
public:
    using Change = std::function<void(T&)>;

    explicit SyncedValue(std::function<void(const T&)> write) : write_(std::move(write)) {}

    const T* get() const { return value_ ? &*value_ : nullptr; }  // null until the server has told it

    void change(Change change) {
        if (!value_) {
            waiting_.push_back(std::move(change));
            return;
        }
        change(*value_);
        send();
    }

    // The server's word on what is stored; `complete` brings it into shape.
    void told(T stored, const Change& complete = {}) {
        T wanted = stored;
        if (complete) complete(wanted);
        for (const Change& change : std::exchange(waiting_, {})) change(wanted);
        value_ = wanted;
        if (wanted != stored) send();
    }

    // The end of a write: with what is stored now, or with nothing when it failed.
    void written(std::optional<T> stored) {
        if (--underWay_ == 0 && stored) value_ = std::move(stored);
    }

private:
    void send() {
        ++underWay_;
        write_(*value_);
    }

    std::function<void(const T&)> write_;
    std::optional<T> value_;
    std::vector<Change> waiting_;
    int underWay_ = 0;
};

}  // namespace korvale
