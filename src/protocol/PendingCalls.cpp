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
    for (const auto& [name, value] : requested.items()) {
        const auto answered = answer.find(name);
        if (answered == answer.end()) continue;
        if (*answered != value) return false;
        shared = true;
    }
    return shared;
}

bool isSameRequest(const Message& a, const Message& b) {
    return a.SerializePartialAsString() == b.SerializePartialAsString();
}

}  // namespace

void PendingCalls::add(CallPtr call) {
    for (const CallPtr& earlier : calls_)
        if (earlier->state_ == Call::TimedOut && isSameRequest(*earlier->request, *call->request))
            earlier->state_ = Call::Dropped;
    calls_.push_back(std::move(call));
}

void PendingCalls::remove(const Call& call) {
    std::erase_if(calls_, [&](const CallPtr& other) { return other.get() == &call; });
}

bool PendingCalls::timeOut(const Call& call) {
    const auto at = std::ranges::find(calls_, &call, &CallPtr::get);
    if (at == calls_.end()) return false;
    (*at)->state_ = Call::TimedOut;
    return true;
}

PendingCalls::CallPtr PendingCalls::extract(CallPtr call) {
    remove(*call);
    return call;
}

void PendingCalls::beginAnswer() {
    for (const CallPtr& call : calls_) call->reachable_ = true;
}

// Returns the call that the answer belongs to by its values. Of several, a waiting one has priority, then the oldest.
PendingCalls::CallPtr PendingCalls::findByValues(const Message& answer) const {
    if (calls_.size() < 2) return nullptr;
    const nlohmann::json answered = toJson(answer);
    CallPtr best;
    for (const CallPtr& call : calls_)
        if (call->reachable_ && repeatsValuesOf(answered, *call->request) && (!best || call->state_ < best->state_))
            best = call;
    return best;
}

std::vector<PendingCalls::CallPtr> PendingCalls::claimants() const {
    std::vector<CallPtr> all;
    std::ranges::copy_if(calls_, std::back_inserter(all),
                         [](const CallPtr& call) { return call->reachable_ && call->state_ != Call::Dropped; });
    return all;
}

std::vector<PendingCalls::Answered> PendingCalls::assign(const Message& answer) {
    const std::shared_ptr<const Message> received(std::shared_ptr<void>(), &answer);  // copied only for the queue
    if (const CallPtr call = findByValues(answer)) return {{extract(call), received}};

    const std::vector<CallPtr> all = claimants();
    if (all.empty()) {
        const auto dropped = std::ranges::find(calls_, true, &Call::reachable_);
        if (dropped == calls_.end()) return {};
        return {{extract(*dropped), received}};
    }
    const bool timedOutFirst = all.size() > 1 && all.front()->state_ == Call::TimedOut;
    if (!timedOutFirst || queue_.size() + 1 == all.size()) {
        queue_.push_back(received);
        return assignQueued();
    }
    const std::shared_ptr<Message> copy(answer.New());
    copy->CopyFrom(answer);
    queue_.push_back(copy);
    return {};
}

std::vector<PendingCalls::Answered> PendingCalls::assignQueued() {
    if (queue_.empty()) return {};
    const std::vector<CallPtr> all = claimants();
    const auto queued = std::exchange(queue_, {});
    const auto timedOut = std::size_t(std::ranges::count(all, Call::TimedOut, &Call::state_));
    const std::size_t first = std::min(timedOut, all.size() - std::min(all.size(), queued.size()));
    for (std::size_t i = 0; i < first; ++i) all[i]->state_ = Call::Dropped;
    std::vector<Answered> answered;
    for (std::size_t i = 0; i < queued.size() && first + i < all.size(); ++i)
        answered.push_back({extract(all[first + i]), queued[i]});
    return answered;
}

}  // namespace korvale
