#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <concepts>
#include <memory>
#include <vector>

namespace wire {
class EnterGameRspMsg;
}

namespace korvale {

// The state of the account that plays: begins with the answer to "enter game", ends at log-out and takes every model
// with it, so that the next account sees nothing of this one.
//
//     std::optional<Session> session;  // whoever runs the log-in keeps it
//     session.emplace(answer);         // ends an earlier one first
//     session.reset();                 // log-out
//
// A model is a class derived from Model<…> with a line in Session.cpp; everybody finds it by its instance().
class Session : public rt::Current<Session> {
public:
    explicit Session(const wire::EnterGameRspMsg& state);
    ~Session();

    // Puts up a companion: something that isn't the account's state, but lives as long.
    template <class Companion>
    void join() {
        models_.standing.push_back(std::make_shared<Companion>());
    }

    rt::Scope scope;  // the account's time in the game

private:
    // The models that stand. Later ones build on earlier ones and go before them.
    struct Models {
        Models() = default;
        Models(const Models&) = delete;
        Models& operator=(const Models&) = delete;
        ~Models() { end(); }
        void end() {
            while (!standing.empty()) standing.pop_back();
        }
        std::vector<std::shared_ptr<void>> standing;
    };

    // Models that begin with something take it from the answer, the others begin empty.
    template <class Model>
    void begin(const wire::EnterGameRspMsg& state) {
        if constexpr (std::constructible_from<Model, const wire::EnterGameRspMsg&>)
            models_.standing.push_back(std::make_shared<Model>(state));
        else
            models_.standing.push_back(std::make_shared<Model>());
    }

    Models models_;
};

}  // namespace korvale
