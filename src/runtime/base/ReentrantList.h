#pragma once

#include "runtime/base/Scope.h"

#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

namespace rt {

// What lists of all types have in common, compiled once.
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

    // Gives one node after the other, and at last none. The list itself, and any entry, may be destroyed meanwhile.
    class Walk {
    public:
        explicit Walk(const ReentrantListBase& list);
        std::shared_ptr<Node> next();

    private:
        std::shared_ptr<const Nodes> stood_;
        std::size_t at_ = 0;
    };

    void insert(const std::shared_ptr<Node>& node);

private:
    // Objects have many lists, and most of them stay empty: those take no more than this pointer.
    std::unique_ptr<std::shared_ptr<State>> state_;
};

// A list that may change while it is being walked. A walk visits, in order, what stood in the list when
// it began and still stands when its turn comes; what is added meanwhile waits for the next walk.
// Entries of higher priority stand first, equal ones in the order of adding.
template <class T>
class ReentrantList : public ReentrantListBase {
    struct Item final : Node {
        Item(T v, int priority) : Node(priority), value(std::move(v)) {}
        T value;
    };

public:
    // The returned link takes the entry out again; it may be dropped or given to a Scope.
    std::weak_ptr<Cancellable> add(T value, int priority = 0) {
        const std::shared_ptr<Node> node = std::make_shared<Item>(std::move(value), priority);
        insert(node);
        return node;
    }

    // Takes out the first entry for which `match(value)` holds.
    template <class F>
    bool removeIf(F match) {
        for (Walk walk(*this); const std::shared_ptr<Node> node = walk.next();)
            if (match(std::as_const(static_cast<Item&>(*node).value))) return node->cancel(), true;
        return false;
    }
    bool remove(const T& value) {
        return removeIf([&](const T& v) { return v == value; });
    }

    template <class F>
    T* findIf(F match) const {
        for (Walk walk(*this); const std::shared_ptr<Node> node = walk.next();)
            if (T& value = static_cast<Item&>(*node).value; match(std::as_const(value))) return &value;
        return nullptr;
    }
    bool contains(const T& value) const {
        return findIf([&](const T& v) { return v == value; }) != nullptr;
    }

    template <class F>
    void each(F visit) const {
        for (Walk walk(*this); const std::shared_ptr<Node> node = walk.next();) visit(static_cast<Item&>(*node).value);
    }
};

}  // namespace rt
