#include "protocol/PendingCalls.h"

#include "protocol/MessageJson.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// Whether the answer repeats what the request said, in all fields that they share.
bool names(const nlohmann::json& answer, const Message& request) {
    const nlohmann::json asked = toJson(request);
    bool shared = false;
    for (const auto& [name, value] : asked.items()) {
        const auto said = answer.find(name);
        if (said == answer.end()) continue;
        if (*said != value) return false;
        shared = true;
    }
    return shared;
}

bool sameWords(const Message& a, const Message& b) {
    return a.SerializePartialAsString() == b.SerializePartialAsString();
}

}  // namespace

void PendingCalls::add(CallPtr call) {
    for (const CallPtr& earlier : calls_)
        if (earlier->state_ == Call::Silent && sameWords(*earlier->request, *call->request))
            earlier->state_ = Call::Dropped;
    calls_.push_back(std::move(call));
}

void PendingCalls::remove(const Call& call) {
    std::erase_if(calls_, [&](const CallPtr& other) { return other.get() == &call; });
}

bool PendingCalls::timeOut(const Call& call) {
    const auto at = std::ranges::find(calls_, &call, &CallPtr::get);
    if (at == calls_.end()) return false;
    (*at)->state_ = Call::Silent;
    return true;
}

PendingCalls::CallPtr PendingCalls::leave(CallPtr call) {
    remove(*call);
    return call;
}

void PendingCalls::open() {
    for (const CallPtr& call : calls_) call->reachable_ = true;
}

// The call whose subject the answer names: the only one, or the first that waits.
PendingCalls::CallPtr PendingCalls::named(const Message& answer) const {
    if (calls_.size() < 2) return nullptr;
    const nlohmann::json said = toJson(answer);
    CallPtr best;
    for (const CallPtr& call : calls_)
        if (call->reachable_ && names(said, *call->request) && (!best || call->state_ < best->state_)) best = call;
    return best;
}

std::vector<PendingCalls::CallPtr> PendingCalls::claimants() const {
    std::vector<CallPtr> all;
    std::ranges::copy_if(calls_, std::back_inserter(all),
                         [](const CallPtr& call) { return call->reachable_ && call->state_ != Call::Dropped; });
    return all;
}

std::vector<PendingCalls::Answered> PendingCalls::take(const Message& answer) {
    const std::shared_ptr<const Message> here(std::shared_ptr<void>(), &answer);  // copied only to be held
    if (const CallPtr call = named(answer)) return {{leave(call), here}};

    const std::vector<CallPtr> all = claimants();
    if (all.empty()) {
        const auto dropped = std::ranges::find(calls_, true, &Call::reachable_);
        if (dropped == calls_.end()) return {};
        return {{leave(*dropped), here}};
    }
    const bool silentBefore = all.size() > 1 && all.front()->state_ == Call::Silent;
    if (!silentBefore || held_.size() + 1 == all.size()) {
        held_.push_back(here);
        return settle();
    }
    const std::shared_ptr<Message> copy(answer.New());
    copy->CopyFrom(answer);
    held_.push_back(copy);
    return {};
}

std::vector<PendingCalls::Answered> PendingCalls::settle() {
    if (held_.empty()) return {};
    const std::vector<CallPtr> all = claimants();
    const auto held = std::exchange(held_, {});
    const auto silent = std::size_t(std::ranges::count(all, Call::Silent, &Call::state_));
    const std::size_t first = std::min(silent, all.size() - std::min(all.size(), held.size()));
    for (std::size_t i = 0; i < first; ++i) all[i]->state_ = Call::Dropped;
    std::vector<Answered> answered;
    for (std::size_t i = 0; i < held.size() && first + i < all.size(); ++i)
        answered.push_back({leave(all[first + i]), held[i]});
    return answered;
}

}  // namespace korvale
