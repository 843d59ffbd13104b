/*
 * Plays the server by hand through `peer` and checks how calls made through `net` end: with their
 * answer, with a failure, or silently once their scope is gone. Callbacks append to `ends`, so the
 * tests compare the order of outcomes along with their content. A call stays open until the test
 * answers it, lets time pass or cuts the connection, while `host` and the signals show what the
 * player notices meanwhile. The last test sends the messages of the command table in both
 * directions and compares what arrives with what was sent.
 */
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
using testing::IsEmpty;
using namespace std::chrono_literals;

struct NetTest : ConnectedTest {
    std::vector<std::string> ends;

    wire::SignReqMsg request;
    auto writes(const std::string& name) {
        return [this, name](const wire::SignRspMsg&) { ends.push_back(name); };
    }
    // Writes lines such as "shown: 0 17". In these tests kind 0 comes with the error code of an
    // answer, 1 follows a wait in vain and 2 a missing connection; the last two carry the code 0.
    CallOptions writesFailure(const std::string& name) {
        return {.failed = [this, name](const CallFailure& f) {
            ends.push_back(fmt::format("{}: {} {}", name, int(f.kind), f.errCode));
        }};
    }
    // Only the error code is set, so nothing in the answer says which call it is for, and `net`
    // has to work that out from the open calls.
    void answer(int errCode = 0) {
        wire::SignRspMsg answer;
        answer.set_err_code(errCode);
        peer.send(28, std::move(answer));
    }
    // Asks for the exact count, so that a surplus outcome arriving together with the last expected
    // one isn't accepted.
    bool ended(std::size_t count) {
        return until([&] { return ends.size() == count; });
    }
};

TEST_F(NetTest, TheOldestCallGetsTheAnswer) {
    rt::Scope shortLived;
    net.call(scope, request, writes("first"));
    net.call(shortLived, request, writes("gone"));
    net.call(scope, request, writes("third"));
    // Ending the scope drops the callback, but the call still uses up the second answer. Otherwise
    // "third" would be written before the last "heard".
    shortLived.end();
    net.on<wire::SignRspMsg>(scope, [this](auto&) { ends.push_back("heard"); });
    for (int i = 0; i < 3; ++i) answer();
    // Three answers reach the lasting handler and two reach a call, which makes five entries. The
    // lasting handler comes first each time.
    EXPECT_TRUE(ended(5));
    EXPECT_THAT(ends, ElementsAre("heard", "first", "heard", "heard", "third"));
}

TEST_F(NetTest, RefusalsAreShownUnlessTheErrorBoxIsOff) {
    net.call(scope, request, writes("done"), writesFailure("shown"));
    CallOptions silent = writesFailure("silent");
    silent.errorBox = false;
    net.call(scope, request, writes("done"), silent);
    CallOptions result = writesFailure("refused");
    // With this option the code 19 counts as a success: the callback for answers runs, and neither
    // a failure nor an error box follows.
    result.acceptedErrCode = 19;
    net.call(scope, request, writes("result"), result);
    answer(17);
    answer(18);
    answer(19);
    EXPECT_TRUE(ended(3));
    EXPECT_THAT(ends, ElementsAre("shown: 0 17", "silent: 0 18", "result"));
    EXPECT_THAT(host.boxes, ElementsAre("17"));
}

// Before the account is loaded, nothing can show the effect of a request.
TEST_F(NetTest, WithoutSnapshotsRequestsEndAfterTenSeconds) {
    net.call(scope, request, writes("done"), writesFailure("failed"));
    net.call(
        scope, wire::EnterGameReqMsg(), [](const wire::EnterGameRspMsg&) {}, writesFailure("list"));
    // Passing the ten seconds in two halves shows that the calls don't end early.
    pass(5s);
    EXPECT_THAT(ends, IsEmpty());
    pass(5s);
    EXPECT_THAT(ends, ElementsAre("failed: 1 0", "list: 1 0"));
    EXPECT_EQ(host.waiting, 0);
}

// Differs from NetTest only in that something listens to `snapshotNeeded`. Calls that may change
// the account then no longer fail after ten seconds, because a snapshot can show whether the
// change took effect.
struct LoadedNetTest : NetTest {
    int snapshots = 0;

    void SetUp() override {
        NetTest::SetUp();
        net.snapshotNeeded.connect(scope, [this] { ++snapshots; });
    }
};

TEST_F(LoadedNetTest, PlayersWaitForTheOutcomeOfAChange) {
    net.call(scope, request, writes("done"), writesFailure("failed"));
    const int before = host.waiting;
    // Twice the time after which a call without snapshots would have failed and hidden the panel.
    pass(20s);
    EXPECT_EQ(host.waiting, before);
    EXPECT_FALSE(frames.hasExternalWork()) << "simulated clocks don't wait for late answers";
    answer();
    EXPECT_TRUE(ended(1));

    net.call(scope, request, writes("done"), writesFailure("lost"));
    pass(25s);
    EXPECT_TRUE(net.isChangingAccount());
    EXPECT_EQ(snapshots, 0);
    // This completes 30 seconds. The call now stops counting as a change in progress and a
    // snapshot is asked for, but its failure is only reported by `endUnanswered`.
    pass(5s);
    EXPECT_FALSE(net.isChangingAccount());
    EXPECT_TRUE(net.isPlayerWaitingForSnapshot());
    EXPECT_EQ(snapshots, 1);
    net.call(scope, request, writes("younger"));
    // Ends "lost", whose time has run out, but must spare the call made after the snapshot was
    // asked for, since that snapshot may not include its effect.
    net.endUnanswered();
    EXPECT_THAT(ends, ElementsAre("done", "lost: 1 0"));
    EXPECT_EQ(host.waiting, 1) << "for the younger request";

    int tooLate = 0;
    net.answeredTooLate.connect(scope, [&] { ++tooLate; });
    // The first answer belongs to "lost", which has already ended, so it is only counted as too
    // late. The second one goes to "younger". Giving the first to "younger" would report the
    // outcome of another request.
    answer(), answer();
    EXPECT_TRUE(ended(3));
    EXPECT_EQ(tooLate, 1);
    EXPECT_EQ(snapshots, 1);
}

TEST_F(LoadedNetTest, WithoutASnapshotTheConnectionIsClosed) {
    int closed = 0;
    sockets.closed.connect(scope, [&] { ++closed; });
    net.call(scope, request, writes("done"), writesFailure("cut off"));
    pass(60s);
    // The hour passes within a single step and must not use up the remaining time. The connection
    // stays open after 60 + 25 seconds of normal time and is closed after 60 + 30.
    clock.leap += 1h;  // the device is suspended
    frames.step();
    pass(25s);
    EXPECT_EQ(closed, 0);
    pass(5s);
    EXPECT_TRUE(until([&] { return closed == 1; }));
    EXPECT_THAT(ends, ElementsAre("cut off: 2 0"));
}

TEST_F(LoadedNetTest, RequestsThatOnlyLoadDataAreRepeatedUntilAnswered) {
    int asked = 0;
    peer.received = [&](PackageIn&) { ++asked; };
    const auto call = [this](rt::Scope& owner, const std::string& name) {
        net.call(
            owner, wire::RankRecordReqMsg(), [this, name](const wire::RankRecordRspMsg&) { ends.push_back(name); },
            writesFailure(name));
    };
    // Checks both limits of a repetition: five seconds before `time` is over, the peer must still
    // have `count - 1` requests, and at its end exactly `count`.
    const auto sentAfter = [&](std::chrono::seconds time, int count) {
        pass(time - 5s);
        const int before = asked;
        pass(5s);
        return before == count - 1 && until([&] { return asked == count; });
    };
    rt::Scope closed;
    call(closed, "closed");
    call(scope, "first");
    EXPECT_TRUE(until([&] { return asked == 1; })) << "identical requests share an answer";
    EXPECT_EQ(host.waiting, 2);
    // The panel gives up after ten seconds although both calls stay open and go on being repeated
    // in the background.
    pass(10s);
    EXPECT_EQ(host.waiting, 0);
    // The shared request has to outlive this scope, because "first" still waits for its answer.
    closed.end();
    EXPECT_TRUE(sentAfter(5s, 2));
    // Each repetition comes ten seconds plus a pause after the one before. The pause starts at 5s,
    // checked above, and doubles up to 60s, so the requests go out after 15, 35, 65, 115, 185 and
    // 255 seconds. That makes seven with the original.
    for (int count = 3; const auto pause : {10s, 20s, 40s, 60s, 60s}) EXPECT_TRUE(sentAfter(10s + pause, count++));
    pass(10s);
    call(scope, "second");
    EXPECT_TRUE(until([&] { return asked == 8; })) << "a new request is sent at once";
    EXPECT_EQ(snapshots, 0);
    EXPECT_THAT(ends, IsEmpty());
    wire::RankRecordRspMsg refusal;
    refusal.set_err_code(17);
    // One answer ends both open calls, even though the request was sent eight times. The
    // repetitions must stop as well, which the next 120 seconds show.
    peer.send(24, std::move(refusal));
    EXPECT_TRUE(ended(2));
    pass(120s);
    EXPECT_EQ(asked, 8);
    EXPECT_THAT(ends, ElementsAre("first: 0 17", "second: 0 17"));
}

TEST_F(LoadedNetTest, ALostAnswerDoesntDelayLaterRequests) {
    int asked = 0;
    peer.received = [&](PackageIn&) { ++asked; };
    const auto load = [this] {
        net.call(scope, wire::RankRecordReqMsg(), [this](const wire::RankRecordRspMsg&) { ends.push_back("loaded"); });
    };
    load();
    EXPECT_TRUE(until([&] { return asked == 1; }));
    pass(15s);
    EXPECT_TRUE(until([&] { return asked == 2; }));
    // Only one answer comes for two transmissions of the same request. The other one never
    // arrives.
    peer.send(24, wire::RankRecordRspMsg());
    EXPECT_TRUE(ended(1));
    load();
    EXPECT_TRUE(until([&] { return asked == 3; }));
    // This answer must end the new call at once instead of being set aside for the transmission
    // that was never answered.
    peer.send(24, wire::RankRecordRspMsg());
    EXPECT_TRUE(ended(2));
}

// An answer from before a change of the account would show old data.
TEST_F(LoadedNetTest, AnswersFromBeforeAChangeDontServeLaterRequests) {
    int asked = 0;
    peer.received = [&](PackageIn&) { ++asked; };
    const auto load = [this](const std::string& name) {
        net.call(scope, wire::RankRecordReqMsg(),
                 [this, name](const wire::RankRecordRspMsg& list) { ends.push_back(name + list.ShortDebugString()); });
    };
    load("a");
    net.call(scope, request, writes("changed"));
    load("b");
    // "b" equals "a" but isn't merged with it, because the change in between may alter the answer.
    // So three requests arrive instead of two.
    EXPECT_TRUE(until([&] { return asked == 3; }));
    int heard = 0;
    net.on<wire::RankRecordRspMsg>(scope, [&](auto&) { ++heard; });
    peer.send(24, wire::RankRecordRspMsg());
    EXPECT_TRUE(until([&] { return heard == 1; }));
    // The lasting handler has heard the first answer, but even "a" doesn't get it while a change
    // has been sent after its request. The second answer, to the request made after the change,
    // ends both calls.
    EXPECT_THAT(ends, IsEmpty());
    peer.send(24, wire::RankRecordRspMsg());
    EXPECT_TRUE(ended(2));

    // The connection stalls, so that the request is repeated.
    load("c");
    net.call(scope, request, writes("changed"));
    // Two more on top of the three from before: "c" and the second change.
    EXPECT_TRUE(until([&] { return asked == 5; }));
    pass(15s);
    EXPECT_TRUE(until([&] { return asked == 6; }));
    // The first of these answers the original request from before the change, the second its
    // repetition from after it. The ranks tell them apart, and "c" must end with rank 2.
    for (const int rank : {1, 2}) {
        wire::RankRecordRspMsg list;
        list.add_records()->set_self_rank(rank);
        peer.send(24, std::move(list));
    }
    EXPECT_TRUE(ended(3));
    EXPECT_THAT(ends.back(), testing::HasSubstr("self_rank: 2"));
}

// Simulated clocks stop during external work, so that the timer for queued answers would never run.
TEST_F(NetTest, QueuedAnswersDontCountAsExternalWork) {
    net.call(scope, request, writes("silent"), writesFailure("failed"));
    pass(10s);
    EXPECT_TRUE(ended(1));

    std::vector<bool> awaits;
    protocol.handled.connect(scope, [&](int, const Message&) { awaits.push_back(frames.hasExternalWork()); });
    for (const char* name : {"second", "third"}) {
        // The dates make these requests differ from the one that timed out. With equal requests it
        // wouldn't matter which of them an answer belongs to, and nothing would have to be queued.
        request.set_date(request.date() + 1);
        net.call(scope, request, writes(name));
    }
    EXPECT_TRUE(frames.hasExternalWork());
    // This may be the late answer to "silent" or the answer to "second", so it is held back at
    // first. `handled` fires all the same, and by then the wait must not count as external work.
    answer();
    EXPECT_TRUE(until([&] { return !awaits.empty(); }));
    EXPECT_THAT(ends, ElementsAre("failed: 1 0"));
    EXPECT_THAT(awaits, ElementsAre(false));

    // No other answer has come within this second, so "silent" is taken as dropped and "second"
    // gets the answer.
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
    // Keeps the answer in the queue of `sockets`, where it has arrived but hasn't reached its call
    // yet.
    frames.setRate(0);
    answer();
    EXPECT_TRUE(until([&] { return sockets.hasQueuedPackages(); }));
    // This is past the limit of ten seconds. The call must still not fail, since its answer is
    // already here and only waits to be handled.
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
        // Without this, the second answer would be heard as well and cause yet another call.
        first.end();
        ends.push_back("heard");
        // The answer being handled must not serve this call, which was made in response to it.
        // Hence `ends` holds a single entry until the second answer arrives.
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
    // Nothing has asked for this message, so it arrives as a push. Its command id is looked up by
    // type, and the first one will do if there are several.
    peer.send(CommandTable::answerIds(*wire::ObtainRspMsg::descriptor()).front(), wire::ObtainRspMsg());
    EXPECT_TRUE(ended(1));
    EXPECT_EQ(host.waiting, 1) << "other messages don't hide the panel";
    answer();
    EXPECT_TRUE(ended(2));
    EXPECT_EQ(host.waiting, 0);

    net.call(scope, request, writes("late"));
    // This call has no failure callback, so only the panel shows that it has timed out.
    pass(10s);
    EXPECT_EQ(host.waiting, 0);
    // While this flag is set, even a call that normally shows the panel leaves the count at 0.
    protocol.is_loginPanel = true;
    net.call(scope, request, writes("at start"));
    EXPECT_EQ(host.waiting, 0);
}

// Each answer or push causes another request. It only shows the waiting panel if the player waited for the first one.
TEST_F(NetTest, BackgroundRequestsShowNoWaitingPanel) {
    const auto asksMore = [this](const auto&) {
        // The answer to this request is never sent, so if the request shows the panel, it is still
        // counted in the line written next.
        net.call(scope, wire::MissionReqMsg(), [](const wire::MissionRspMsg&) {});
        ends.push_back(fmt::format("waits: {}", host.waiting));
    };
    {
        // The guard is gone before the answer comes, so the call itself has to remember that it
        // was made in the background and pass this on to the requests its callback makes.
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
    // The 2 stands for the sign request, which still counts while the lasting handler runs, and
    // for the request made by that handler.
    EXPECT_THAT(ends, ElementsAre("waits: 0", "waits: 0", "waits: 2", "done"));
}

TEST_F(NetTest, EveryCallEndsAndReleasesItsCallbacks) {
    const auto held = std::make_shared<int>();
    // Takes `held` by reference, so that only the callbacks of open calls add to its use count.
    const auto call = [&](rt::Scope& in, const std::string& name) {
        net.call(
            in, request, [held](const wire::SignRspMsg&) {}, writesFailure(name));
    };
    call(scope, "unanswered");
    pass(10s);
    EXPECT_TRUE(ended(1));

    call(scope, "cut off");
    peer.hangUp();
    EXPECT_TRUE(ended(2));
    // The connection is already gone here, yet the call must still report its end like one that
    // was cut off.
    call(scope, "not sent");
    EXPECT_TRUE(ended(3));
    EXPECT_THAT(ends, ElementsAre("unanswered: 1 0", "cut off: 2 0", "not sent: 2 0"));

    connect();
    {
        rt::Scope shortLived;
        call(shortLived, "scope");
        // One reference is the test's own and one belongs to the open call, so the three calls
        // that ended before have released theirs.
        EXPECT_EQ(held.use_count(), 2);
    }
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(NetTest, AnswersQueuedBeforeADisconnectAreDelivered) {
    int asked = 0;
    peer.received = [&](PackageIn&) { ++asked; };
    net.call(scope, request, writes("done"), writesFailure("refused"));
    net.call(scope, request, writes("done"), writesFailure("cut off"));
    // Both requests must have reached the peer before it answers and hangs up.
    EXPECT_TRUE(until([&] { return asked == 2; }));
    frames.setRate(0);
    // Answers only the first call. It must be refused with 17 although the connection is lost
    // before the answer is handled, while the second call is cut off.
    answer(17);
    peer.hangUp();
    EXPECT_TRUE(until([&] { return !sockets.socket().connected(); })) << "the answer waits for a frame";
    frames.setRate(1000);
    EXPECT_TRUE(ended(2));
    EXPECT_THAT(ends, ElementsAre("refused: 0 17", "cut off: 2 0"));
}

TEST_F(NetTest, NewConnectionsOnlyAnswerTheirOwnCalls) {
    net.call(scope, request, writes("old"), writesFailure("old"));
    // Connecting again ends the old call with kind 2. If it stayed open, it would be the oldest
    // one and take the answer meant for "new".
    connect();
    net.call(scope, request, writes("new"));
    answer();
    EXPECT_TRUE(ended(2));
    EXPECT_THAT(ends, ElementsAre("old: 2 0", "new"));
}

TEST_F(NetTest, ThrowsForCallsWithAnImpossibleAnswer) {
    // The callback's parameter gives the expected answer type, here the sign answer, which doesn't
    // belong to either of these requests. The mistake shows at the call and not as a wait without
    // end.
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
        // `serial` grows with each value, also across nested messages, so that swapped fields or
        // list entries show up as differences. Booleans are the exception, as they are always
        // true.
        for (int n = field->is_repeated() ? 2 : 1; n > 0; --n, ++serial) {
            const bool many = field->is_repeated();
            switch (field->cpp_type()) {
                case FieldDescriptor::CPPTYPE_INT32:
                    // List entries are negative, so that both signs are covered.
                    many ? access.AddInt32(&message, field, -serial) : access.SetInt32(&message, field, serial);
                    break;
                case FieldDescriptor::CPPTYPE_INT64:
                    // From serial 3 on, the single values exceed 32 bits: 3 * 1'000'000'007 is
                    // above 2'147'483'647. A truncated value would therefore be noticed.
                    many ? access.AddInt64(&message, field, serial)
                         : access.SetInt64(&message, field, serial * 1'000'000'007LL);
                    break;
                case FieldDescriptor::CPPTYPE_BOOL:
                    access.SetBool(&message, field, true);
                    break;
                case FieldDescriptor::CPPTYPE_DOUBLE:
                    // Quarters have an exact binary form, so the values can be compared for
                    // equality.
                    access.SetDouble(&message, field, serial / 4.0);
                    break;
                case FieldDescriptor::CPPTYPE_STRING: {
                    // The first character takes three bytes in UTF-8, so a mix-up of bytes and
                    // characters would spoil the text.
                    const std::string text = fmt::format("文{}", serial);
                    many ? access.AddString(&message, field, text) : access.SetString(&message, field, text);
                    break;
                }
                // Whatever reaches this case must be a message. A type that contained itself would
                // recurse without end.
                default:
                    fill(*(many ? access.AddMessage(&message, field) : access.MutableMessage(&message, field)), serial);
            }
        }
    }
}

// Numbering starts at 1 each time, so two messages of the same type get equal contents. The
// receiving side can thus rebuild the expected message from the command id alone.
std::unique_ptr<Message> filled(std::unique_ptr<Message> message) {
    int serial = 1;
    fill(*message, serial);
    return message;
}

TEST_F(NetTest, AllMessagesArriveUnchanged) {
    using google::protobuf::util::MessageDifferencer;
    const CommandTable& table = CommandTable::instance();
    std::size_t requests = 0, answers = 0;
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
    // Comparing the counts also catches messages that never arrive, which the comparisons in the
    // callbacks can't notice.
    EXPECT_TRUE(until([&] { return requests == table.requests().size() && answers == table.answers().size(); }))
        << requests << " " << answers;
}

}  // namespace
}  // namespace korvale
