/*
 * Provides both ends of a connection on the local machine, so that tests can exchange real frames
 * with the client without threads. TestServer accepts, decodes and sends; the fixtures build the
 * client's objects on a clock that can leap. Neither end runs by itself: until() and pass() step
 * the client's frames and poll the server in turn. A test must have connected before it sends from
 * the server, which ConnectedTest does in SetUp().
 */
#pragma once

#include "protocol/Codec.h"
#include "protocol/CommandTable.h"
#include "protocol/Net.h"
#include "runtime/net/Loopback.h"

#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

namespace korvale {

// The game server's end of the connection. Runs on the test's thread, whenever it is polled.
class TestServer {
public:
    // Lets poll() return at once when no client is waiting, as it shares the thread with the
    // client.
    TestServer() { acceptor_.non_blocking(true); }

    int port() const { return acceptor_.local_endpoint().port(); }
    std::function<void(PackageIn&)> received = [](PackageIn&) {};

    void poll() {
        asio::error_code e;
        asio::ip::tcp::socket arrived(context_);
        // A new client replaces the previous one. The decoder is cleared as well, or half a frame
        // from the old connection would be joined to the first bytes of the new one.
        if (acceptor_.accept(arrived, e); !e) {
            socket_ = std::move(arrived);
            socket_.non_blocking(true);
            decoder_.clear();
        }
        std::array<std::uint8_t, 4096> bytes;
        // Reads at most 4096 bytes per poll; what is left waits for the next one. Without data,
        // the non-blocking read sets the error and returns 0.
        if (const std::size_t count = socket_.is_open() ? socket_.read_some(asio::buffer(bytes), e) : 0; count > 0)
            decoder_.add(std::span(bytes).first(count));
        while (auto frame = decoder_.next()) received(*frame);
    }
    void send(int code, Message&& message) {
        PackageOut package(code);
        package.writeText(encodeBody(message));
        package.pack();
        sendRaw(package.span());
    }
    void sendRaw(std::span<const std::uint8_t> bytes) {
        asio::write(socket_, asio::buffer(bytes.data(), bytes.size()));
    }
    void hangUp() { socket_.close(); }

private:
    asio::io_context context_;
    // Port 0 lets the system choose a free port, which port() then reports. The context has to be
    // declared before the acceptor and the socket that use it.
    asio::ip::tcp::acceptor acceptor_{context_, {asio::ip::make_address("127.0.0.1"), 0}};
    asio::ip::tcp::socket socket_{context_};
    FrameDecoder decoder_;
};

// Real time plus an offset that tests can increase.
struct LeapClock final : rt::Clock {
    rt::Nanos now() const override { return real.now() + leap; }
    // The leap is left out, so wall-clock time stays real.
    std::chrono::system_clock::time_point wall() const override { return real.wall(); }
    rt::SystemClock real;
    rt::Nanos leap{0};
};

// Records what the player and the log get to see.
struct TestHost final : NetHost {
    void showWaiting() override { ++waiting; }
    void hideWaiting() override { --waiting; }
    void showErrorMsgBox(int errCode) override { boxes.push_back(std::to_string(errCode)); }
    void showSocketMsgBox(std::string_view text) override { boxes.emplace_back(text); }
    void trace(Level, std::string_view, std::string_view text) override { log.emplace_back(text); }
    void gameLog(std::string_view category, std::string_view text) override {
        log.push_back(fmt::format("{}: {}", category, text));
    }
    // Calls that show the panel minus calls that hide it; 0 means they are balanced.
    int waiting = 0;
    std::vector<std::string> boxes, log;
};

// The client's side of a connection.
struct WireTest : testing::Test {
    // The order of the members matters: later ones are built from earlier ones and destroyed
    // before them. The scope comes last, so its listeners end while the other objects still exist.
    LeapClock clock;
    rt::Frames frames{clock};
    TestHost host;
    SocketManager sockets{host, frames};
    ProtocolManager protocol{sockets, host};
    Net net{protocol, frames};
    rt::Scope scope;
};

// A client that is connected to a test server.
struct ConnectedTest : WireTest {
    TestServer peer;

    void SetUp() override {
        frames.setRate(1000);
        protocol.is_loginPanel = false;
        connect();
    }
    void connect() {
        sockets.connect("127.0.0.1", peer.port());
        ASSERT_TRUE(until([&] { return sockets.socket().connected(); }));
        // until() stops as soon as the client is connected, perhaps before the server has
        // accepted. This poll gives the server its socket, which send() needs.
        peer.poll();
    }
    // Lets simulated time pass, in steps that don't look as if the device had been suspended.
    void pass(std::chrono::seconds time) {
        constexpr std::chrono::seconds step{5};
        // The last step may be shorter: 12 s are passed as 5, 5 and 2.
        for (; time.count() > 0; time -= step) {
            clock.leap += std::min(time, step);
            frames.step();
            peer.poll();
        }
    }
    template <class F>
    bool until(F holds) {
        // The comma expression polls the server after a failed check and still yields false, so
        // stepping goes on.
        return rt::stepUntil(frames, [&] { return holds() || (peer.poll(), false); });
    }
};

}  // namespace korvale
