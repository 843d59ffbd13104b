/*
 * Accepts TCP connections, turns their bytes into protobuf requests for the callbacks and sends
 * messages back as frames. Reading and writing are chains of asynchronous calls, each started by
 * the handler of the one before. The handlers hold shared pointers that keep their connection
 * alive, while the port itself has only weak ones. Nothing is locked, so the handlers and the
 * calls to `send` and `close` must not run at the same time on different threads.
 */
#include "server/net/GamePort.h"

#include "protocol/Codec.h"
#include "protocol/CommandTable.h"
#include "protocol/Package.h"
#include "runtime/base/Log.h"

#include <asio/buffer.hpp>
#include <asio/post.hpp>
#include <asio/write.hpp>

#include <array>
#include <deque>
#include <vector>

namespace korvale::server {
namespace {

using asio::ip::tcp;

// 16 << 20 is 16,777,216 bytes, or 16 MiB. The frame being written counts until it has gone out
// whole.
constexpr std::size_t maxUnsentBytes = 16 << 20;

class Connection final : public Client, public std::enable_shared_from_this<Connection> {
public:
    // Keeps a reference to the port's own callbacks, so the `GamePort` has to outlive its
    // connections.
    Connection(tcp::socket socket, const GamePort::Callbacks& callbacks)
        : socket_(std::move(socket)), callbacks_(callbacks) {}

    void read() {
        socket_.async_read_some(asio::buffer(input_),
                                [self = shared_from_this()](std::error_code error, std::size_t n) {
                                    if (error) return self->end();
                                    if (self->process(n)) self->read();
                                });
    }

    void send(int id, google::protobuf::Message& message) override {
        if (closing_) return;
        PackageOut frame(id);
        frame.writeText(encodeBody(message));
        frame.pack();
        output_.push_back(frame.take());
        unsentBytes_ += output_.back().size();
        // A queue of one means that no write was under way. With more, the handler in `write` gets
        // to this frame by itself.
        if (output_.size() == 1) write();
        if (unsentBytes_ > maxUnsentBytes) disconnectSlowReader();
    }

    // With frames still queued, the handler in `write` calls `end` after the last one.
    void close() override {
        closing_ = true;
        if (output_.empty()) end();
    }

private:
    // Handles received bytes; returns false if the connection is closed.
    bool process(std::size_t count) {
        try {
            decoder_.add(std::span(input_).first(count));
            while (auto frame = decoder_.next()) {
                // One read can bring several frames, and a callback may close the connection while
                // handling one; the rest are then dropped.
                if (closing_) return false;
                receive(*frame);
            }
            return !closing_;
        } catch (const std::exception& e) {
            rt::logWarning("client {} disconnected: {}", name.empty() ? "without a name" : name, e.what());
            end();
            return false;
        }
    }

    void receive(PackageIn& frame) {
        const auto message = CommandTable::instance().newRequest(frame.code());
        if (!message) throw FramingError("command " + std::to_string(frame.code()) + " is unknown");
        if (frame.checkSum() != frame.calculateCheckSum()) throw FramingError("wrong checksum");
        frame.readBody(*message);
        callbacks_.receive(shared_from_this(), frame.code(), *message);
    }

    // Disconnects a client that doesn't read, before its output queue fills the memory. Deferred, since the caller may
    // be iterating over the clients.
    void disconnectSlowReader() {
        rt::logWarning("client {} disconnected: it doesn't read", name);
        closing_ = true;
        asio::post(socket_.get_executor(), [self = shared_from_this()] { self->end(); });
    }

    // Only one write runs at a time, since parallel ones could mix their bytes in the stream. The
    // buffer refers to the front frame, which therefore stays in the queue until the handler runs;
    // `push_back` on a deque doesn't move it.
    void write() {
        asio::async_write(socket_, asio::buffer(output_.front()),
                          [self = shared_from_this()](std::error_code error, std::size_t count) {
                              if (error) return self->end();
                              self->unsentBytes_ -= count;
                              self->output_.pop_front();
                              if (!self->output_.empty()) return self->write();
                              if (self->closing_) self->end();
                          });
    }

    void end() {
        closing_ = true;
        std::error_code ignored;
        socket_.shutdown(tcp::socket::shutdown_both, ignored);
        socket_.close(ignored);
        callbacks_.left(shared_from_this());
    }

    tcp::socket socket_;
    const GamePort::Callbacks& callbacks_;
    FrameDecoder decoder_;
    std::array<std::uint8_t, 16384> input_;
    std::deque<std::vector<std::uint8_t>> output_;
    std::size_t unsentBytes_ = 0;
    bool closing_ = false;
};

}  // namespace

GamePort::GamePort(asio::io_context& context, std::uint16_t port, Callbacks callbacks)
    : callbacks_(std::move(callbacks)), address_(asio::ip::address_v4::loopback(), port), acceptor_(context, address_) {
    // Replaces port 0 by the one that the system chose, so `port()` reports it and `setOpen(true)`
    // binds it again.
    address_ = acceptor_.local_endpoint();
    accept();
}

void GamePort::accept() {
    acceptor_.async_accept([this](std::error_code error, tcp::socket socket) {
        // `setOpen(false)` cancels the pending call and so ends the chain; after other errors the
        // port goes on accepting.
        if (error == asio::error::operation_aborted) return;
        if (!error) {
            // Without Nagle's algorithm, a push isn't delayed until the client has acknowledged the answer before it.
            std::error_code ignored;
            socket.set_option(tcp::no_delay(true), ignored);
            const auto client = std::make_shared<Connection>(std::move(socket), callbacks_);
            std::erase_if(clients_, [](const auto& gone) { return gone.expired(); });
            clients_.push_back(client);
            client->read();
        }
        accept();
    });
}

void GamePort::setOpen(bool open) {
    if (open == acceptor_.is_open()) return;
    if (open) {
        acceptor_ = tcp::acceptor(acceptor_.get_executor(), address_);
        return accept();
    }
    acceptor_.close();
    for (const auto& client : std::exchange(clients_, {}))
        if (const auto connected = client.lock()) connected->close();
}

}  // namespace korvale::server
