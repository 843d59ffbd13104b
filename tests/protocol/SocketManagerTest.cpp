/*
 * Drives the client's socket layer against a local server and checks how it hands on what arrives.
 * Packages reach listeners through packageReady, some at once and others from a queue that is
 * emptied by logical frames. The tests use frames.setRate(0) to hold the queue and a high rate to
 * release it, and until() keeps both ends running while they wait. Faulty frames, a missing
 * connection and a reconnect are covered too.
 */
#include "protocol/TestServer.h"

#include "account.pb.h"
#include "match.pb.h"
#include "team.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using SocketManagerTest = ConnectedTest;

TEST_F(SocketManagerTest, SpreadsABurstOverFrames) {
    std::vector<int> codes;
    std::vector<std::uint64_t> frameOf;
    sockets.packageReady.connect([&](PackageIn& package) {
        codes.push_back(package.code());
        frameOf.push_back(frames.count());
    });
    // With a rate of 0 there are no logical frames, so the 50 queued messages stay put until the
    // rate is raised.
    frames.setRate(0);
    for (int i = 0; i < 50; ++i) peer.send(84, wire::LootRecordPushRspMsg());
    peer.send(7, wire::FormationPlayerRspMsg());
    ASSERT_TRUE(until([&] { return !codes.empty(); }));
    EXPECT_EQ(codes.front(), 7) << "isn't queued";
    frames.setRate(1000);
    ASSERT_TRUE(until([&] { return codes.size() == 51; }));

    // Skips entry 0, the message with code 7 that was handed over at once. The other 50 are split
    // 20, 20 and 10, so entries 1, 21 and 41 are the first of their frames.
    const auto inOneFrame = [&](int n) { return std::count(frameOf.begin() + 1, frameOf.end(), frameOf[n]); };
    EXPECT_EQ(inOneFrame(1), 20);
    EXPECT_EQ(inOneFrame(21), 20);
    EXPECT_EQ(inOneFrame(41), 10);
}

// After invalid data, the client either continues or reports an error.
TEST_F(SocketManagerTest, SurvivesInvalidData) {
    struct Row {
        const char* what;
        std::vector<std::uint8_t> bytes;
        bool breaksTheStream;
    };
    // The two length bytes include the 8 bytes of the header: 10 means a body of 2 bytes, and 7 is
    // too short for any frame. The undecodable body ends in 0x80, which announces another varint
    // byte that doesn't come.
    for (const Row& row :
         {Row{"a wrong magic", {0x71, 0xAC, 0, 8, 0, 0, 0, 1}, true},
          Row{"length 0", {0x71, 0xAB, 0, 0, 0, 0, 0, 1}, true}, Row{"length 7", {0x71, 0xAB, 0, 7, 0, 0, 0, 1}, true},
          Row{"an unknown id", {0x71, 0xAB, 0, 8, 0, 0, 0x70, 1}, false},
          Row{"an id that only the client sends", {0x71, 0xAB, 0, 8, 0, 0, 0, 95}, false},
          Row{"an undecodable body", {0x71, 0xAB, 0, 10, 0, 0, 0, 63, 8, 0x80}, false},
          Row{"a field twice", {0x71, 0xAB, 0, 12, 0, 0, 0, 63, 8, 1, 8, 1}, false}}) {
        std::string error;
        int pushes = 0;
        // Ends both listeners with the row, since they refer to its local variables.
        rt::Scope row_;
        sockets.failed.connect(row_, [&](const std::string& text) { error = text; });
        net.on<wire::LogoutRspMsg>(row_, [&](auto&) { ++pushes; });
        peer.sendRaw(row.bytes);
        peer.send(63, wire::LogoutRspMsg());
        EXPECT_TRUE(until([&] { return pushes == 1 || !error.empty(); })) << row.what;
        EXPECT_EQ(!error.empty(), row.breaksTheStream) << row.what;
        EXPECT_EQ(sockets.socket().connected(), !row.breaksTheStream) << row.what;
        // The next row needs a working connection again.
        if (row.breaksTheStream) connect();
    }
}

TEST_F(SocketManagerTest, SendingWithoutAConnectionNotifiesThePlayer) {
    sockets.close();
    EXPECT_FALSE(protocol.sendMessage(3, wire::EnterGameReqMsg()));
    EXPECT_THAT(host.boxes, testing::ElementsAre("网络连接超时"));
    EXPECT_EQ(host.waiting, 0) << "the waiting panel would cover the message box";
}

TEST_F(SocketManagerTest, NewConnectionsDropQueuedFramesOfTheOldOne) {
    int handed = 0;
    sockets.packageReady.connect([&](PackageIn&) { ++handed; });
    frames.setRate(0);
    peer.send(63, wire::LogoutRspMsg());
    peer.send(7, wire::FormationPlayerRspMsg());
    ASSERT_TRUE(until([&] { return handed == 1; })) << "the logout message is queued";
    connect();
    frames.setRate(1000);
    int pushes = 0;
    net.on<wire::LootRecordPushRspMsg>(scope, [&](auto&) { ++pushes; });
    peer.send(84, wire::LootRecordPushRspMsg());
    EXPECT_TRUE(until([&] { return pushes == 1; }));
    // These are the messages with codes 7 and 84. A count of 3 would mean that the old logout
    // message had survived the reconnect.
    EXPECT_EQ(handed, 2);
}

}  // namespace
}  // namespace korvale
