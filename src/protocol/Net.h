#pragma once

#include "protocol/PendingCalls.h"
#include "protocol/ProtocolManager.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>

namespace korvale {

// The reason why a call has no answer to work with.
struct CallFailure {
    enum class Kind { Refused, NoAnswer, Disconnected };
    Kind kind;
    int errCode = 0;                  // of a refusal
    const Message* answer = nullptr;  // the refusal itself
};

struct CallOptions {
    std::function<void(const CallFailure&)> failed = {};
    bool errorBox = true;             // tells the player of a refusal, or that no answer came
    std::optional<int> command = {};  // needed only by the line-up requests, which travel under two ids
    std::function<void(const Message&)> onLateAnswer =
        {};                   // books an answer that comes after `failed` was told of none
    int acceptedErrCode = 0;  // an error code that is an answer too, no refusal
};

// Typed requests and pushes.
//
//     net().call(scope_, request, [this, sold](const wire::SellRspMsg&) { bags_.remove(sold); });
//     net().on<wire::ObtainRspMsg>(scope_, [this](auto& push) { gains_.add(push); });
//
// Each call ends exactly once: with its answer, a refusal (errCode), ten seconds of silence, a lost connection or its
// scope; what its functions hold is let go then, so a click blocker or a busy button is captured and needs no release.
// Until then the player sees that the game waits. Which call an answer belongs to is told in PendingCalls.h.
class Net : public rt::Current<Net> {
public:
    static constexpr rt::Millis answerTimeout{10'000};

    explicit Net(ProtocolManager& protocol, rt::Frames& frames = rt::frames());

    template <class F>
    void call(rt::Scope& scope, const Message& request, F answered, CallOptions options = {}) {
        callTyped(scope, request, std::function(std::move(answered)), std::move(options));
    }

    // For requests whose answer nobody waits for.
    void send(const Message& request);

    // Hears every message of a kind, answers included, before the call that it answers.
    template <class Push, class F>
    void on(rt::Scope& scope, F heard, std::optional<int> command = {}) {
        hear(
            scope, *Push::descriptor(),
            [heard = std::move(heard)](const Message& m) { heard(static_cast<const Push&>(m)); }, command);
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
    void hear(rt::Scope& scope, const google::protobuf::Descriptor& type, Answered heard, std::optional<int> command);
    void take(int code, const Message& message);
    bool isAwaited(int code);
    void deliver(const std::vector<PendingCalls::Answered>& answered);
    void limitReached(const std::shared_ptr<Call>& call);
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
