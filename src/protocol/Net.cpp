/*
 * Follows requests from begin() to their end: an answer, a refusal with an error code, or a
 * failure. transmit() sends a request and adds a Sending to the line of its answer's command;
 * onMessage() has arriving messages assigned to these sendings, and deliver() runs the callbacks.
 * Meanwhile a timer for each request raises its age, and check() decides what a long wait leads
 * to: loads are sent again, while changes to the account ask for a snapshot. accountVersion_
 * counts the changes sent, which shows whether a load's answer is outdated.
 */
#include "protocol/Net.h"

#include "protocol/CommandTable.h"
#include "runtime/base/Contains.h"

#include "account.pb.h"
#include "options.pb.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace korvale {

using google::protobuf::Descriptor;

namespace {

constexpr rt::Millis checkInterval{5000};  // all limits are multiples of it

// Without a given id, the type must have exactly one. With ids 5 and 6, a given 6 returns 6, while
// no id or a 7 throws.
int commandOf(const std::vector<int>& ids, std::optional<int> given, const Descriptor& type) {
    if (!given && ids.size() == 1) return ids.front();
    if (given && rt::contains(ids, *given)) return *given;
    throw std::logic_error(type.name() +
                           (ids.empty() ? " has no command" : " has several commands, so one must be given"));
}

// An answer without such a field counts as a success, like one with 0.
int errCodeOf(const Message& answer) {
    const auto* field = answer.GetDescriptor()->FindFieldByName("err_code");
    return field ? answer.GetReflection()->GetInt32(answer, field) : 0;
}

}  // namespace

// The callbacks of one call(), and what the player sees meanwhile.
struct Net::Caller final : rt::Cancellable {
    // The caller stays in its request's list and only loses its callbacks and handles. The request
    // itself goes on.
    void cancel() override {
        answered = nullptr, failed = nullptr, isAwaited = false;
        externalWork = waitingPanel = nullptr;
    }
    bool isCancelled() const { return !answered; }

    Answered answered;
    std::function<void(const CallFailure&)> failed;
    bool errorBox = true, inBackground = false;
    bool isAwaited = false;  // the player waits for the answer
    int acceptedErrCode = 0;
    std::shared_ptr<void> externalWork, waitingPanel;
};

// A request without an outcome. It stays pending when the scopes of its callers end, because it may still change the
// account.
struct Net::Request {
    // A request is either a load, which may be sent twice, or a change, which isn't repeated here
    // because it may already have taken effect.
    bool changesAccount() const { return !isRetried(*message); }

    std::shared_ptr<const Message> message;
    int command = 0, answerCode = 0;
    // Several if equal loads were joined by begin().
    std::vector<std::shared_ptr<Caller>> callers;
    int accountVersion = 0;  // answers for older versions are outdated
    rt::Millis age{0};       // since it was last sent, while the device was awake
    rt::Millis pause = firstRetryPause;
    std::weak_ptr<Sending> sending;  // the last one
    rt::Scope timer;
};

// One transmission of a request.
struct Net::Sending final : PendingCalls::Transmission {
    std::weak_ptr<Request> owner;  // empty after the request has ended
    bool changesAccount = false, isLate = false;
};

Net::Net(ProtocolManager& protocol, rt::Frames& frames) : protocol_(protocol), frames_(frames) {
    protocol_.arrived.connect(scope_, [this](int code) { lines_[code].calls.beginAnswer(); });
    protocol_.handled.connect(scope_, [this](int code, const Message& message) { onMessage(code, message); });
    protocol_.sockets().ended.connect(scope_, [this] { endAll(); });
}

// Separates loads from changes. Loads are shared between equal calls, sent again after a timeout,
// and leave accountVersion_ as it is.
bool isRetried(const Message& request) {
    const Descriptor& type = *request.GetDescriptor();
    // This request reads the guide's flags if its value is 0, and writes them otherwise.
    if (&type == wire::OneTimeReqMsg::descriptor()) return static_cast<const wire::OneTimeReqMsg&>(request).msg() == 0;
    return type.options().GetExtension(wire::retried);
}

// Creates no Request, so there is no timer, no callback and no report of a failed transmission. A
// type with several commands throws, since none can be given here.
void Net::send(const Message& request) {
    const Descriptor& type = *request.GetDescriptor();
    protocol_.sendMessage(commandOf(CommandTable::requestIds(type), {}, type), request);
}

void Net::begin(rt::Scope& scope, const Message& message, const Descriptor& answer, Answered answered,
                CallOptions options) {
    const CommandTable& table = CommandTable::instance();
    const Descriptor& type = *message.GetDescriptor();
    const int code = commandOf(CommandTable::requestIds(type), options.command, type);
    const std::optional<int> answerCode = table.answerTo(code);
    // Wrong pairs of types throw before anything is sent. Generated types have one descriptor
    // each, so comparing addresses is enough.
    if (!answerCode || table.answers().at(*answerCode)->GetDescriptor() != &answer)
        throw std::logic_error(type.name() + " is not answered by " + answer.name());

    // Only loads are joined. Two equal changes, such as buying the same item twice, must both
    // reach the server.
    RequestPtr request = isRetried(message) ? findSame(code, message) : nullptr;
    const auto pending = request ? request->sending.lock() : nullptr;
    if (!request) {
        request = std::make_shared<Request>();
        // The request may be sent again long after the caller's message is gone, so it needs its
        // own copy.
        const std::shared_ptr<Message> copy(message.New());
        copy->CopyFrom(message);
        request->message = copy;
        request->command = code;
        request->answerCode = *answerCode;
    }
    // A joined load uses the transmission under way unless that is late or a change was sent after
    // it. For example, a load sent at version 3 is followed by a change, which makes it 4. An
    // equal load now transmits again, and deliver() skips the answer to the first transmission.
    if (!pending || pending->isLate || pending->accountVersion != accountVersion_) transmit(request);

    const auto caller = std::make_shared<Caller>();
    caller->answered = std::move(answered);
    caller->failed = std::move(options.failed);
    caller->errorBox = options.errorBox;
    caller->inBackground = protocol_.isInBackground();
    caller->isAwaited = !caller->inBackground && !ProtocolManager::noWaitCodes.contains(code);
    caller->acceptedErrCode = options.acceptedErrCode;
    caller->externalWork = frames_.beginExternalWork();
    // `sending` is empty if the transmission failed, and then no panel opens.
    if (request->sending.lock() && protocol_.showsWaiting(code)) caller->waitingPanel = protocol_.host().waitingPanel();
    scope.add(caller);
    request->callers.push_back(caller);
    if (!rt::contains(open_, request)) open_.push_back(request);
}

// Compares the encoded contents. The partial variant is needed because required fields may be
// unset.
Net::RequestPtr Net::findSame(int command, const Message& message) const {
    const std::string bytes = message.SerializePartialAsString();
    const auto same = std::ranges::find_if(open_, [&](const RequestPtr& request) {
        return request->command == command && request->message->SerializePartialAsString() == bytes;
    });
    return same == open_.end() ? nullptr : *same;
}

void Net::transmit(const RequestPtr& request) {
    // Ends the previous round of checks, so that a request has one timer at a time and its age
    // counts from this transmission.
    request->timer.end();
    request->age = {};
    request->sending.reset();
    if (!protocol_.sendMessage(request->command, *request->message)) {
        // The failure is reported from a timer because begin() adds the caller only after this
        // method has returned. The timer belongs to the request and ends with it.
        frames_.after(request->timer, rt::Millis{0},
                      [this, weak = std::weak_ptr(request)] { fail(weak.lock(), CallFailure::Kind::Disconnected); });
        return;
    }
    // Raised before it is copied, so a change carries the new number itself and loads sent earlier
    // have a lower one.
    if (request->changesAccount()) ++accountVersion_;
    request->accountVersion = accountVersion_;
    const auto sending = std::make_shared<Sending>();
    sending->request = request->message;
    sending->accountVersion = accountVersion_;
    sending->owner = request;
    sending->changesAccount = request->changesAccount();
    lines_[request->answerCode].calls.add(sending);
    request->sending = sending;
    scheduleCheck(request);
}

// A check that runs a full interval late doesn't count: planned at 0 s, it is due at 5 s, still
// counts at 9 s, but no longer at 10 s.
void Net::scheduleCheck(const RequestPtr& request) {
    const rt::Nanos due = frames_.clock().now() + checkInterval;
    frames_.after(request->timer, checkInterval, [this, weak = std::weak_ptr(request), due] {
        const RequestPtr waiting = weak.lock();
        // Answers that have already arrived are handled first. Time during which the device was suspended doesn't
        // count.
        const bool counts = !protocol_.sockets().hasQueuedPackages() && frames_.clock().now() < due + checkInterval;
        if (counts) waiting->age += checkInterval;
        // The next check is planned before check() runs, because that may close or retransmit the
        // request and must then be able to end this timer too.
        scheduleCheck(waiting);
        renewWaitingPanels(*waiting);
        if (counts) check(waiting);
    });
}

void Net::check(const RequestPtr& request) {
    // The age grows in steps of checkInterval, so it meets this limit exactly and the block runs
    // once per transmission.
    if (request->age == answerTimeout) {
        const auto sending = request->sending.lock();
        // Keeps begin() from joining this transmission.
        if (sending && lines_[request->answerCode].calls.markLate(*sending)) sending->isLate = true;
        rt::logWarning("command {} has no answer yet", request->command);
        for (const auto& caller : request->callers) caller->externalWork.reset();
    }
    // Without a listener nobody can fetch a snapshot, so waiting longer has no use, and loads fail
    // here as well instead of being sent again.
    if (request->age >= answerTimeout && !snapshotNeeded.hasListeners())
        return fail(request, CallFailure::Kind::NoAnswer);
    request->changesAccount() ? checkChange(request) : checkLoad(request);
}

// The panel closes by itself ten seconds after the last request for it. There was none if the log-in panel was shown.
void Net::renewWaitingPanels(const Request& request) {
    // Runs at every check, five seconds apart, and so renews a panel before its time is over.
    for (const auto& caller : request.callers)
        if (caller->waitingPanel || (caller->isAwaited && request.changesAccount() && !protocol_.is_loginPanel))
            caller->waitingPanel = protocol_.host().waitingPanel();
}

void Net::checkChange(const RequestPtr& request) {
    // Emitted once per request. Those still open when the listener has its snapshot can be ended
    // with endUnanswered().
    if (request->age == snapshotDelay) snapshotNeeded.emit();
    if (request->age >= snapshotDelay + maxSnapshotWait && isPlayerWaitingForSnapshot()) protocol_.sockets().close();
}

void Net::checkLoad(const RequestPtr& request) {
    if (request->age < answerTimeout) return;
    // Cancelled callers are dropped only here. If none is left, the load ends without any
    // callback.
    std::erase_if(request->callers, [](const auto& caller) { return caller->isCancelled(); });
    if (request->callers.empty()) return void(close(*request));
    for (const auto& caller : request->callers) {
        // The exchange makes the message appear once per caller, although this loop runs at each
        // later check too.
        if (std::exchange(caller->isAwaited, false)) protocol_.host().showTimeoutMessage();
        caller->waitingPanel.reset();
        caller->inBackground = true;
    }
    // The first repetition comes firstRetryPause after the timeout. The pause then doubles up to
    // maxRetryPause, and since transmit() resets the age, the next one comes after answerTimeout
    // plus twice firstRetryPause.
    if (request->age < answerTimeout + request->pause) return;
    request->pause = std::min(request->pause * 2, maxRetryPause);
    // check() released this at the timeout; the new transmission is waited for again.
    for (const auto& caller : request->callers) caller->externalWork = frames_.beginExternalWork();
    transmit(request);
}

bool Net::isChangingAccount() const {
    // Older changes don't count, as they have already asked for a snapshot.
    return std::ranges::any_of(
        open_, [](const RequestPtr& request) { return request->changesAccount() && request->age < snapshotDelay; });
}

bool Net::isPlayerWaitingForSnapshot() const {
    return std::ranges::any_of(open_, [](const RequestPtr& request) {
        return request->changesAccount() && request->age >= snapshotDelay &&
               rt::contains(request->callers, true, [](const auto& caller) { return caller->isAwaited; });
    });
}

void Net::endUnanswered() {
    // Works on a copy, because fail() removes requests from open_ and its callbacks may begin new
    // ones.
    for (const RequestPtr& request : std::vector(open_))
        if (request->changesAccount() && request->age >= snapshotDelay) fail(request, CallFailure::Kind::NoAnswer);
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
    return std::ranges::any_of(open_, [code](const RequestPtr& request) {
        return request->answerCode == code &&
               std::ranges::any_of(request->callers, [](const auto& caller) { return !caller->inBackground; });
    });
}

void Net::onMessage(int code, const Message& message) {
    Line& line = lines_[code];
    const auto answered = line.calls.assign(message);
    // Each new message for the command restarts the wait for the queued answers.
    line.settling.end();
    updateExternalWork(code);
    if (line.calls.hasQueuedAnswers())
        frames_.after(line.settling, PendingCalls::settleTime, [this, code] {
            const auto settled = lines_[code].calls.assignQueued();
            updateExternalWork(code);
            deliver(settled);
        });
    // Comes last, because the callbacks may begin calls or end the connection, after which `line`
    // might no longer be valid.
    deliver(answered);
}

// A timer releases queued answers. Simulated clocks would never reach it if they waited for these calls.
void Net::updateExternalWork(int code) {
    const bool isSettling = lines_[code].calls.hasQueuedAnswers();
    for (const RequestPtr& request : open_) {
        // Past the timeout, check() has released the work, and it must not begin again here.
        if (request->answerCode != code || request->age >= answerTimeout) continue;
        for (const auto& caller : request->callers)
            if (!caller->isCancelled()) caller->externalWork = isSettling ? nullptr : frames_.beginExternalWork();
    }
}

void Net::deliver(const std::vector<PendingCalls::Assignment>& answers) {
    for (const auto& [pending, message] : answers) {
        const auto& sending = static_cast<const Sending&>(*pending);
        const RequestPtr request = sending.owner.lock();
        // The request ended before its answer came. That matters only for a change, as the account
        // may now differ from what the callers were told; a late load is dropped.
        if (!request || !rt::contains(open_, request)) {
            if (sending.changesAccount) answeredTooLate.emit();
            continue;
        }
        if (sending.accountVersion < request->accountVersion) continue;  // a newer answer will follow
        // Closed before the callbacks run, so a callback that asks for the same load gets a new
        // request instead of joining this one.
        for (const auto& caller : close(*request))
            rt::guarded([&, &message = message] {
                // Empties the shared caller, so a callback may end its scope without destroying
                // what is running. The panel and the external work in `held` last until the
                // callback has returned.
                const Caller held = std::exchange(*caller, {});
                const ProtocolManager::BackgroundRequests inBackground(held.inBackground);
                // With an accepted code of 12, an answer with 12 goes to `answered` like one with
                // 0, and 13 is a refusal.
                if (const int errCode = errCodeOf(*message); errCode != 0 && errCode != held.acceptedErrCode) {
                    rt::logWarning("command {} refused with error {}", request->command, errCode);
                    if (held.errorBox) protocol_.host().showErrorMsgBox(errCode);
                    if (held.failed) held.failed({CallFailure::Kind::Refused, errCode, message.get()});
                } else if (held.answered) {
                    held.answered(*message);
                }
            });
    }
}

// Ends a request and returns its callers.
std::vector<std::shared_ptr<Net::Caller>> Net::close(Request& request) {
    // Whoever calls this must hold the request, since open_ may have the last other pointer to it.
    // A second call returns no callers, so nobody is told twice.
    request.timer.end();
    auto callers = std::exchange(request.callers, {});
    std::erase_if(open_, [&](const RequestPtr& other) { return other.get() == &request; });
    return callers;
}

void Net::fail(const RequestPtr& request, CallFailure::Kind kind) {
    for (const auto& caller : close(*request))
        rt::guarded([&] {
            Caller held = std::exchange(*caller, {});
            held.waitingPanel.reset();
            // Not shown again if checkLoad() has already done so, because that clears isAwaited.
            if (held.isAwaited && kind == CallFailure::Kind::NoAnswer) protocol_.host().showTimeoutMessage();
            const ProtocolManager::BackgroundRequests inBackground(held.inBackground);
            if (held.failed) held.failed({kind});
        });
}

void Net::endAll() {
    // Answers that were still queued arrived before the end, so they are delivered before the
    // remaining requests fail. The exchange leaves lines_ empty, so calls begun in callbacks don't
    // alter the map in this loop.
    for (auto& [code, line] : std::exchange(lines_, {})) deliver(line.calls.assignQueued());
    // A request that an earlier callback closed is still in the copy, but has no callers left to
    // tell.
    for (const RequestPtr& request : std::vector(open_)) fail(request, CallFailure::Kind::Disconnected);
}

}  // namespace korvale
