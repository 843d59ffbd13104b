#pragma once

#include "data/NotificationBatch.h"
#include "data/Notifiers.h"
#include "data/Outcome.h"
#include "protocol/Net.h"
#include "runtime/base/Current.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Scope.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace korvale {

// Called with the outcome of a request, after the model has applied the answer. Screens bind it to their scope:
//
//     TaskData::instance().takeReward(task, rt::bound(scope_, [this](Outcome outcome) { … }));
using Done = std::function<void(Outcome outcome)>;

// Ends a request instead of sending it, and shows the player the reason.
inline void refuse(const std::string& tip, const Done& done) {
    announce(TipNotifier::e().onTip, tip);
    if (done) done(Outcome::noAnswer());
}

// A Done that announces `signal`, then calls `done`.
inline Done notifyWhenDone(rt::Signal<>& signal, Done done) {
    return [&signal, done = std::move(done)](Outcome outcome) {
        announce(signal);
        if (done) done(outcome);
    };
}

// A Done that, after a refusal, reloads the outdated local copy with `reload`, then calls `done`.
inline Done reloadOnRefusal(std::function<void()> reload, Done done) {
    return [reload = std::move(reload), done = std::move(done)](Outcome outcome) {
        if (outcome.isRefusal()) reload();
        if (done) done(outcome);
    };
}

struct AskOptions {
    // As in CallOptions. An answer with acceptedErrCode counts as a success.
    bool errorBox = true;
    std::optional<int> command = {};
    int acceptedErrCode = 0;
    // Called instead of `apply` if an account snapshot has arrived since the request. Applies the parts of the answer
    // that snapshots don't contain.
    std::function<void(const Message&)> onLateAnswer = {};
    // Calls `done` a second time, with a late success, if the request turns out to have succeeded after the timeout.
    // `done` is kept until then, so it must not capture a Hold.
    bool reportLateSuccess = false;
    // Returns a value that success raises. If a snapshot shows a higher one before the answer arrives, the request
    // counts as a late success.
    std::function<std::int32_t()> progressValue = {};
};

// A pending request of a model.
class PendingRequest : public std::enable_shared_from_this<PendingRequest> {
public:
    PendingRequest(rt::Scope& scope, const Message& request, std::function<void(const Message&)> apply, Done done,
                   AskOptions options);

    // Whether the same paid request was sent before, and its outcome is still unknown.
    bool isRepeated() const;
    void refuse();

    void answered(const Message& answer);
    void failed(const CallFailure& failure);
    void answeredLate(const Message& answer);

private:
    bool isInSnapshot() const;
    void applyAnswer(const Message& answer);
    void waitForSnapshot();
    void reportLateSuccess();

    rt::Scope& scope_;                 // the model's
    const std::string pricedRequest_;  // type and bytes of the request if it costs something, else empty
    const std::function<void(const Message&)> apply_;
    Done done_;
    const AskOptions options_;
    const bool isRetried_;
    const RequestStamp stamp_;
    std::int32_t valueBefore_ = 0;  // AskOptions::progressValue() at the request
    bool hasLateAnswer_ = false;    // the late answer has arrived
};

// Base class of the parts of the player's state, found by instance(). The Session creates one of each; a test only
// those that it needs. Signals announced while an answer is applied are emitted once all of it is applied.
template <class T>
class Model : public rt::Current<T> {
public:
    static T& instance() { return Model::current(); }

protected:
    // Sends a request. `apply` changes the model by the answer, then `done` is called. An answer that arrives after the
    // timeout is still applied. But if an account snapshot has arrived since the request, it already contains the
    // changes: `apply` isn't called, and `done` gets no answer.
    template <class F>
    void ask(const Message& request, F apply, Done done = {}, AskOptions options = {}) {
        askTyped(request, std::function(std::move(apply)), std::move(done), std::move(options));
    }

    // Like ask(), for results that the player waits to see. `seen` also gets the answer, or null, and is called again
    // after a late success; see AskOptions::reportLateSuccess.
    template <class Answer>
    void askForResult(const Message& request, std::function<void(const Answer&)> apply,
                      std::function<void(Outcome outcome, const Answer* answer)> seen, AskOptions options = {}) {
        const auto kept = std::make_shared<Answer>();
        options.onLateAnswer = [kept, onLateAnswer = std::move(options.onLateAnswer)](const Message& answer) {
            kept->CopyFrom(answer);
            if (onLateAnswer) onLateAnswer(answer);
        };
        options.reportLateSuccess = true;
        askTyped(
            request, std::function([kept, apply = std::move(apply)](const Answer& answer) {
                *kept = answer;
                apply(answer);
            }),
            [kept, seen = std::move(seen)](Outcome outcome) {
                seen(outcome, outcome.succeeded() ? kept.get() : nullptr);
            },
            std::move(options));
    }

    rt::Scope scope_;  // ends requests and listeners with the model

private:
    template <class Answer>
    void askTyped(const Message& request, std::function<void(const Answer&)> apply, Done done, AskOptions options) {
        CallOptions call{
            .errorBox = options.errorBox, .command = options.command, .acceptedErrCode = options.acceptedErrCode};
        const auto pending = std::make_shared<PendingRequest>(
            scope_, request,
            [apply = std::move(apply)](const Message& answer) { apply(static_cast<const Answer&>(answer)); },
            std::move(done), std::move(options));
        if (pending->isRepeated()) return pending->refuse();
        call.failed = [pending](const CallFailure& failure) { pending->failed(failure); };
        call.onLateAnswer = [pending](const Message& answer) { pending->answeredLate(answer); };
        net().call(
            scope_, request, [pending](const Answer& answer) { pending->answered(answer); }, std::move(call));
    }
};

}  // namespace korvale
