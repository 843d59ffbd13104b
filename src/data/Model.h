#pragma once

#include "data/Booking.h"
#include "data/Notifiers.h"
#include "protocol/Net.h"
#include "runtime/base/Current.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Scope.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <functional>
#include <utility>

namespace korvale {

// Told once how a request of a model ended, after the model has booked it: 0, an error code of the server, or
// noAnswer. A screen binds it to its own time:
//
//     TaskData::instance().takeReward(task, rt::bound(scope_, [this](std::int32_t errCode) { … }));
using Done = std::function<void(std::int32_t errCode)>;
inline constexpr std::int32_t noAnswer = -1;
// After a refusal or silence, what the screens can't do without is asked for again.
inline constexpr rt::Millis askAgainAfter{5000};

// Ends a request that isn't worth sending; the player reads why.
inline void refuse(const std::string& tip, const Done& done) {
    announce(TipNotifier::e().onTip, tip);
    if (done) done(noAnswer);
}

// Announces that a request has ended, then tells its caller.
inline Done announced(rt::Signal<>& news, Done done) {
    return [&news, done = std::move(done)](std::int32_t errCode) {
        announce(news);
        if (done) done(errCode);
    };
}

// A part of the player's state, found by instance(). The Session puts up one of each; a test just those it needs.
// What a model announces while it books an answer is told when all of it is booked.
template <class T>
class Model : public rt::Current<T> {
public:
    static T& instance() { return Model::current(); }

protected:
    // Sends a request; `book` takes its answer into the model, then `done` is told. An answer that comes after `done`
    // has heard of none is booked all the same. When the account's state has come anew since, it holds what was asked
    // for: then only `options.late` books, which takes what that state doesn't tell, and `done` hears of no answer.
    template <class F>
    void ask(const Message& request, F book, Done done = {}, CallOptions options = {}) {
        askTyped(request, std::function(std::move(book)), std::move(done), std::move(options));
    }

    rt::Scope scope_;  // requests and listeners end with the model

private:
    template <class Answer>
    void askTyped(const Message& request, std::function<void(const Answer&)> book, Done done, CallOptions options) {
        options.failed = [done](const CallFailure& failure) {
            if (done) done(failure.kind == CallFailure::Kind::Refused ? failure.errCode : noAnswer);
        };
        const Asked asked;
        const auto booked = [book = std::move(book), rest = std::move(options.late), asked](const Message& answer) {
            if (asked.isInState()) {
                RenewalNotifier::e().onSilence.emit();
                if (rest) rt::guarded([&] { rest(answer); });
                return;
            }
            rt::guarded([&] {
                const Booking whole;
                book(static_cast<const Answer&>(answer));
            });
        };
        options.late = booked;
        const auto answered = [booked, asked, done = std::move(done)](const Answer& answer) {
            const std::int32_t outcome = asked.isInState() ? noAnswer : 0;
            booked(answer);
            if (done) done(outcome);
        };
        net().call(scope_, request, answered, std::move(options));
    }
};

}  // namespace korvale
