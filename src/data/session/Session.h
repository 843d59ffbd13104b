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

// Owns the models of the logged-in account. It is created from the answer to "enter game" and destroyed at log-out, so
// that the next account starts without data of this one.
//
//     std::optional<Session> session;  // owned by the log-in
//     session.emplace(answer);         // destroys an earlier one first
//     session.reset();                 // log-out
//
// To add a model, derive a class from Model<…> and add a line to Session.cpp. It is found by its instance().
class Session : public rt::Current<Session> {
public:
    explicit Session(const wire::EnterGameRspMsg& state);
    ~Session();

    // Creates an object that isn't a model, but has the same lifetime.
    template <class Companion>
    void join() {
        models_.list.push_back(std::make_shared<Companion>());
    }

    rt::Scope scope;  // ends at log-out

private:
    // Destroys the models in reverse order, because later ones use earlier ones.
    struct Models {
        Models() = default;
        Models(const Models&) = delete;
        Models& operator=(const Models&) = delete;
        ~Models() { end(); }
        void end() {
            while (!list.empty()) list.pop_back();
        }
        std::vector<std::shared_ptr<void>> list;
    };

    // Creates a model, from the answer if its constructor takes one.
    template <class Model>
    void begin(const wire::EnterGameRspMsg& state) {
        if constexpr (std::constructible_from<Model, const wire::EnterGameRspMsg&>)
            models_.list.push_back(std::make_shared<Model>(state));
        else
            models_.list.push_back(std::make_shared<Model>());
    }

    Models models_;
};

}  // namespace korvale
