#pragma once

#include "protocol/PendingCalls.h"
#include "protocol/ProtocolManager.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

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
    bool errorBox = true;             // shows the player a message if the call is refused
    std::optional<int> command = {};  // only needed by line-up requests, which have two command ids
    int acceptedErrCode = 0;          // an error code that isn't a refusal
};

// Whether a request only loads data. All others may change the account.
bool isRetried(const Message& request);

// Typed requests and pushes.
//
//     net().call(scope_, request, [this, sold](const wire::SellRspMsg&) { bags_.remove(sold); });
//     net().on<wire::ObtainRspMsg>(scope_, [this](auto& push) { gains_.add(push); });
//
// Each call ends exactly once: with its answer, a refusal (errCode), no answer, a lost connection, or the end of its
// scope. Its callbacks are destroyed then. Meanwhile the waiting panel is shown, except for background requests.
// PendingCalls.h explains which answer belongs to which call.
//
// A request that may change the account ends without an answer only after an account snapshot has shown its effect. The
// snapshot is requested after `snapshotDelay`; see StateResync. The player waits until then.
//
// A request that only loads data shows the waiting panel for `answerTimeout` at most. After that it is sent again, with
// growing pauses, until it is answered or refused. Identical requests share one answer.
class Net : public rt::Current<Net> {
public:
    static constexpr rt::Millis answerTimeout{10'000}, snapshotDelay{30'000};
    static constexpr rt::Millis maxSnapshotWait{60'000};  // if the player waits longer, the connection is closed
    static constexpr rt::Millis firstRetryPause{5000}, maxRetryPause{60'000};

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

    // Emitted when only an account snapshot can show the effect of a request. Without a listener there are no
    // snapshots, as before the account is loaded: all requests then end after `answerTimeout`.
    rt::Signal<> snapshotNeeded;
    // Emitted when a request is answered after it has ended without an answer. The goods that follow are already in the
    // last snapshot.
    rt::Signal<> answeredTooLate;

    // For the snapshot, which must not overlap with a change of the account.
    int accountVersion() const { return accountVersion_; }  // counts the requests that may have changed the account
    bool isChangingAccount() const;                         // one of them may still be answered in time
    bool isPlayerWaitingForSnapshot() const;
    void endUnanswered();  // ends the requests that needed the snapshot

private:
    struct Caller;
    struct Request;
    struct Sending;
    using RequestPtr = std::shared_ptr<Request>;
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

    void begin(rt::Scope& scope, const Message& message, const google::protobuf::Descriptor& answer, Answered answered,
               CallOptions options);
    RequestPtr findSame(int command, const Message& message) const;
    void transmit(const RequestPtr& request);
    void scheduleCheck(const RequestPtr& request);
    void renewWaitingPanels(const Request& request);
    void check(const RequestPtr& request);
    void checkChange(const RequestPtr& request);
    void checkLoad(const RequestPtr& request);

    void listen(rt::Scope& scope, const google::protobuf::Descriptor& type, Answered listener,
                std::optional<int> command);
    void onMessage(int code, const Message& message);
    bool isAwaited(int code);
    void updateExternalWork(int code);
    void deliver(const std::vector<PendingCalls::Assignment>& answers);
    std::vector<std::shared_ptr<Caller>> close(Request& request);
    void fail(const RequestPtr& request, CallFailure::Kind kind);
    void endAll();

    ProtocolManager& protocol_;
    rt::Frames& frames_;
    std::map<int, Line> lines_;     // by the answer's command id
    std::vector<RequestPtr> open_;  // without an outcome yet
    int accountVersion_ = 0;
    rt::Scope scope_;
};

inline Net& net() {
    return Net::current();
}

}  // namespace korvale
