#include "protocol/Net.h"
#include "protocol/TestServer.h"

#include "account.pb.h"
#include "match.pb.h"
#include "shop.pb.h"
#include "team.pb.h"

#include <gmock/gmock.h>
#include <google/protobuf/util/message_differencer.h>

namespace korvale {
namespace {

using testing::ElementsAre;
using namespace std::chrono_literals;

struct NetTest : ConnectedTest {
    std::vector<std::string> ends;

    wire::SignReqMsg request;
    auto writes(const std::string& name) {
        return [this, name](const wire::SignRspMsg&) { ends.push_back(name); };
    }
    CallOptions writesFailure(const std::string& name) {
        return {.failed = [this, name](const CallFailure& f) {
            ends.push_back(fmt::format("{}: {} {}", name, int(f.kind), f.errCode));
        }};
    }
    void answer(int errCode = 0) {
        wire::SignRspMsg answer;
        answer.set_err_code(errCode);
        peer.send(28, std::move(answer));
    }
    bool ended(std::size_t count) {
        return until([&] { return ends.size() == count; });
    }
};

TEST_F(NetTest, TheOldestCallGetsTheAnswer) {
    rt::Scope shortLived;
    net.call(scope, request, writes("first"));
    net.call(shortLived, request, writes("gone"));
    net.call(scope, request, writes("third"));
    shortLived.end();
    net.on<wire::SignRspMsg>(scope, [this](auto&) { ends.push_back("heard"); });
    for (int i = 0; i < 3; ++i) answer();
    EXPECT_TRUE(ended(5));
    EXPECT_THAT(ends, ElementsAre("heard", "first", "heard", "heard", "third"));
}

TEST_F(NetTest, RefusalsAreShownUnlessTheErrorBoxIsOff) {
    net.call(scope, request, writes("done"), writesFailure("shown"));
    CallOptions silent = writesFailure("silent");
    silent.errorBox = false;
    net.call(scope, request, writes("done"), silent);
    CallOptions result = writesFailure("refused");
    result.acceptedErrCode = 19;
    net.call(scope, request, writes("result"), result);
    answer(17);
    answer(18);
    answer(19);
    EXPECT_TRUE(ended(3));
    EXPECT_THAT(ends, ElementsAre("shown: 0 17", "silent: 0 18", "result"));
    EXPECT_THAT(host.boxes, ElementsAre("17"));
}

TEST_F(NetTest, LateAnswersAreHandledByTheCallThatTimedOut) {
    CallOptions options = writesFailure("failed");
    options.onLateAnswer = [this](const Message&) { ends.push_back("late answer"); };
    net.call(scope, request, writes("done"), options);
    clock.leap += 10s;
    EXPECT_TRUE(ended(1));
    answer();
    EXPECT_TRUE(ended(2));
    EXPECT_THAT(ends, ElementsAre("failed: 1 0", "late answer"));
}

TEST_F(NetTest, RequestsOfListsAreRepeatedUntilThereIsAnAnswer) {
    int asked = 0;
    peer.received = [&](PackageIn&) { ++asked; };
    const auto call = [this](rt::Scope& owner) {
        net.call(
            owner, wire::RankRecordReqMsg(), [this](const wire::RankRecordRspMsg&) { ends.push_back("done"); },
            writesFailure("failed"));
    };
    rt::Scope closed;
    call(closed);
    call(scope);
    EXPECT_TRUE(until([&] { return asked == 2; }));
    clock.leap += 10s;
    EXPECT_TRUE(ended(2));
    closed.end();
    clock.leap += retryDelay;
    EXPECT_TRUE(until([&] { return asked == 3; }));
    clock.leap += 10s;
    EXPECT_TRUE(ended(3));
    clock.leap += retryDelay;
    EXPECT_TRUE(until([&] { return asked == 4; }));
    wire::RankRecordRspMsg refusal;
    refusal.set_err_code(17);
    peer.send(24, std::move(refusal));
    EXPECT_TRUE(ended(4));
    clock.leap += 30s;
    for (int i = 0; i < 3; ++i) frames.step();
    EXPECT_EQ(asked, 4) << "an error code ends the repetition";
    EXPECT_THAT(ends, ElementsAre("failed: 1 0", "failed: 1 0", "failed: 1 0", "failed: 0 17"));
}

// Simulated clocks stop during external work, so that the timer for queued answers would never run.
TEST_F(NetTest, QueuedAnswersDontCountAsExternalWork) {
    net.call(scope, request, writes("silent"), writesFailure("failed"));
    clock.leap += 10s;
    EXPECT_TRUE(ended(1));

    std::vector<bool> awaits;
    protocol.handled.connect(scope, [&](int, const Message&) { awaits.push_back(frames.hasExternalWork()); });
    for (const char* name : {"second", "third"}) {
        request.set_date(request.date() + 1);
        net.call(scope, request, writes(name));
    }
    EXPECT_TRUE(frames.hasExternalWork());
    answer();
    EXPECT_TRUE(until([&] { return !awaits.empty(); }));
    EXPECT_THAT(ends, ElementsAre("failed: 1 0"));
    EXPECT_THAT(awaits, ElementsAre(false));

    clock.leap += 1s;
    EXPECT_TRUE(ended(2));
    EXPECT_THAT(ends, ElementsAre("failed: 1 0", "second"));
    EXPECT_TRUE(frames.hasExternalWork());  // for the third call
}

TEST_F(NetTest, QueuedAnswersPreventTheTimeout) {
    int asked = 0;
    peer.received = [&](PackageIn&) { ++asked; };
    net.call(scope, request, writes("done"), writesFailure("failed"));
    EXPECT_TRUE(until([&] { return asked == 1; }));
    frames.setRate(0);
    answer();
    EXPECT_TRUE(until([&] { return sockets.hasQueuedPackages(); }));
    clock.leap += 15s;
    for (int i = 0; i < 3; ++i) frames.step();
    clock.leap += 1s;
    frames.step();
    frames.setRate(1000);
    EXPECT_TRUE(ended(1));
    EXPECT_THAT(ends, ElementsAre("done"));
}

TEST_F(NetTest, CallsMadeInAHandlerWaitForTheNextAnswer) {
    rt::Scope first;
    net.on<wire::SignRspMsg>(first, [&](auto&) {
        first.end();
        ends.push_back("heard");
        net.call(scope, request, writes("asked again"));
    });
    answer();
    EXPECT_TRUE(ended(1));
    answer();
    EXPECT_TRUE(ended(2));
    EXPECT_THAT(ends, ElementsAre("heard", "asked again"));
}

TEST_F(NetTest, CallsShowTheWaitingPanelUntilTheyEnd) {
    net.call(scope, request, writes("done"));
    net.call(scope, wire::UserGuideReqMsg(), [](const wire::UserGuideRspMsg&) {});
    EXPECT_EQ(host.waiting, 1) << "some requests show no waiting panel";
    net.on<wire::ObtainRspMsg>(scope, [this](auto&) { ends.push_back("push"); });
    peer.send(CommandTable::answerIds(*wire::ObtainRspMsg::descriptor()).front(), wire::ObtainRspMsg());
    EXPECT_TRUE(ended(1));
    EXPECT_EQ(host.waiting, 1) << "other messages don't hide the panel";
    answer();
    EXPECT_TRUE(ended(2));
    EXPECT_EQ(host.waiting, 0);

    net.call(scope, request, writes("late"));
    clock.leap += 10s;
    EXPECT_TRUE(until([&] { return host.waiting == 0; }));
    protocol.is_loginPanel = true;
    net.call(scope, request, writes("at start"));
    EXPECT_EQ(host.waiting, 0);
}

// Each answer or push causes another request. It only shows the waiting panel if the player waited for the first one.
TEST_F(NetTest, BackgroundRequestsShowNoWaitingPanel) {
    const auto asksMore = [this](const auto&) {
        net.call(scope, wire::MissionReqMsg(), [](const wire::MissionRspMsg&) {});
        ends.push_back(fmt::format("waits: {}", host.waiting));
    };
    {
        const ProtocolManager::BackgroundRequests inBackground;
        net.call(scope, request, [asksMore](const wire::SignRspMsg& answer) { asksMore(answer); });
    }
    answer();
    EXPECT_TRUE(ended(1));
    net.on<wire::ObtainRspMsg>(scope, asksMore);
    peer.send(CommandTable::answerIds(*wire::ObtainRspMsg::descriptor()).front(), wire::ObtainRspMsg());
    EXPECT_TRUE(ended(2));
    net.on<wire::SignRspMsg>(scope, asksMore);
    net.call(scope, request, writes("done"));
    answer();
    EXPECT_TRUE(ended(4));
    EXPECT_THAT(ends, ElementsAre("waits: 0", "waits: 0", "waits: 2", "done"));
}

TEST_F(NetTest, EveryCallEndsAndReleasesItsCallbacks) {
    const auto held = std::make_shared<int>();
    const auto call = [&](rt::Scope& in, const std::string& name) {
        net.call(
            in, request, [held](const wire::SignRspMsg&) {}, writesFailure(name));
    };
    call(scope, "unanswered");
    clock.leap += 10s;
    EXPECT_TRUE(ended(1));

    call(scope, "cut off");
    peer.hangUp();
    EXPECT_TRUE(ended(2));
    call(scope, "not sent");
    EXPECT_TRUE(ended(3));
    EXPECT_THAT(ends, ElementsAre("unanswered: 1 0", "cut off: 2 0", "not sent: 2 0"));

    connect();
    {
        rt::Scope shortLived;
        call(shortLived, "scope");
        EXPECT_EQ(held.use_count(), 2);
    }
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(NetTest, AnswersQueuedBeforeADisconnectAreDelivered) {
    int asked = 0;
    peer.received = [&](PackageIn&) { ++asked; };
    net.call(scope, request, writes("done"), writesFailure("refused"));
    net.call(scope, request, writes("done"), writesFailure("cut off"));
    EXPECT_TRUE(until([&] { return asked == 2; }));
    frames.setRate(0);
    answer(17);
    peer.hangUp();
    EXPECT_TRUE(until([&] { return !sockets.socket().connected(); })) << "the answer waits for a frame";
    frames.setRate(1000);
    EXPECT_TRUE(ended(2));
    EXPECT_THAT(ends, ElementsAre("refused: 0 17", "cut off: 2 0"));
}

TEST_F(NetTest, NewConnectionsOnlyAnswerTheirOwnCalls) {
    net.call(scope, request, writes("old"), writesFailure("old"));
    connect();
    net.call(scope, request, writes("new"));
    answer();
    EXPECT_TRUE(ended(2));
    EXPECT_THAT(ends, ElementsAre("old: 2 0", "new"));
}

TEST_F(NetTest, ThrowsForCallsWithAnImpossibleAnswer) {
    EXPECT_THROW(net.call(scope, wire::EnterGameReqMsg(), writes("")), std::logic_error);
    EXPECT_THROW(net.call(scope, wire::FinishNewbieStepReqMsg(), writes("")), std::logic_error);
    EXPECT_THROW(net.send(wire::FormationPlayerReqMsg()), std::logic_error) << "has two commands, 7 and 178";
}

// Sets all fields, and adds two entries to each list.
void fill(Message& message, int& serial) {
    using google::protobuf::FieldDescriptor;
    const auto& access = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        for (int n = field->is_repeated() ? 2 : 1; n > 0; --n, ++serial) {
            const bool many = field->is_repeated();
            switch (field->cpp_type()) {
                case FieldDescriptor::CPPTYPE_INT32:
                    many ? access.AddInt32(&message, field, -serial) : access.SetInt32(&message, field, serial);
                    break;
                case FieldDescriptor::CPPTYPE_INT64:
                    many ? access.AddInt64(&message, field, serial)
                         : access.SetInt64(&message, field, serial * 1'000'000'007LL);
                    break;
                case FieldDescriptor::CPPTYPE_BOOL:
                    access.SetBool(&message, field, true);
                    break;
                case FieldDescriptor::CPPTYPE_DOUBLE:
                    access.SetDouble(&message, field, serial / 4.0);
                    break;
                case FieldDescriptor::CPPTYPE_STRING: {
                    const std::string text = fmt::format("文{}", serial);
                    many ? access.AddString(&message, field, text) : access.SetString(&message, field, text);
                    break;
                }
                default:
                    fill(*(many ? access.AddMessage(&message, field) : access.MutableMessage(&message, field)), serial);
            }
        }
    }
}

std::unique_ptr<Message> filled(std::unique_ptr<Message> message) {
    int serial = 1;
    fill(*message, serial);
    return message;
}

TEST_F(NetTest, AllMessagesArriveUnchanged) {
    using google::protobuf::util::MessageDifferencer;
    const CommandTable& table = CommandTable::instance();
    int requests = 0, answers = 0;
    peer.received = [&](PackageIn& package) {
        const auto request = table.newRequest(package.code());
        package.readBody(*request);
        EXPECT_TRUE(MessageDifferencer::Equals(*request, *filled(table.newRequest(package.code())))) << package.code();
        ++requests;
    };
    protocol.handled.connect([&](int code, const Message& message) {
        EXPECT_TRUE(MessageDifferencer::Equals(message, *filled(table.newAnswer(code)))) << code;
        ++answers;
    });
    for (const auto& [id, empty] : table.requests()) protocol.sendMessage(id, *filled(table.newRequest(id)));
    for (const auto& [id, empty] : table.answers()) peer.send(id, std::move(*filled(table.newAnswer(id))));
    EXPECT_TRUE(until([&] { return requests == 180 && answers == 205; })) << requests << " " << answers;
}

}  // namespace
}  // namespace korvale
