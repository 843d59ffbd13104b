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

// Called with the outcome of a model's request, after the model has applied the answer. A screen binds it to its scope:
//
//     TaskData::instance().takeReward(task, rt::bound(scope_, [this](Outcome outcome) { … }));
using Done = std::function<void(Outcome outcome)>;
// After a refusal or silence, what the screens can't do without is asked for again.
inline constexpr rt::Millis retryDelay{5000};

// Ends a request that isn't worth sending; the player reads why.
inline void refuse(const std::string& tip, const Done& done) {
    announce(TipNotifier::e().onTip, tip);
    if (done) done(Outcome::noAnswer());
}

// Announces that a request has ended, then tells its caller.
inline Done notifyWhenDone(rt::Signal<>& news, Done done) {
    return [&news, done = std::move(done)](Outcome outcome) {
        announce(news);
        if (done) done(outcome);
    };
}

// After a refusal something isn't as the client knew it: `renew` asks for it again, then the caller is told.
inline Done reloadOnRefusal(std::function<void()> renew, Done done) {
    return [renew = std::move(renew), done = std::move(done)](Outcome outcome) {
        if (outcome.isRefusal()) renew();
        if (done) done(outcome);
    };
}

// Without an answer `ask` follows a little later, without a panel that says so, unless the scope has ended meanwhile.
Done retryOnNoAnswer(rt::Scope& scope, std::function<void()> ask, Done done);

struct AskOptions {
    bool errorBox = true;             // as in CallOptions
    std::optional<int> command = {};  // too
    int result = 0;                   // too: `done` hears of a success
    // What a new state of the account doesn't tell is taken from an answer that comes after it.
    std::function<void(const Message&)> late = {};
    // The player wants to know however late it comes that he has succeeded: `done`, which has heard of no answer, hears
    // of a late success once he is free. It is kept until then, so it holds nothing back.
    bool reportLateSuccess = false;
    // A value that success raises: it is told by a new state, too, should that come before the answer.
    std::function<std::int32_t()> progressValue = {};
};

// A request of a model under way.
class PendingRequest : public std::enable_shared_from_this<PendingRequest> {
public:
    PendingRequest(rt::Scope& scope, const Message& request, std::function<void(const Message&)> apply, Done done,
                   AskOptions options);

    // Whether the player has just asked for the same, for a price, and nobody knows what has become of it.
    bool isRepeated() const;
    void refuse();

    void answered(const Message& answer);
    void failed(const CallFailure& failure);
    void answeredLate(const Message& answer);

private:
    void take(const Message& answer);
    void waitForState();
    void tellLate();

    rt::Scope& scope_;         // of the model
    const std::string words_;  // of a request that costs something
    const std::function<void(const Message&)> apply_;
    Done done_;
    const AskOptions options_;
    const RequestStamp asked_;
    std::int32_t before_ = 0;  // of the value that success raises
    bool hasCome_ = false;     // the answer, after all
};

// A part of the player's state, found by instance(). The Session puts up one of each; a test just those it needs.
// What a model announces while it books an answer is told when all of it is booked.
template <class T>
class Model : public rt::Current<T> {
public:
    static T& instance() { return Model::current(); }

protected:
    // Sends a request; `book` takes its answer into the model, then `done` is told. An answer that comes after `done`
    // has heard of none is booked all the same. When the account's state has come anew since, it holds what was asked
    // for: then nothing is booked, and `done` hears of no answer.
    template <class F>
    void ask(const Message& request, F apply, Done done = {}, AskOptions options = {}) {
        askTyped(request, std::function(std::move(apply)), std::move(done), std::move(options));
    }

    // The same for what the player waits to see. `seen` gets the answer too, or null, and hears of it however late it
    // comes; see AskOptions::reportLateSuccess.
    template <class Answer>
    void askForResult(const Message& request, std::function<void(const Answer&)> apply,
                      std::function<void(Outcome outcome, const Answer* answer)> seen, AskOptions options = {}) {
        const auto kept = std::make_shared<Answer>();
        options.late = [kept, late = std::move(options.late)](const Message& answer) {
            kept->CopyFrom(answer);
            if (late) late(answer);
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

    rt::Scope scope_;  // requests and listeners end with the model

private:
    template <class Answer>
    void askTyped(const Message& request, std::function<void(const Answer&)> apply, Done done, AskOptions options) {
        CallOptions call{.errorBox = options.errorBox, .command = options.command, .acceptedErrCode = options.result};
        const auto inquiry = std::make_shared<PendingRequest>(
            scope_, request,
            [apply = std::move(apply)](const Message& answer) { apply(static_cast<const Answer&>(answer)); },
            std::move(done), std::move(options));
        if (inquiry->isRepeated()) return inquiry->refuse();
        call.failed = [inquiry](const CallFailure& failure) { inquiry->failed(failure); };
        call.onLateAnswer = [inquiry](const Message& answer) { inquiry->answeredLate(answer); };
        net().call(
            scope_, request, [inquiry](const Answer& answer) { inquiry->answered(answer); }, std::move(call));
    }
};

}  // namespace korvale
