/*
 * Lets a test talk to a running server over its real ports. The account check goes over HTTP, and
 * game messages go over TCP as packed frames. Reading runs the io_context until data, an error or
 * a deadline comes, and puts whole frames into a queue. The receiving methods search that queue by
 * id, so a message that one call passes over is still there for a later one.
 */
#pragma once

#include "protocol/Codec.h"
#include "protocol/CommandTable.h"
#include "protocol/Package.h"
#include "runtime/base/Base64.h"
#include "server/Server.h"

#include "account.pb.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>
#include <httplib.h>
#include <nlohmann/json.hpp>

#include <chrono>
#include <deque>
#include <optional>
#include <stdexcept>

namespace korvale::server {

// A client over real sockets, with blocking calls.
class TestClient {
public:
    static constexpr std::chrono::milliseconds defaultTimeout{60'000};  // only failures take so long

    explicit TestClient(const Server& server) : server_(server) { reconnect(); }

    void reconnect() {
        // Assigning a new socket closes the old one. The decoder is cleared too, or half a frame
        // from the old connection would be joined to the first bytes of the new one.
        socket_ = asio::ip::tcp::socket(context_);
        closed_ = false;
        decoder_.clear();
        socket_.connect({asio::ip::address_v4::loopback(), server_.port()});
    }

    // Logs in like the client: account check, then log-in with its token.
    wire::LoginRspMsg logIn(const std::string& name, const std::string& password = "secret") {
        wire::LoginReqMsg request;
        // A refused check has no account key; the log-in is then sent with an empty session
        // instead of throwing here.
        request.set_session(check(server_, name, password).value("account", ""));
        request.set_platform("test");
        request.set_zone(1);
        return ask<wire::LoginRspMsg>(request);
    }

    static httplib::Client http(const Server& server) {
        httplib::Client client("127.0.0.1", server.httpPort());
        client.set_read_timeout(defaultTimeout);
        client.set_write_timeout(defaultTimeout);
        return client;
    }

    static nlohmann::json check(const Server& server, const std::string& name, const std::string& password) {
        const auto answer = http(server).Get(
            "/auth",
            httplib::Params{{"uid", rt::toBase64(name)}, {"sid", rt::toBase64(password)}, {"platform", "test"}},
            httplib::Headers{});
        if (!answer || answer->status != 200) throw std::runtime_error("no account check");
        return nlohmann::json::parse(rt::fromBase64(answer->body).value());
    }

    void sendBytes(std::span<const std::uint8_t> bytes) {
        asio::write(socket_, asio::buffer(bytes.data(), bytes.size()));
    }

    // An id of 0 picks the first request id of the message type; its other ids have to be passed
    // explicitly.
    void send(Message& request, int id = 0) {
        PackageOut frame(id ? id : CommandTable::requestIds(*request.GetDescriptor()).front());
        frame.writeText(encodeRequest(request));
        frame.pack();
        sendBytes(frame.span());
    }

    // Waits for the next message with this id; null after the timeout. Other messages are kept for later calls.
    std::unique_ptr<Message> receive(int id, std::chrono::milliseconds timeout = defaultTimeout) {
        // One deadline for the whole call, so unrelated messages don't prolong it.
        const auto end = std::chrono::steady_clock::now() + timeout;
        for (;;) {
            for (auto at = kept_.begin(); at != kept_.end(); ++at)
                if (at->code() == id) {
                    auto message = CommandTable::instance().newAnswer(id);
                    at->readBody(*message);
                    kept_.erase(at);
                    return message;
                }
            // A closed connection also ends the wait with null, before the timeout.
            if (!more(end)) return nullptr;
        }
    }

    template <class M>
    M receive(std::chrono::milliseconds timeout = defaultTimeout) {
        const auto message = receive(CommandTable::answerIds(*M::descriptor()).front(), timeout);
        if (!message) throw std::runtime_error("no " + M::descriptor()->name());
        return static_cast<const M&>(*message);
    }

    // Takes a copy because send needs a modifiable message. An older unread answer of the same
    // type would be returned first.
    template <class Answer, class Request>
    Answer ask(Request request) {
        send(request);
        return receive<Answer>();
    }

    // Whether the server has closed the connection.
    bool closed(std::chrono::milliseconds timeout = defaultTimeout) {
        const auto end = std::chrono::steady_clock::now() + timeout;
        while (more(end)) {
        }
        return closed_;
    }

private:
    // Makes one read and returns whether bytes came, which may be less than a whole frame.
    bool more(std::chrono::steady_clock::time_point end) {
        bool arrived = false;
        socket_.async_read_some(asio::buffer(input_), [&](std::error_code error, std::size_t count) {
            if (error) {
                // An aborted read comes from the cancel below and doesn't mean that the connection
                // is closed.
                closed_ = error != asio::error::operation_aborted;
                return;
            }
            arrived = true;
            decoder_.add(std::span(input_).first(count));
            while (auto frame = decoder_.next()) kept_.push_back(std::move(*frame));
        });
        // A context that has run out of work stays stopped and would run nothing until restarted.
        context_.restart();
        context_.run_until(end);
        // The handler refers to local variables, so a pending read has to end before this method
        // returns. Data that arrived just before the cancel still counts.
        if (!arrived && !closed_) {
            socket_.cancel();
            context_.restart();
            context_.run();
        }
        return arrived;
    }

    const Server& server_;
    asio::io_context context_;
    asio::ip::tcp::socket socket_{context_};
    std::array<std::uint8_t, 4096> input_;
    FrameDecoder decoder_;
    std::deque<PackageIn> kept_;
    bool closed_ = false;
};

}  // namespace korvale::server
