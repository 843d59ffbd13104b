#include "protocol/Net.h"

#include "protocol/CommandTable.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace korvale {

using google::protobuf::Descriptor;

namespace {

int commandOf(const std::vector<int>& ids, std::optional<int> said, const Descriptor& type) {
    if (!said && ids.size() == 1) return ids.front();
    if (said && std::ranges::find(ids, *said) != ids.end()) return *said;
    throw std::logic_error(type.name() + (ids.empty() ? " has no command" : " needs to be told which command"));
}

int errCodeOf(const Message& answer) {
    const auto* field = answer.GetDescriptor()->FindFieldByName("err_code");
    return field ? answer.GetReflection()->GetInt32(answer, field) : 0;
}

}  // namespace

// When its scope ends, a call lets go what it holds but keeps its place: its answer is still to come.
struct Net::Call final : rt::Link {
    void cut() override { answered = nullptr, failed = nullptr, errorBox = false, outside.reset(); }

    int code = 0;
    Answered answered;
    std::function<void(const CallFailure&)> failed;
    bool errorBox = true;
    std::shared_ptr<void> outside;
    rt::Scope timer;
};

Net::Net(ProtocolManager& protocol, rt::Frames& frames) : protocol_(protocol), frames_(frames) {
    protocol_.handled.connect(scope_, [this](int code, const Message& message) { deliver(code, message); });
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
    call->answered = std::move(answered);
    call->failed = std::move(options.failed);
    call->errorBox = options.errorBox;
    call->outside = frames_.awaitOutside();
    scope.add(call);
    waiting_[call->code].push_back(call);
    const auto kind = sent ? CallFailure::Kind::NoAnswer : CallFailure::Kind::Disconnected;
    frames_.after(call->timer, sent ? answerLimit : rt::Millis{0}, [this, kind, weak = std::weak_ptr(call)] {
        if (const auto silent = weak.lock()) end(silent, kind);
    });
}

void Net::hear(rt::Scope& scope, const Descriptor& type, Answered heard, std::optional<int> command) {
    const int code = commandOf(CommandTable::answerIds(type), command, type);
    scope.add(protocol_.addHandler(code, ProtocolManager::Handler::of(std::move(heard))));
}

void Net::deliver(int code, const Message& message) {
    auto& calls = waiting_[code];
    if (calls.empty()) return;
    const std::shared_ptr<Call> call = std::move(calls.front());
    calls.pop_front();
    const Answered answered = std::exchange(call->answered, nullptr);
    const auto failed = std::exchange(call->failed, nullptr);
    const int errCode = errCodeOf(message);
    if (errCode == 0) {
        if (answered) answered(message);
        return;
    }
    if (call->errorBox) protocol_.host().showErrorMsgBox(errCode);
    if (failed) failed({CallFailure::Kind::Refused, errCode, &message});
}

void Net::end(const std::shared_ptr<Call>& call, CallFailure::Kind kind) {
    std::erase(waiting_[call->code], call);
    if (kind == CallFailure::Kind::NoAnswer) {
        rt::logWarning("no answer came on command {}", call->code);
        if (call->errorBox) protocol_.host().tellNoAnswer();
    }
    call->answered = nullptr;
    if (const auto failed = std::exchange(call->failed, nullptr)) rt::guarded([&] { failed({kind}); });
}

void Net::endAll() {
    for (const auto& [code, calls] : std::exchange(waiting_, {}))
        for (const auto& call : calls) end(call, CallFailure::Kind::Disconnected);
}

}  // namespace korvale
