/*
 * Keeps nodes sorted by priority in a list that may change during an iteration. An iteration holds
 * the vector it began with, so a change made meanwhile goes to a copy. Nodes added then are seen
 * only by later iterations, and removed ones are skipped through their `alive` flag.
 */
#include "runtime/base/ReentrantList.h"

#include <algorithm>

namespace rt {

struct ReentrantListBase::State {
    std::shared_ptr<Nodes> nodes = std::make_shared<Nodes>();

    // Copy on write: iterations keep the vector that they began with.
    Nodes& writable() {
        if (nodes.use_count() > 1) nodes = std::make_shared<Nodes>(*nodes);
        return *nodes;
    }
};

void ReentrantListBase::Node::cancel() {
    alive = false;
    const std::shared_ptr<State> list = state.lock();
    if (!list) return;
    const auto at = std::ranges::find(*list->nodes, this, &std::shared_ptr<Node>::get);
    if (at == list->nodes->end()) return;
    // writable() may switch to a copy of the vector, where the iterator `at` would be invalid but
    // the index still fits.
    const auto index = at - list->nodes->begin();
    const std::shared_ptr<Node> keep = *at;  // erasing it could destroy the function that is calling cancel()
    Nodes& nodes = list->writable();
    nodes.erase(nodes.begin() + index);
}

ReentrantListBase::Iteration::Iteration(const ReentrantListBase& list) {
    if (list.state_) snapshot_ = (*list.state_)->nodes;
}

std::shared_ptr<ReentrantListBase::Node> ReentrantListBase::Iteration::next() {
    while (snapshot_ && index_ < snapshot_->size())
        if (const std::shared_ptr<Node>& node = (*snapshot_)[index_++]; node->alive) return node;
    return nullptr;
}

void ReentrantListBase::insert(const std::shared_ptr<Node>& node) {
    if (!state_) state_ = std::make_unique<std::shared_ptr<State>>(std::make_shared<State>());
    node->state = *state_;
    Nodes& nodes = (*state_)->writable();
    // Sorts in descending order and places equals in order of insertion: a new 5 in 9, 5, 1 goes
    // before the 1.
    nodes.insert(std::ranges::upper_bound(nodes, node->priority, std::greater<>(), &Node::priority), node);
}

void ReentrantListBase::clear() {
    if (!state_) return;
    // Running iterations keep the old vector, and marking its nodes makes them find nothing more.
    const std::shared_ptr<Nodes> old = std::exchange((*state_)->nodes, std::make_shared<Nodes>());
    for (const std::shared_ptr<Node>& node : *old) node->alive = false;
}

std::size_t ReentrantListBase::size() const {
    return state_ ? (*state_)->nodes->size() : 0;
}

}  // namespace rt
