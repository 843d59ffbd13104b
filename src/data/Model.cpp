#include "data/Model.h"

#include "data/LateResultQueue.h"
#include "runtime/Frames.h"

#include "options.pb.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <vector>

namespace korvale {
namespace {

thread_local std::vector<std::weak_ptr<const PendingRequest>> silent;

std::string priced(const Message& request) {
    const google::protobuf::Descriptor& type = *request.GetDescriptor();
    return type.options().GetExtension(wire::costs) ? type.name() + request.SerializePartialAsString() : "";
}

}  // namespace

Done retryOnNoAnswer(rt::Scope& scope, std::function<void()> ask, Done done) {
    const auto later = rt::bound(scope, [&scope, ask = std::move(ask)] {
        rt::frames().after(scope, retryDelay, [ask] {
            const ProtocolManager::BackgroundRequests unasked;
            ask();
        });
    });
    return [later, done = std::move(done)](Outcome outcome) {
        if (outcome.hasNoAnswer()) later();
        if (done) done(outcome);
    };
}

PendingRequest::PendingRequest(rt::Scope& scope, const Message& request, std::function<void(const Message&)> apply,
                               Done done, AskOptions options)
    : scope_(scope),
      words_(priced(request)),
      apply_(std::move(apply)),
      done_(std::move(done)),
      options_(std::move(options)) {
    if (options_.progressValue) before_ = options_.progressValue();
}

bool PendingRequest::isRepeated() const {
    std::erase_if(silent, [](const auto& earlier) {
        const auto inquiry = earlier.lock();
        return !inquiry || inquiry->hasCome_ || inquiry->asked_.isInSnapshot();
    });
    return std::ranges::any_of(silent, [this](const auto& earlier) { return earlier.lock()->words_ == words_; });
}

void PendingRequest::refuse() {
    announce(TipNotifier::e().onTip, std::string("上一次还没有结果，请稍等"));
    rt::frames().next(scope_, [done = std::move(done_)] {
        if (done) done(Outcome::noAnswer());
    });
}

void PendingRequest::take(const Message& answer) {
    const bool isOld = asked_.isInSnapshot();
    if (isOld && options_.late) rt::guarded([&] { options_.late(answer); });
    if (isOld) return;
    rt::guarded([&] {
        const NotificationBatch whole;
        apply_(answer);
    });
}

void PendingRequest::answered(const Message& answer) {
    if (asked_.isInSnapshot()) {
        failed({CallFailure::Kind::NoAnswer});
        return answeredLate(answer);
    }
    take(answer);
    if (const Done done = std::exchange(done_, nullptr)) done(Outcome::success());
}

void PendingRequest::failed(const CallFailure& failure) {
    const Done done = std::exchange(done_, nullptr);
    if (!words_.empty() && failure.kind == CallFailure::Kind::NoAnswer) silent.push_back(weak_from_this());
    if (options_.reportLateSuccess && failure.kind == CallFailure::Kind::NoAnswer) {
        done_ = done;
        if (options_.progressValue) waitForState();
    }
    if (done)
        done(failure.kind == CallFailure::Kind::Refused ? Outcome::refusal(failure.errCode) : Outcome::noAnswer());
}

// Reports the late success before the queued signals are emitted, so that a celebration can hold them back.
void PendingRequest::answeredLate(const Message& answer) {
    hasCome_ = true;
    ResyncNotifier::e().onLateAnswer.emit(asked_.isInSnapshot());
    const NotificationBatch whole;
    take(answer);
    tellLate();
}

void PendingRequest::waitForState() {
    ResyncNotifier::e().onResynced.once(scope_, [self = shared_from_this()] {
        if (!self->asked_.isInSnapshot()) return self->waitForState();
        if (self->options_.progressValue() > self->before_) self->tellLate();
    });
}

void PendingRequest::tellLate() {
    if (const Done done = std::exchange(done_, nullptr))
        LateResultQueue::tell([done] { done(Outcome::lateSuccess()); });
}

}  // namespace korvale
