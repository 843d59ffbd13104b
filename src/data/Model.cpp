/*
 * Follows a request from sending to its outcome, including answers that come after it was given
 * up. A timely answer is applied and ends in success; a missing one ends in noAnswer, and `done_`
 * may be kept to report a late success afterwards. The stamp tells whether an account snapshot
 * already covers the request, which decides if an answer may still change the models.
 */
#include "data/Model.h"

#include "data/LateResultQueue.h"
#include "runtime/Frames.h"

#include "options.pb.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <vector>

namespace korvale {
namespace {

// Priced requests that ended without an answer. The pointers are weak, so the list doesn't keep
// requests alive.
thread_local std::vector<std::weak_ptr<const PendingRequest>> unanswered;

// Type name plus serialized fields: two purchases of the same goods compare equal. Types without
// the costs option give an empty text and are never put into `unanswered`.
std::string pricedRequest(const Message& request) {
    const google::protobuf::Descriptor& type = *request.GetDescriptor();
    return type.options().GetExtension(wire::costs) ? type.name() + request.SerializePartialAsString() : "";
}

}  // namespace

PendingRequest::PendingRequest(rt::Scope& scope, const Message& request, std::function<void(const Message&)> apply,
                               Done done, AskOptions options)
    : scope_(scope),
      pricedRequest_(pricedRequest(request)),
      apply_(std::move(apply)),
      done_(std::move(done)),
      options_(std::move(options)),
      isRetried_(isRetried(request)) {
    if (options_.progressValue) valueBefore_ = options_.progressValue();
}

bool PendingRequest::isRepeated() const {
    // Also drops expired pointers, so lock() below can be dereferenced.
    std::erase_if(unanswered, [](const auto& earlier) {
        const auto pending = earlier.lock();
        return !pending || pending->hasLateAnswer_ || pending->stamp_.isInSnapshot();
    });
    return std::ranges::any_of(
        unanswered, [this](const auto& earlier) { return earlier.lock()->pricedRequest_ == pricedRequest_; });
}

// Snapshots don't contain the data of retried requests.
bool PendingRequest::isInSnapshot() const {
    return stamp_.isInSnapshot() && !isRetried_;
}

void PendingRequest::refuse() {
    announce(TipNotifier::e().onTip, std::string("上一次还没有结果，请稍等"));
    // The caller hears of it in the next frame, not while it is still sending.
    rt::frames().next(scope_, [done = std::move(done_)] {
        if (done) done(Outcome::noAnswer());
    });
}

void PendingRequest::applyAnswer(const Message& answer) {
    // The snapshot already contains the change; applying the answer too would count it twice.
    if (isInSnapshot()) {
        if (options_.onLateAnswer) rt::guarded([&] { options_.onLateAnswer(answer); });
        return;
    }
    rt::guarded([&] {
        const NotificationBatch batch;
        apply_(answer);
    });
}

void PendingRequest::answered(const Message& answer) {
    if (isInSnapshot()) {
        // First ends the request as unanswered, which may keep `done_`, then handles the answer as
        // a late one.
        failed({CallFailure::Kind::NoAnswer});
        return answeredLate(answer);
    }
    applyAnswer(answer);
    if (const Done done = std::exchange(done_, nullptr)) done(Outcome::success());
}

void PendingRequest::failed(const CallFailure& failure) {
    const Done done = std::exchange(done_, nullptr);
    if (!pricedRequest_.empty() && failure.kind == CallFailure::Kind::NoAnswer) unanswered.push_back(weak_from_this());
    if ((options_.reportLateSuccess || isRetried_) && failure.kind == CallFailure::Kind::NoAnswer) {
        // Kept for a second call: `done` gets noAnswer now, and lateSuccess if the request turns
        // out to have worked.
        done_ = done;
        if (options_.progressValue) waitForSnapshot();
    }
    if (done)
        done(failure.kind == CallFailure::Kind::Refused ? Outcome::refusal(failure.errCode) : Outcome::noAnswer());
}

// Reports the late success before the queued signals are emitted, so that a celebration can hold them back.
void PendingRequest::answeredLate(const Message& answer) {
    // From now on isRepeated() no longer counts this request, so the same purchase can be sent
    // again.
    hasLateAnswer_ = true;
    ResyncNotifier::e().onLateAnswer.emit(stamp_.isInSnapshot());
    const NotificationBatch batch;
    applyAnswer(answer);
    reportLateSuccess();
}

void PendingRequest::waitForSnapshot() {
    ResyncNotifier::e().onResynced.once(scope_, [self = shared_from_this()] {
        // This snapshot doesn't cover the request yet, so wait for the next one.
        if (!self->stamp_.isInSnapshot()) return self->waitForSnapshot();
        // With 3 before the request, a snapshot showing 4 proves success. An unchanged 3 reports
        // nothing, but `done_` stays set for a late answer.
        if (self->options_.progressValue() > self->valueBefore_) self->reportLateSuccess();
    });
}

void PendingRequest::reportLateSuccess() {
    if (const Done done = std::exchange(done_, nullptr))
        LateResultQueue::post([done] { done(Outcome::lateSuccess()); });
}

}  // namespace korvale
