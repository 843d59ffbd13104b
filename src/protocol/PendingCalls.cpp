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

}  // namespace

bool PendingCalls::Call::isInterchangeableWith(const Call& other) const {
    return accountVersion == other.accountVersion &&
           request->SerializePartialAsString() == other.request->SerializePartialAsString();
}

bool PendingCalls::markLate(const Call& call) {
    const auto at = std::ranges::find(calls_, &call, &CallPtr::get);
    if (at == calls_.end()) return false;
    (*at)->state_ = Call::Late;
    return true;
}

PendingCalls::CallPtr PendingCalls::extract(CallPtr call) {
    std::erase(calls_, call);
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
    const bool isAmbiguous = all.front()->state_ == Call::Late && !std::ranges::all_of(all, [&](const CallPtr& call) {
                                 return call->isInterchangeableWith(*all.front());
                             });
    // If the server has dropped a request that was sent twice, the second one must not stay pending: it would get the
    // answer to the next request.
    if (queue_.empty() && !isAmbiguous)
        return {{extract(all.front()->state_ == Call::Late ? all.back() : all.front()), received}};
    if (queue_.size() + 1 == all.size()) {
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
    const auto late = std::size_t(std::ranges::count(all, Call::Late, &Call::state_));
    const std::size_t first = std::min(late, all.size() - std::min(all.size(), queued.size()));
    for (std::size_t i = 0; i < first; ++i) all[i]->state_ = Call::Dropped;
    std::vector<Answered> answered;
    for (std::size_t i = 0; i < queued.size() && first + i < all.size(); ++i)
        answered.push_back({extract(all[first + i]), queued[i]});
    return answered;
}

}  // namespace korvale
