#include "protocol/Net.h"

#include "protocol/CommandTable.h"
#include "runtime/base/Contains.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace korvale {

using google::protobuf::Descriptor;

namespace {

constexpr rt::Millis wakingTime{500};

int commandOf(const std::vector<int>& ids, std::optional<int> said, const Descriptor& type) {
    if (!said && ids.size() == 1) return ids.front();
    if (said && rt::contains(ids, *said)) return *said;
    throw std::logic_error(type.name() + (ids.empty() ? " has no command" : " needs to be told which command"));
}

int errCodeOf(const Message& answer) {
    const auto* field = answer.GetDescriptor()->FindFieldByName("err_code");
    return field ? answer.GetReflection()->GetInt32(answer, field) : 0;
}

}  // namespace

// When its scope ends, a call lets go what it holds but keeps its place: its answer is still to come.
struct Net::Call final : PendingCalls::Call, rt::Cancellable {
    struct Held {
        Answered answered;
        std::function<void(const CallFailure&)> failed;
        bool errorBox = false;
        std::shared_ptr<void> outside, waitingPanel;
    };
    void cancel() override { held = {}, late = nullptr; }

    int code = 0, result = 0;
    bool unasked = false;
    Held held;
    Answered late;
    rt::Scope timer;
};

Net::Net(ProtocolManager& protocol, rt::Frames& frames) : protocol_(protocol), frames_(frames) {
    protocol_.arrived.connect(scope_, [this](int code) { lines_[code].calls.open(); });
    protocol_.handled.connect(scope_, [this](int code, const Message& message) { take(code, message); });
    protocol_.sockets().ended.connect(scope_, [this] { endAll(); });
}

void Net::send(const Message& request) {
    const Descriptor& type = *request.GetDescriptor();
    protocol_.sendMessage(commandOf(CommandTable::requestIds(type), {}, type), request);
}

void Net::begin(rt::Scope& scope, const Message& request, const Descriptor& answer, Answered answered,
                CallOptions options) {
    const CommandTable& table = CommandTable::instance();
    const Descriptor& type = *request.GetDescriptor();
    const int code = commandOf(CommandTable::requestIds(type), options.command, type);
    const std::optional<int> answerCode = table.answerTo(code);
    if (!answerCode || table.answers().at(*answerCode)->GetDescriptor() != &answer)
        throw std::logic_error(type.name() + " is not answered by " + answer.name());

    const bool sent = protocol_.sendMessage(code, request);
    auto call = std::make_shared<Call>();
    call->code = *answerCode;
    call->result = options.acceptedErrCode;
    call->unasked = protocol_.isInBackground();
    call->request.reset(request.New());
    call->request->CopyFrom(request);
    call->held = {std::move(answered), std::move(options.failed), options.errorBox, frames_.beginExternalWork(), {}};
    call->late = std::move(options.onLateAnswer);
    scope.add(call);
    lines_[call->code].calls.add(call);
    const std::weak_ptr weak = call;
    if (!sent) {
        frames_.after(call->timer, rt::Millis{0}, [this, weak] {
            const auto unsent = weak.lock();
            lines_[unsent->code].calls.remove(*unsent);
            fail(*unsent, CallFailure::Kind::Disconnected);
        });
        return;
    }
    if (protocol_.showsWaiting(code)) call->held.waitingPanel = protocol_.host().waitingPanel();
    // Who wakes up after a long sleep still hears what came meanwhile.
    frames_.after(call->timer, answerTimeout - wakingTime, [this, weak] {
        if (const auto late = weak.lock())
            frames_.after(late->timer, wakingTime, [this, weak] { limitReached(weak.lock()); });
    });
}

void Net::hear(rt::Scope& scope, const Descriptor& type, Answered heard, std::optional<int> command) {
    const int code = commandOf(CommandTable::answerIds(type), command, type);
    const auto handler = [this, code, heard = std::move(heard)](const Message& message) {
        const ProtocolManager::BackgroundRequests unasked(!isAwaited(code));
        heard(message);
    };
    scope.add(protocol_.addHandler(code, ProtocolManager::Handler::of(handler)));
}

// Whether the player waits for such a message; otherwise it comes by itself.
bool Net::isAwaited(int code) {
    return std::ranges::any_of(lines_[code].calls.calls(),
                               [](const auto& call) { return !static_cast<const Call&>(*call).unasked; });
}

void Net::take(int code, const Message& message) {
    Line& line = lines_[code];
    const auto answered = line.calls.take(message);
    line.settling.end();
    // Only the clock releases held answers. It must not stop for them.
    const auto updateOutside = [this, code] {
        const PendingCalls& calls = lines_[code].calls;
        for (const auto& place : calls.calls()) {
            Call::Held& held = static_cast<Call&>(*place).held;
            if (held.answered) held.outside = calls.holdsAnswers() ? nullptr : frames_.beginExternalWork();
        }
    };
    updateOutside();
    if (line.calls.holdsAnswers())
        frames_.after(line.settling, PendingCalls::settleTime, [this, code, updateOutside] {
            const auto settled = lines_[code].calls.settle();
            updateOutside();
            deliver(settled);
        });
    deliver(answered);
}

void Net::deliver(const std::vector<PendingCalls::Answered>& answers) {
    for (const auto& [place, message] : answers)
        rt::guarded([&] {
            auto& call = static_cast<Call&>(*place);
            const Call::Held held = std::exchange(call.held, {});
            const ProtocolManager::BackgroundRequests unasked(call.unasked);
            if (const int errCode = errCodeOf(*message); errCode != 0 && errCode != call.result) {
                if (held.errorBox) protocol_.host().showErrorMsgBox(errCode);
                if (held.failed) held.failed({CallFailure::Kind::Refused, errCode, message.get()});
            } else if (held.answered) {
                held.answered(*message);
            } else if (const Answered late = std::exchange(call.late, nullptr)) {
                late(*message);
            }
        });
}

void Net::limitReached(const std::shared_ptr<Call>& call) {
    if (protocol_.sockets().hasQueuedPackages()) {  // its answer may be among them
        frames_.next(call->timer, [this, weak = std::weak_ptr(call)] { limitReached(weak.lock()); });
        return;
    }
    deliver(lines_[call->code].calls.settle());
    if (!lines_[call->code].calls.timeOut(*call)) return;
    rt::logWarning("no answer came on command {}", call->code);
    protocol_.host().answerTimedOut();
    if (call->held.errorBox) protocol_.host().showTimeoutMessage();
    fail(*call, CallFailure::Kind::NoAnswer);
}

void Net::fail(Call& call, CallFailure::Kind kind) {
    Call::Held held = std::exchange(call.held, {});
    held.waitingPanel.reset();  // whoever asks again puts up his own
    const ProtocolManager::BackgroundRequests unasked(call.unasked);
    if (held.failed) rt::guarded([&] { held.failed({kind}); });
}

void Net::endAll() {
    for (auto& [code, line] : std::exchange(lines_, {})) {
        deliver(line.calls.settle());
        for (const auto& call : line.calls.calls()) fail(static_cast<Call&>(*call), CallFailure::Kind::Disconnected);
    }
}

}  // namespace korvale
