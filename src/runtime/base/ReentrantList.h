#pragma once

#include "runtime/base/Scope.h"

#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

namespace rt {

// The part of ReentrantList that doesn't depend on the type, compiled only once.
class ReentrantListBase {
public:
    ReentrantListBase() = default;
    ReentrantListBase(const ReentrantListBase&) = delete;
    ReentrantListBase& operator=(const ReentrantListBase&) = delete;
    ~ReentrantListBase() { clear(); }

    void clear();
    std::size_t size() const;
    bool empty() const { return size() == 0; }

protected:
    struct State;
    struct Node : Cancellable {
        explicit Node(int priority) : priority(priority) {}
        void cancel() override;

        int priority;
        bool alive = true;
        std::weak_ptr<State> state;
    };
    using Nodes = std::vector<std::shared_ptr<Node>>;

    // Iterates over a copy of the list, and returns null at its end. The list and its entries may be destroyed
    // meanwhile.
    class Iteration {
    public:
        explicit Iteration(const ReentrantListBase& list);
        std::shared_ptr<Node> next();

    private:
        std::shared_ptr<const Nodes> snapshot_;
        std::size_t index_ = 0;
    };

    void insert(const std::shared_ptr<Node>& node);

private:
    // A single pointer, because objects have many lists, most of them empty.
    std::unique_ptr<std::shared_ptr<State>> state_;
};

// A list that may change during iteration: removed entries are skipped, added ones wait for the next iteration. Entries
// are sorted by descending priority, then by time of adding.
template <class T>
class ReentrantList : public ReentrantListBase {
    struct Item final : Node {
        Item(T v, int priority) : Node(priority), value(std::move(v)) {}
        T value;
    };

public:
    // The returned link removes the entry. It may be ignored or given to a Scope.
    std::weak_ptr<Cancellable> add(T value, int priority = 0) {
        const std::shared_ptr<Node> node = std::make_shared<Item>(std::move(value), priority);
        insert(node);
        return node;
    }

    // Removes the first entry that matches.
    template <class F>
    bool removeIf(F match) {
        for (Iteration iteration(*this); const std::shared_ptr<Node> node = iteration.next();)
            if (match(std::as_const(static_cast<Item&>(*node).value))) return node->cancel(), true;
        return false;
    }
    bool remove(const T& value) {
        return removeIf([&](const T& v) { return v == value; });
    }

    template <class F>
    T* findIf(F match) const {
        for (Iteration iteration(*this); const std::shared_ptr<Node> node = iteration.next();)
            if (T& value = static_cast<Item&>(*node).value; match(std::as_const(value))) return &value;
        return nullptr;
    }
    bool contains(const T& value) const {
        return findIf([&](const T& v) { return v == value; }) != nullptr;
    }

    template <class F>
    void each(F visit) const {
        for (Iteration iteration(*this); const std::shared_ptr<Node> node = iteration.next();)
            visit(static_cast<Item&>(*node).value);
    }
};

}  // namespace rt
