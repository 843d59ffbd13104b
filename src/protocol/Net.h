#pragma once

#include "protocol/PendingCalls.h"
#include "protocol/ProtocolManager.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>

namespace korvale {

// The reason why a call failed.
struct CallFailure {
    enum class Kind { Refused, NoAnswer, Disconnected };
    Kind kind;
    int errCode = 0;                  // if refused
    const Message* answer = nullptr;  // the server's refusal
};

struct CallOptions {
    std::function<void(const CallFailure&)> failed = {};
    bool errorBox = true;             // shows the player a message if the call is refused or times out
    std::optional<int> command = {};  // only needed by line-up requests, which have two command ids
    // Handles an answer that arrives after `failed` has reported a timeout.
    std::function<void(const Message&)> onLateAnswer = {};
    int acceptedErrCode = 0;  // an error code that isn't a refusal
};

// Whether a request has the option `retried`: it loads data that a screen shows. After a timeout it is sent again with
// the same callbacks, until there is an answer or an error code, so that no page stays empty.
bool isRetried(const Message& request);
// The delay before a request is sent again.
inline constexpr rt::Millis retryDelay{5000};

// Typed requests and pushes.
//
//     net().call(scope_, request, [this, sold](const wire::SellRspMsg&) { bags_.remove(sold); });
//     net().on<wire::ObtainRspMsg>(scope_, [this](auto& push) { gains_.add(push); });
//
// Each call ends exactly once (except for retried ones): with its answer, a refusal (errCode), a timeout
// after 10 s, a lost connection, or the end of its scope. Its callbacks are destroyed then: to block clicks during a
// call, capture the blocker in a callback. Meanwhile the waiting panel is shown, except for background requests.
// PendingCalls.h explains which answer belongs to which call.
class Net : public rt::Current<Net> {
public:
    static constexpr rt::Millis answerTimeout{10'000};

    explicit Net(ProtocolManager& protocol, rt::Frames& frames = rt::frames());

    template <class F>
    void call(rt::Scope& scope, const Message& request, F answered, CallOptions options = {}) {
        callTyped(scope, request, std::function(std::move(answered)), std::move(options));
    }

    // Sends a request and ignores its answer.
    void send(const Message& request);

    // Listens to all messages of a type, including answers. These are reported before the call itself gets them.
    template <class Push, class F>
    void on(rt::Scope& scope, F listener, std::optional<int> command = {}) {
        listen(
            scope, *Push::descriptor(),
            [listener = std::move(listener)](const Message& m) { listener(static_cast<const Push&>(m)); }, command);
    }

private:
    struct Call;
    struct Line {
        PendingCalls calls;
        rt::Scope settling;
    };
    using Answered = std::function<void(const Message&)>;

    template <class Answer>
    void callTyped(rt::Scope& scope, const Message& request, std::function<void(const Answer&)> answered,
                   CallOptions options) {
        begin(
            scope, request, *Answer::descriptor(),
            [answered = std::move(answered)](const Message& m) { answered(static_cast<const Answer&>(m)); },
            std::move(options));
    }

    void begin(rt::Scope& scope, const Message& request, const google::protobuf::Descriptor& answer, Answered answered,
               CallOptions options);
    void listen(rt::Scope& scope, const google::protobuf::Descriptor& type, Answered listener,
                std::optional<int> command);
    void onMessage(int code, const Message& message);
    bool isAwaited(int code);
    void deliver(const std::vector<PendingCalls::Answered>& answered);
    void onTimeout(const std::shared_ptr<Call>& call);
    void fail(Call& call, CallFailure::Kind kind);
    void endAll();

    ProtocolManager& protocol_;
    rt::Frames& frames_;
    std::map<int, Line> lines_;  // by the answer's command id
    rt::Scope scope_;
};

inline Net& net() {
    return Net::current();
}

}  // namespace korvale
