#include "protocol/Net.h"

#include "protocol/CommandTable.h"
#include "runtime/base/Contains.h"

#include "options.pb.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace korvale {

using google::protobuf::Descriptor;

namespace {

constexpr rt::Millis resumeTime{500};

int commandOf(const std::vector<int>& ids, std::optional<int> given, const Descriptor& type) {
    if (!given && ids.size() == 1) return ids.front();
    if (given && rt::contains(ids, *given)) return *given;
    throw std::logic_error(type.name() +
                           (ids.empty() ? " has no command" : " has several commands, so one must be given"));
}

int errCodeOf(const Message& answer) {
    const auto* field = answer.GetDescriptor()->FindFieldByName("err_code");
    return field ? answer.GetReflection()->GetInt32(answer, field) : 0;
}

}  // namespace

// When its scope ends, a call releases its callbacks but stays pending, because its answer will still arrive.
struct Net::Call final : PendingCalls::Call, rt::Cancellable {
    struct Held {
        Answered answered;
        std::function<void(const CallFailure&)> failed;
        bool errorBox = false;
        std::shared_ptr<void> externalWork, waitingPanel;
    };
    void cancel() override { held = {}, late = nullptr, repeat = nullptr; }

    int code = 0, acceptedErrCode = 0;
    bool inBackground = false;
    Held held;
    Answered late;
    std::function<void()> repeat;  // sends the request again after a timeout
    rt::Scope timer;
};

Net::Net(ProtocolManager& protocol, rt::Frames& frames) : protocol_(protocol), frames_(frames) {
    protocol_.arrived.connect(scope_, [this](int code) { lines_[code].calls.beginAnswer(); });
    protocol_.handled.connect(scope_, [this](int code, const Message& message) { onMessage(code, message); });
    protocol_.sockets().ended.connect(scope_, [this] { endAll(); });
}

bool isRetried(const Message& request) {
    return request.GetDescriptor()->options().GetExtension(wire::retried);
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
    call->acceptedErrCode = options.acceptedErrCode;
    call->inBackground = protocol_.isInBackground();
    call->request.reset(request.New());
    call->request->CopyFrom(request);
    if (isRetried(request)) {
        call->repeat = [this, &scope, &answer, sent = std::weak_ptr(call), answered, options]() mutable {
            const auto lost = sent.lock();
            options.errorBox = false;
            lost->late = nullptr;
            const ProtocolManager::BackgroundRequests inBackground;
            begin(scope, *lost->request, answer, answered, options);
        };
        options.onLateAnswer = answered;
    }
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
    // Two timers instead of one: after the device was suspended, answers that have already arrived are handled before
    // the call times out.
    frames_.after(call->timer, answerTimeout - resumeTime, [this, weak] {
        if (const auto late = weak.lock())
            frames_.after(late->timer, resumeTime, [this, weak] { onTimeout(weak.lock()); });
    });
}

void Net::listen(rt::Scope& scope, const Descriptor& type, Answered listener, std::optional<int> command) {
    const int code = commandOf(CommandTable::answerIds(type), command, type);
    const auto handler = [this, code, listener = std::move(listener)](const Message& message) {
        const ProtocolManager::BackgroundRequests inBackground(!isAwaited(code));
        listener(message);
    };
    scope.add(protocol_.addHandler(code, ProtocolManager::Handler::of(handler)));
}

// Whether the player is waiting for such a message. Otherwise it counts as background work.
bool Net::isAwaited(int code) {
    return std::ranges::any_of(lines_[code].calls.calls(),
                               [](const auto& call) { return !static_cast<const Call&>(*call).inBackground; });
}

void Net::onMessage(int code, const Message& message) {
    Line& line = lines_[code];
    const auto answered = line.calls.assign(message);
    line.settling.end();
    // A timer releases queued answers. Simulated clocks would never reach it if they waited for these calls.
    const auto updateExternalWork = [this, code] {
        const PendingCalls& calls = lines_[code].calls;
        for (const auto& pending : calls.calls()) {
            Call::Held& held = static_cast<Call&>(*pending).held;
            if (held.answered) held.externalWork = calls.hasQueuedAnswers() ? nullptr : frames_.beginExternalWork();
        }
    };
    updateExternalWork();
    if (line.calls.hasQueuedAnswers())
        frames_.after(line.settling, PendingCalls::settleTime, [this, code, updateExternalWork] {
            const auto settled = lines_[code].calls.assignQueued();
            updateExternalWork();
            deliver(settled);
        });
    deliver(answered);
}

void Net::deliver(const std::vector<PendingCalls::Answered>& answers) {
    for (const auto& [pending, message] : answers)
        rt::guarded([&] {
            auto& call = static_cast<Call&>(*pending);
            const Call::Held held = std::exchange(call.held, {});
            call.repeat = nullptr;
            const ProtocolManager::BackgroundRequests inBackground(call.inBackground);
            if (const int errCode = errCodeOf(*message); errCode != 0 && errCode != call.acceptedErrCode) {
                if (held.errorBox) protocol_.host().showErrorMsgBox(errCode);
                if (held.failed) held.failed({CallFailure::Kind::Refused, errCode, message.get()});
            } else if (held.answered) {
                held.answered(*message);
            } else if (const Answered late = std::exchange(call.late, nullptr)) {
                late(*message);
            }
        });
}

void Net::onTimeout(const std::shared_ptr<Call>& call) {
    if (protocol_.sockets().hasQueuedPackages()) {  // its answer may be among them
        frames_.next(call->timer, [this, weak = std::weak_ptr(call)] { onTimeout(weak.lock()); });
        return;
    }
    deliver(lines_[call->code].calls.assignQueued());
    if (!lines_[call->code].calls.timeOut(*call)) return;
    rt::logWarning("command {} timed out", call->code);
    protocol_.host().answerTimedOut();
    if (call->held.errorBox) protocol_.host().showTimeoutMessage();
    fail(*call, CallFailure::Kind::NoAnswer);
    if (call->repeat)
        frames_.after(call->timer, retryDelay, [weak = std::weak_ptr(call)] {
            const auto lost = weak.lock();
            if (const auto repeat = std::exchange(lost->repeat, nullptr)) repeat();
        });
}

void Net::fail(Call& call, CallFailure::Kind kind) {
    Call::Held held = std::exchange(call.held, {});
    held.waitingPanel.reset();  // a retry shows its own
    const ProtocolManager::BackgroundRequests inBackground(call.inBackground);
    if (held.failed) rt::guarded([&] { held.failed({kind}); });
}

void Net::endAll() {
    for (auto& [code, line] : std::exchange(lines_, {})) {
        deliver(line.calls.assignQueued());
        for (const auto& call : line.calls.calls()) fail(static_cast<Call&>(*call), CallFailure::Kind::Disconnected);
    }
}

}  // namespace korvale
