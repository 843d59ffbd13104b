/*
 * Checks how `ProtocolManager` passes messages to handlers and which requests it refuses to send.
 * Incoming packages are handed to it directly, without the socket, and the handlers write their
 * names to `calls`. Requests go through `sendMessage`, where the tests look at the exception or at
 * the log of `host`.
 */
#include "protocol/ProtocolManager.h"
#include "protocol/TestServer.h"

#include "account.pb.h"
#include "team.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::ElementsAre;

struct ProtocolManagerTest : ConnectedTest {
    using Handler = ProtocolManager::Handler;
    std::vector<std::string> calls;

    Handler writes(const std::string& name) {
        return Handler::of([this, name](const Message&) { calls.push_back(name); });
    }
    // Packs a frame without a body and loads it again, so the handlers get a message without any
    // fields set.
    void arrives(int code) {
        PackageOut out(code);
        out.pack();
        PackageIn in;
        in.load(out.span());
        protocol.handlePackage(code, in);
    }
};

TEST_F(ProtocolManagerTest, CallsHandlersInOrderAndOneTimeHandlersOnce) {
    const Handler lasting = writes("lasting"), once = writes("once");
    protocol.addHandler(63, lasting);
    protocol.addHandler(63, once, true);
    // Adding the same handler twice has no effect, so "lasting" is written once per message.
    protocol.addHandler(63, lasting);
    // The exception must not keep "last", which is added after it, from being called.
    protocol.addHandler(63, Handler::of([](const Message&) { throw std::runtime_error("a faulty screen"); }), true);
    protocol.addHandler(63, writes("last"));
    arrives(63);
    EXPECT_THAT(calls, ElementsAre("lasting", "once", "last"));
    protocol.removeHandler(63, lasting);
    arrives(63);
    EXPECT_THAT(calls, ElementsAre("lasting", "once", "last", "last"));
}

TEST_F(ProtocolManagerTest, OneTimeHandlersCanAddThemselvesAgain) {
    Handler again;
    // Captures `again` by reference, because the variable only receives the handler after the
    // lambda has been created.
    again = Handler::of([&](const Message&) {
        calls.push_back("again");
        if (calls.size() < 2) protocol.addHandler(63, again, true);
    });
    protocol.addHandler(63, again, true);
    arrives(63);
    // The handler added during the call must wait for the next message. The second message brings
    // the size to 2, so it isn't added again and the third finds no handler.
    EXPECT_EQ(calls.size(), 1u);
    arrives(63);
    arrives(63);
    EXPECT_EQ(calls.size(), 2u);
}

TEST_F(ProtocolManagerTest, ThrowsForInvalidRequests) {
    EXPECT_THROW(protocol.sendMessage(12, wire::EnterGameReqMsg()), std::runtime_error);
    // Command 1 exists but takes another message type, so this is an error of the caller, unlike
    // the unknown command 12 above.
    EXPECT_THROW(protocol.sendMessage(1, wire::EnterGameReqMsg()), std::logic_error);
    EXPECT_THROW(protocol.sendMessage(1, wire::LoginReqMsg()), WireError) << "without the required texts";
    wire::UpdateUserNameReqMsg tooLong;
    // Longer than the 65535 bytes that a whole frame can have.
    tooLong.set_name(std::string(70'000, 'x'));
    EXPECT_THROW(protocol.sendMessage(85, tooLong), std::length_error);
    EXPECT_THAT(host.log, testing::Contains("协议号:[0xc] 不存在 "));
}

TEST_F(ProtocolManagerTest, LogsOnlyTheEquipRequest) {
    host.log.clear();
    wire::PlayerAdditionGoodsReqMsg equip;
    // The log entry expected below has only the goods, not this field, while the unset `place`
    // appears there as 0.
    equip.set_msg_type(1);
    auto& goods = *equip.add_un_id_goods();
    goods.set_up("1");
    goods.set_down("");
    goods.set_player_id("7");
    protocol.sendMessage(8, equip);
    protocol.sendMessage(3, wire::EnterGameReqMsg());
    EXPECT_THAT(host.log, ElementsAre(R"(Data: sendMessage: id:8 data:)"
                                      R"({"unIdGoods":[{"down":"","place":0,"playerId":"7","up":"1"}]})"));
}

}  // namespace
}  // namespace korvale
