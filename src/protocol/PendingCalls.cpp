/*
 * Matches answers to the requests that still wait for one. For each answer, beginAnswer() first
 * marks the requests it may belong to; assign() then looks for equal values, falls back on the
 * order of sending, or queues the answer if that order is in doubt. Queued answers are handed out
 * when there is one for each claimant, or by assignQueued(). An assigned request leaves sent_,
 * which stays in sending order.
 */
#include "protocol/PendingCalls.h"

#include "protocol/MessageJson.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// Whether the answer repeats the values of the request in all fields that both have, and there are such fields.
bool repeatsValuesOf(const nlohmann::json& answer, const Message& request) {
    const nlohmann::json requested = toJson(request);
    bool shared = false;
    // One differing field rules the request out, even if others agree. Fields missing in the
    // answer are skipped, and without a common field the result is false, so that the order
    // decides.
    for (const auto& [name, value] : requested.items()) {
        const auto answered = answer.find(name);
        if (answered == answer.end()) continue;
        if (*answered != value) return false;
        shared = true;
    }
    return shared;
}

}  // namespace

bool PendingCalls::Transmission::isInterchangeableWith(const Transmission& other) const {
    return accountVersion == other.accountVersion &&
           request->SerializePartialAsString() == other.request->SerializePartialAsString();
}

bool PendingCalls::markLate(const Transmission& sent) {
    const auto at = std::ranges::find(sent_, &sent, &TransmissionPtr::get);
    if (at == sent_.end()) return false;
    (*at)->state_ = Transmission::Late;
    return true;
}

PendingCalls::TransmissionPtr PendingCalls::extract(TransmissionPtr sent) {
    // The pointer is taken by value because the erasure would invalidate a reference into sent_.
    std::erase(sent_, sent);
    return sent;
}

void PendingCalls::beginAnswer() {
    for (const TransmissionPtr& sent : sent_) sent->reachable_ = true;
}

// Returns the request that the answer belongs to by its values. Of several, a waiting one has priority, then the
// oldest.
PendingCalls::TransmissionPtr PendingCalls::findByValues(const Message& answer) const {
    if (sent_.size() < 2) return nullptr;
    const nlohmann::json answered = toJson(answer);
    TransmissionPtr best;
    // The states compare as Waiting < Late < Dropped, and a request in an equal state doesn't
    // replace the older find.
    for (const TransmissionPtr& sent : sent_)
        if (sent->reachable_ && repeatsValuesOf(answered, *sent->request) && (!best || sent->state_ < best->state_))
            best = sent;
    return best;
}

std::vector<PendingCalls::TransmissionPtr> PendingCalls::claimants() const {
    std::vector<TransmissionPtr> all;
    std::ranges::copy_if(sent_, std::back_inserter(all), [](const TransmissionPtr& sent) {
        return sent->reachable_ && sent->state_ != Transmission::Dropped;
    });
    return all;
}

std::vector<PendingCalls::Assignment> PendingCalls::assign(const Message& answer) {
    const std::shared_ptr<const Message> received(std::shared_ptr<void>(), &answer);  // copied only for the queue
    if (const TransmissionPtr sent = findByValues(answer)) return {{extract(sent), received}};

    const std::vector<TransmissionPtr> all = claimants();
    if (all.empty()) {
        const auto dropped = std::ranges::find(sent_, true, &Transmission::reachable_);
        if (dropped == sent_.end()) return {};
        return {{extract(*dropped), received}};
    }
    const bool isAmbiguous =
        all.front()->state_ == Transmission::Late && !std::ranges::all_of(all, [&](const TransmissionPtr& sent) {
            return sent->isInterchangeableWith(*all.front());
        });
    // If the server has dropped a request that was sent twice, the second one must not stay pending: it would get the
    // answer to the next request.
    if (queue_.empty() && !isAmbiguous)
        return {{extract(all.front()->state_ == Transmission::Late ? all.back() : all.front()), received}};
    // With this answer there is one for each claimant, so waiting for `settleTime` would gain
    // nothing.
    if (queue_.size() + 1 == all.size()) {
        queue_.push_back(received);
        return assignQueued();
    }
    const std::shared_ptr<Message> copy(answer.New());
    copy->CopyFrom(answer);
    queue_.push_back(copy);
    return {};
}

std::vector<PendingCalls::Assignment> PendingCalls::assignQueued() {
    if (queue_.empty()) return {};
    const std::vector<TransmissionPtr> all = claimants();
    const auto queued = std::exchange(queue_, {});
    const auto late = std::size_t(std::ranges::count(all, Transmission::Late, &Transmission::state_));
    // Skips as many of the oldest requests as answers are missing, but at most as many as are
    // late. With late A, late B, waiting C and two answers, first = min(2, 3 - 2) = 1: A is
    // dropped, B and C get the answers in order. The inner min keeps the unsigned subtraction from
    // wrapping when there are more answers than claimants.
    const std::size_t first = std::min(late, all.size() - std::min(all.size(), queued.size()));
    for (std::size_t i = 0; i < first; ++i) all[i]->state_ = Transmission::Dropped;
    std::vector<Assignment> assignments;
    for (std::size_t i = 0; i < queued.size() && first + i < all.size(); ++i)
        assignments.push_back({extract(all[first + i]), queued[i]});
    return assignments;
}

}  // namespace korvale
