#pragma once

#include "runtime/base/Scope.h"

#include <algorithm>
#include <cstddef>
#include <memory>
#include <utility>
#include <vector>

namespace rt {

// A list that may change while it is being walked. A walk visits, in order, what stood in the list when
// it began and still stands when its turn comes; what is added meanwhile waits for the next walk.
// Entries of higher priority stand first, equal ones in the order of adding.
template <class T>
class PassList {
    struct State;
    struct Node final : Link {
        Node(T v, int p, std::weak_ptr<State> s) : value(std::move(v)), priority(p), state(std::move(s)) {}
        void cut() override {
            if (auto s = state.lock()) s->erase(this);
            alive = false;
        }
        T value;
        int priority;
        bool alive = true;
        std::weak_ptr<State> state;
    };
    using Nodes = std::vector<std::shared_ptr<Node>>;

    struct State {
        std::shared_ptr<Nodes> nodes = std::make_shared<Nodes>();

        // A walk holds the vector it began with; changes then go to a copy.
        Nodes& writable() {
            if (nodes.use_count() > 1) nodes = std::make_shared<Nodes>(*nodes);
            return *nodes;
        }
        void erase(const Node* node) {
            auto at = std::find_if(nodes->begin(), nodes->end(), [&](auto& n) { return n.get() == node; });
            if (at == nodes->end()) return;
            const auto index = at - nodes->begin();
            const std::shared_ptr<Node> keep = *at;  // its value may own what is running now
            Nodes& list = writable();
            list.erase(list.begin() + index);
        }
    };

public:
    PassList() = default;
    PassList(const PassList&) = delete;
    PassList& operator=(const PassList&) = delete;
    ~PassList() { clear(); }

    // The returned link takes the entry out again; it may be dropped or given to a Scope.
    std::weak_ptr<Link> add(T value, int priority = 0) {
        if (!state_) state_ = std::make_shared<State>();
        auto node = std::make_shared<Node>(std::move(value), priority, state_);
        Nodes& list = state_->writable();
        auto at =
            std::upper_bound(list.begin(), list.end(), priority, [](int p, const auto& n) { return p > n->priority; });
        list.insert(at, node);
        return node;
    }

    // Takes out the first entry for which `match(value)` holds.
    template <class F>
    bool removeIf(F match) {
        if (!state_) return false;
        for (auto& node : *state_->nodes)
            if (match(std::as_const(node->value))) {
                const std::shared_ptr<Node> keep = node;
                keep->cut();
                return true;
            }
        return false;
    }
    bool remove(const T& value) {
        return removeIf([&](const T& v) { return v == value; });
    }

    template <class F>
    T* findIf(F match) const {
        if (state_)
            for (auto& node : *state_->nodes)
                if (match(std::as_const(node->value))) return &node->value;
        return nullptr;
    }
    bool contains(const T& value) const {
        return findIf([&](const T& v) { return v == value; }) != nullptr;
    }

    void clear() {
        if (!state_) return;
        const std::shared_ptr<Nodes> old = std::exchange(state_->nodes, std::make_shared<Nodes>());
        for (auto& node : *old) node->alive = false;
    }

    // The list itself, and any entry, may be destroyed by what `visit` does.
    template <class F>
    void each(F visit) const {
        if (!state_) return;
        const std::shared_ptr<Nodes> stood = state_->nodes;
        for (std::size_t i = 0; i < stood->size(); ++i) {
            const std::shared_ptr<Node> node = (*stood)[i];
            if (node->alive) visit(node->value);
        }
    }

    std::size_t size() const { return state_ ? state_->nodes->size() : 0; }
    bool empty() const { return size() == 0; }

private:
    std::shared_ptr<State> state_;
};

}  // namespace rt
