#pragma once

#include "data/NotificationBatch.h"
#include "data/Notifiers.h"
#include "data/Outcome.h"
#include "data/bags/HeldGoods.h"
#include "protocol/Net.h"
#include "runtime/base/Current.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Scope.h"
#include "runtime/base/Signal.h"

#include <functional>
#include <memory>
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
    if (done) done(Outcome::refusal());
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

// Base class of the parts of the player's state, found by instance(). The Session creates one of each; a test only
// those that it needs. Signals announced while an answer is applied are emitted once all of it is applied.
template <class T>
class Model : public rt::Current<T> {
public:
    static T& instance() { return Model::current(); }

protected:
    // Sends a request as Net::call() does. `apply` changes the model by the answer, then `done` is called. Without an
    // answer, `done` is called after an account snapshot has updated the models.
    template <class F>
    void ask(const Message& request, F apply, Done done = {}, CallOptions options = {}) {
        askTyped(request, std::function(std::move(apply)), std::move(done), std::move(options));
    }

    // Like ask(), but `seen` also gets the answer, or null if the request hasn't succeeded. The goods of the request
    // are held back until then, so that `seen` can hold them for longer.
    template <class Answer>
    void askForResult(const Message& request, std::function<void(const Answer&)> apply,
                      std::function<void(Outcome outcome, const Answer* answer)> seen) {
        const auto kept = std::make_shared<Answer>();
        const auto keep = [kept, apply = std::move(apply)](const Answer& answer) {
            *kept = answer;
            apply(answer);
        };
        ask(request, keep, [kept, goods = holdGoods(), seen = std::move(seen)](Outcome outcome) {
            if (outcome.hasNoAnswer()) showHeldGoodsInPanel();
            seen(outcome, outcome.succeeded() ? kept.get() : nullptr);
        });
    }

    rt::Scope scope_;  // ends requests and listeners with the model

private:
    template <class Answer>
    void askTyped(const Message& request, std::function<void(const Answer&)> apply, Done done, CallOptions options) {
        options.failed = [done](const CallFailure& failure) {
            if (!done) return;
            done(failure.kind == CallFailure::Kind::Refused ? Outcome::refusal(failure.errCode) : Outcome::noAnswer());
        };
        const auto answered = [apply = std::move(apply), done](const Answer& answer) {
            rt::guarded([&] {
                const NotificationBatch batch;
                apply(answer);
            });
            if (done) done(Outcome::success());
        };
        net().call(scope_, request, answered, std::move(options));
    }
};

}  // namespace korvale
