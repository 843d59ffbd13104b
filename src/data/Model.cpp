#include "data/Model.h"

#include "data/LateNews.h"

namespace korvale {

Inquiry::Inquiry(rt::Scope& scope, std::function<void(const Message&)> book, Done done, AskOptions options)
    : scope_(scope), book_(std::move(book)), done_(std::move(done)), options_(std::move(options)) {
    if (options_.raises) before_ = options_.raises();
}

void Inquiry::take(const Message& answer) {
    const bool isOld = asked_.isInState();
    if (isOld && options_.late) rt::guarded([&] { options_.late(answer); });
    if (isOld) return;
    rt::guarded([&] {
        const Booking whole;
        book_(answer);
    });
}

void Inquiry::answered(const Message& answer) {
    if (asked_.isInState()) {
        failed({CallFailure::Kind::NoAnswer});
        return answeredLate(answer);
    }
    take(answer);
    if (const Done done = std::exchange(done_, nullptr)) done(0);
}

void Inquiry::failed(const CallFailure& failure) {
    const Done done = std::exchange(done_, nullptr);
    if (options_.evenLate && failure.kind == CallFailure::Kind::NoAnswer) {
        done_ = done;
        if (options_.raises) waitForState();
    }
    if (done) done(failure.kind == CallFailure::Kind::Refused ? failure.errCode : noAnswer);
}

// Told before what the answer announces, so that a celebration can hold that back.
void Inquiry::answeredLate(const Message& answer) {
    RenewalNotifier::e().onLateAnswer.emit(asked_.isInState());
    const Booking whole;
    take(answer);
    tellLate();
}

void Inquiry::waitForState() {
    RenewalNotifier::e().onRenewed.once(scope_, [self = shared_from_this()] {
        if (!self->asked_.isInState()) return self->waitForState();
        if (self->options_.raises() > self->before_) self->tellLate();
        self->done_ = nullptr;
    });
}

void Inquiry::tellLate() {
    if (const Done done = std::exchange(done_, nullptr)) LateNews::tell([done] { done(afterAll); });
}

}  // namespace korvale
