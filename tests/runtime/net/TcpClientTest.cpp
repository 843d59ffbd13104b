#include "runtime/net/Loopback.h"
#include "runtime/net/TcpClient.h"

#include <asio/read.hpp>
#include <asio/write.hpp>
#include <gtest/gtest.h>

#include <future>
#include <string>
#include <vector>

namespace rt {
namespace {

using namespace std::chrono_literals;

std::span<const std::uint8_t> bytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

// Writes down what the client tells, in order.
struct TcpClientTest : testing::Test {
    SystemClock clock;
    Frames frames{clock};
    TcpClient client{frames};
    std::string story;

    void SetUp() override {
        client.opened.connect([this] { story += "opened "; });
        client.received.connect([this](auto data) { story.append(data.begin(), data.end()); });
        client.closed.connect([this] { story += " closed"; });
        client.failed.connect([this](const std::string&) { story += "failed"; });
    }
    bool tells(const std::string& expected) {
        return stepUntil(frames, [&] { return story == expected; });
    }
};

TEST_F(TcpClientTest, TalksUntilThePeerCloses) {
    Loopback server([](auto& socket) {
        std::string question(5, ' ');
        asio::read(socket, asio::buffer(question));
        asio::write(socket, asio::buffer(question + "!"));
    });
    client.opened.connect([this] { client.send(bytesOf("hello")); });
    client.connect("127.0.0.1", server.port());
    EXPECT_FALSE(client.connected());
    EXPECT_TRUE(tells("opened hello! closed")) << story;
    EXPECT_FALSE(client.connected());
}

TEST_F(TcpClientTest, ConnectionResetCountsAsClose) {
    Loopback server([](auto& socket) {
        asio::write(socket, asio::buffer("bye", 3));
        socket.wait(asio::ip::tcp::socket::wait_read);
    });
    client.opened.connect([this] { client.send(bytesOf("hello")); });
    client.connect("127.0.0.1", server.port());
    EXPECT_TRUE(tells("opened bye closed")) << story;
}

TEST_F(TcpClientTest, SendsMuchAndThenCloses) {
    const std::string much(3'000'000, 'x');
    std::string arrived(much.size(), ' ');
    {
        Loopback server([&](auto& socket) { asio::read(socket, asio::buffer(arrived)); });
        client.connect("127.0.0.1", server.port());
        ASSERT_TRUE(tells("opened "));
        client.send(bytesOf(much));
        client.close();
        EXPECT_FALSE(client.connected());
    }
    EXPECT_EQ(arrived, much);
    frames.step();
    EXPECT_EQ(story, "opened ") << "close() tells nothing";
}

TEST_F(TcpClientTest, TellsOfAPortThatNobodyServes) {
    asio::io_context context;
    asio::ip::tcp::acceptor closed{context, {asio::ip::make_address("127.0.0.1"), 0}};
    const std::uint16_t port = closed.local_endpoint().port();
    closed.close();
    client.connect("127.0.0.1", port);
    EXPECT_TRUE(tells("failed")) << story;
}

TEST_F(TcpClientTest, GivesUpAfterTheLimit) {
    // With its one waiting place taken, the listener leaves further clients without an answer.
    asio::io_context context;
    asio::ip::tcp::acceptor deaf{context};
    deaf.open(asio::ip::tcp::v4());
    deaf.bind({asio::ip::make_address("127.0.0.1"), 0});
    deaf.listen(0);
    asio::ip::tcp::socket first{context};
    first.connect(deaf.local_endpoint());
    client.connect("127.0.0.1", deaf.local_endpoint().port(), 50ms);
    EXPECT_TRUE(tells("failed")) << story;
}

// As after a change of networks; here the peer takes no more.
TEST_F(TcpClientTest, AConnectionThatConfirmsNothingIsLost) {
    std::promise<void> over;
    Loopback server([&](auto&) { over.get_future().wait(); });
    client.connect("127.0.0.1", server.port(), TcpClient::connectTimeout, 300ms);
    EXPECT_TRUE(tells("opened "));
    client.send(std::vector<std::uint8_t>(64'000'000));
    EXPECT_TRUE(stepUntil(frames, [&] { return !client.connected(); }));
    over.set_value();
}

TEST_F(TcpClientTest, PausedReadingBlocksTheSender) {
    constexpr std::size_t all = 16 << 20;  // more than the system buffers while nobody reads
    std::atomic<std::size_t> sent = 0;
    Loopback server([&](auto& socket) {
        const std::string piece(1 << 20, 'x');
        while (sent < all) sent += asio::write(socket, asio::buffer(piece));
    });
    std::size_t received = 0, most = 0;
    client.received.connect([&](auto data) { received += data.size(), most = std::max(most, data.size()); });
    bool opened = false;  // what has come with that is still told
    client.opened.connect([&] { client.pauseReading(opened = true); });
    client.connect("127.0.0.1", server.port());
    ASSERT_TRUE(stepUntil(frames, [&] { return opened; }));
    constexpr std::size_t maxReadBefore = 1 << 20;
    const auto readsOn = [&] { return received > maxReadBefore; };
    EXPECT_FALSE(stepUntil(frames, readsOn, 200ms)) << "data arrives while the client is held";
    EXPECT_LT(sent, all);
    client.pauseReading(false);
    EXPECT_TRUE(stepUntil(frames, [&] { return received == all; }));
    EXPECT_LT(most, std::size_t(1) << 20) << "what waits for a frame is bounded";
}

TEST_F(TcpClientTest, AListenerMayConnectAnew) {
    Loopback server([](auto& socket) { asio::write(socket, asio::buffer("ab", 2)); }, 2);
    bool again = true;
    client.received.connect([&](auto) {
        if (std::exchange(again, false)) client.connect("127.0.0.1", server.port());
    });
    client.connect("127.0.0.1", server.port());
    EXPECT_TRUE(tells("opened abopened ab closed")) << "the first connection's end is not told: " << story;
}

}  // namespace
}  // namespace rt
