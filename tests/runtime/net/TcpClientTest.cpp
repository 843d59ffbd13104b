/*
 * Tests TcpClient over real sockets: in most tests a Loopback serves the client from its own
 * thread while the test steps the frames in which the client's signals arrive. The fixture appends
 * the signals to one string, so that a single comparison covers their order, number and data. A
 * Loopback is local to its test, so its thread is joined while the fixture's client still exists.
 */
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

// Views the characters without copying them, so the text must outlive the span.
std::span<const std::uint8_t> bytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

// Records the client's signals in order.
struct TcpClientTest : testing::Test {
    // Each of these three is passed to the next one, so they must be declared in this order, which
    // also destroys the client first.
    SystemClock clock;
    Frames frames{clock};
    TcpClient client{frames};
    std::string events;

    void SetUp() override {
        // The spaces in these words separate them from the data, as in "opened hello! closed".
        client.opened.connect([this] { events += "opened "; });
        client.received.connect([this](auto data) { events.append(data.begin(), data.end()); });
        client.closed.connect([this] { events += " closed"; });
        client.failed.connect([this](const std::string&) { events += "failed"; });
    }
    // Needs an exact match between two frames. One signal too many can never match again and costs
    // the full timeout of 60 s.
    bool waitFor(const std::string& expected) {
        return stepUntil(frames, [&] { return events == expected; });
    }
};

TEST_F(TcpClientTest, ExchangesDataUntilThePeerCloses) {
    Loopback server([](auto& socket) {
        // Reads exactly the five bytes of "hello". When the function returns, Loopback replaces
        // the socket, which closes the connection and leads to " closed".
        std::string question(5, ' ');
        asio::read(socket, asio::buffer(question));
        asio::write(socket, asio::buffer(question + "!"));
    });
    client.opened.connect([this] { client.send(bytesOf("hello")); });
    client.connect("127.0.0.1", server.port());
    // connect() only starts the attempt; the result arrives in a later frame.
    EXPECT_FALSE(client.connected());
    EXPECT_TRUE(waitFor("opened hello! closed")) << events;
    EXPECT_FALSE(client.connected());
}

TEST_F(TcpClientTest, ConnectionResetCountsAsClose) {
    Loopback server([](auto& socket) {
        asio::write(socket, asio::buffer("bye", 3));
        // Waits until "hello" has arrived but leaves it unread: closing a socket with unread data
        // makes TCP send a reset instead of a normal end.
        socket.wait(asio::ip::tcp::socket::wait_read);
    });
    client.opened.connect([this] { client.send(bytesOf("hello")); });
    client.connect("127.0.0.1", server.port());
    EXPECT_TRUE(waitFor("opened bye closed")) << events;
}

TEST_F(TcpClientTest, CloseStillSendsQueuedData) {
    // Large enough that a part is probably still queued when close() is called.
    const std::string large(3'000'000, 'x');
    std::string arrived(large.size(), ' ');
    {
        // The end of this block joins the server's thread, after which `arrived` may be read. No
        // frame is stepped between close() and the join, so the remaining data must go out without
        // frames.
        Loopback server([&](auto& socket) { asio::read(socket, asio::buffer(arrived)); });
        client.connect("127.0.0.1", server.port());
        ASSERT_TRUE(waitFor("opened "));
        client.send(bytesOf(large));
        client.close();
        EXPECT_FALSE(client.connected());
    }
    EXPECT_EQ(arrived, large);
    // Gives a signal that was wrongly queued the chance to show up.
    frames.step();
    EXPECT_EQ(events, "opened ") << "close() emits no signal";
}

TEST_F(TcpClientTest, ARefusedConnectionFails) {
    asio::io_context context;
    // Port 0 lets the system pick a free port. Once the acceptor is closed, nothing listens there
    // and the connection is refused.
    asio::ip::tcp::acceptor closed{context, {asio::ip::make_address("127.0.0.1"), 0}};
    const std::uint16_t port = closed.local_endpoint().port();
    closed.close();
    client.connect("127.0.0.1", port);
    EXPECT_TRUE(waitFor("failed")) << events;
}

TEST_F(TcpClientTest, AnUnansweredConnectionTimesOut) {
    // The listener's backlog of one is full, so further clients get no answer.
    asio::io_context context;
    asio::ip::tcp::acceptor listener{context};
    listener.open(asio::ip::tcp::v4());
    listener.bind({asio::ip::make_address("127.0.0.1"), 0});
    listener.listen(0);
    asio::ip::tcp::socket first{context};
    first.connect(listener.local_endpoint());
    client.connect("127.0.0.1", listener.local_endpoint().port(), 50ms);
    EXPECT_TRUE(waitFor("failed")) << events;
}

// Like after a change of networks: the peer doesn't acknowledge data.
TEST_F(TcpClientTest, UnacknowledgedDataEndsTheConnection) {
    std::promise<void> over;
    Loopback server([&](auto&) { over.get_future().wait(); });
    client.connect("127.0.0.1", server.port(), TcpClient::connectTimeout, 300ms);
    EXPECT_TRUE(waitFor("opened "));
    // Far more than the socket buffers take while the server reads nothing, so data stays
    // unacknowledged beyond the 300 ms.
    client.send(std::vector<std::uint8_t>(64'000'000));
    EXPECT_TRUE(stepUntil(frames, [&] { return !client.connected(); }));
    // Must happen before the Loopback is destroyed: shutting down its sockets doesn't wake a
    // thread that waits for a future, so the join would hang. The checks above are EXPECTs so that
    // a failure still gets here.
    over.set_value();
}

TEST_F(TcpClientTest, PausedReadingBlocksTheSender) {
    constexpr std::size_t all = 16 << 20;  // more than the system's buffers hold
    std::atomic<std::size_t> sent = 0;
    Loopback server([&](auto& socket) {
        // 16 pieces of 1 MiB are exactly `all`, so the received bytes can be compared for equality
        // at the end.
        const std::string piece(1 << 20, 'x');
        while (sent < all) sent += asio::write(socket, asio::buffer(piece));
    });
    std::size_t received = 0, most = 0;
    client.received.connect([&](auto data) { received += data.size(), most = std::max(most, data.size()); });
    bool opened = false;  // data received together with it is still emitted
    client.opened.connect([&] { client.pauseReading(opened = true); });
    client.connect("127.0.0.1", server.port());
    ASSERT_TRUE(stepUntil(frames, [&] { return opened; }));
    // Up to 1 MiB may have been read before the pause took effect; only more than that shows that
    // reading goes on.
    constexpr std::size_t maxReadBefore = 1 << 20;
    const auto readsOn = [&] { return received > maxReadBefore; };
    EXPECT_FALSE(stepUntil(frames, readsOn, 200ms)) << "data arrives while reading is paused";
    EXPECT_LT(sent, all);
    client.pauseReading(false);
    EXPECT_TRUE(stepUntil(frames, [&] { return received == all; }));
    EXPECT_LT(most, std::size_t(1) << 20) << "the data queued for a frame is limited";
}

TEST_F(TcpClientTest, AListenerMayReconnect) {
    Loopback server([](auto& socket) { asio::write(socket, asio::buffer("ab", 2)); }, 2);
    bool again = true;
    client.received.connect([&](auto) {
        // std::exchange returns true just once, so the second connection runs to its end.
        if (std::exchange(again, false)) client.connect("127.0.0.1", server.port());
    });
    client.connect("127.0.0.1", server.port());
    // "opened ab" comes from the first connection, "opened ab closed" from the second.
    EXPECT_TRUE(waitFor("opened abopened ab closed")) << "no signal for the end of the first connection: " << events;
}

}  // namespace
}  // namespace rt
