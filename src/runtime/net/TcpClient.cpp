#include "runtime/net/TcpClient.h"

#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>
#include <asio/write.hpp>
#if __has_include(<netinet/tcp.h>)
#include <netinet/tcp.h>
#endif

#include <array>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace rt {

using asio::ip::tcp;
using std::error_code;

namespace {

constexpr std::size_t maxQueuedBytes = 256 * 1024;  // reading pauses at this many bytes, until the next frame

// The threads of all connections. At program exit, waits up to 2 s, so that closing connections can send their
// remaining data while the network library's static objects still exist. A name look-up may take longer than that.
class Threads {
public:
    Threads() {
        // Created first, these static objects are destroyed after this one.
        asio::error::get_system_category(), asio::error::get_netdb_category();
        asio::error::get_addrinfo_category(), asio::error::get_misc_category();
    }
    ~Threads() {
        std::unique_lock lock(mutex_);
        ended_.wait_for(lock, std::chrono::seconds(2), [this] { return running_ == 0; });
    }

    void start(std::function<void()> work) {
        {
            const std::lock_guard lock(mutex_);
            ++running_;
        }
        std::thread([this, work = std::move(work)]() mutable {
            std::exchange(work, {})();
            const std::lock_guard lock(mutex_);
            --running_;
            ended_.notify_all();
        }).detach();
    }

private:
    std::mutex mutex_;
    std::condition_variable ended_;
    int running_ = 0;
};

Threads& threads() {
    static Threads all;
    return all;
}

// Detects dead connections, e.g. after a change of networks: the socket fails when sent data stays unacknowledged for
// `timeout`.
void setAckTimeout([[maybe_unused]] tcp::socket& socket, [[maybe_unused]] Millis timeout) {
#ifdef TCP_USER_TIMEOUT
    const auto millis = unsigned(timeout.count());
    ::setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &millis, sizeof millis);
#endif
}

}  // namespace

// Lives as long as its thread. The client never joins it, because a name look-up can't be interrupted.
struct TcpClient::Connection : std::enable_shared_from_this<Connection> {
    struct Events {
        bool opened = false;
        std::vector<std::uint8_t> bytes;
        bool ended = false;
        std::string error;  // empty if the peer closed the connection
    };

    explicit Connection(TcpClient& owner) : client(&owner) {}

    // On the frame thread.
    void detach() {
        const std::lock_guard lock(mutex);
        client = nullptr;
    }
    Events takeEvents() {
        const std::lock_guard lock(mutex);
        return std::exchange(events, {});
    }
    void setReading(bool on) {
        {
            const std::lock_guard lock(mutex);
            paused = !on;
            if (paused || !std::exchange(idle, false)) return;
        }
        asio::post(context, [this] { read(); });
    }

    // On the connection's thread.
    void run(const std::string& host, std::uint16_t port, Millis timeout, Millis ackTimeout) {
        timer.expires_after(timeout);
        timer.async_wait([this](error_code e) {
            if (!e && !open) end("connection timed out");  // the handler may already be queued
        });
        resolver.async_resolve(
            host, std::to_string(port), [this, ackTimeout](error_code e, const tcp::resolver::results_type& found) {
                if (e || ended) return end(e.message());
                asio::async_connect(socket, found, [this, ackTimeout](error_code failure, const tcp::endpoint&) {
                    if (failure || ended) return end(failure.message());
                    begin(ackTimeout);
                });
            });
        context.run();
    }

    void begin(Millis ackTimeout) {
        open = true;
        timer.cancel();
        error_code ignored;
        socket.set_option(tcp::no_delay(true), ignored);
        setAckTimeout(socket, ackTimeout);
        notify([](Events& out) { out.opened = true; });
        read();
    }

    bool mayRead() {
        const std::lock_guard lock(mutex);
        idle = client && (paused || events.bytes.size() >= maxQueuedBytes);
        return !idle;
    }

    void read() {
        if (ended || !mayRead()) return;
        socket.async_read_some(asio::buffer(arriving), [this](error_code e, std::size_t count) {
            // If the peer closes before it has read all our data, the connection is reset.
            if (e) return end(e == asio::error::eof || e == asio::error::connection_reset ? "" : e.message());
            notify([&](Events& out) { out.bytes.insert(out.bytes.end(), arriving.begin(), arriving.begin() + count); });
            read();
        });
    }

    void write(std::vector<std::uint8_t> bytes) {
        queued.insert(queued.end(), bytes.begin(), bytes.end());
        if (sending.empty()) writeQueued();
    }
    void writeQueued() {
        std::swap(sending, queued);
        if (sending.empty()) {
            if (closing) closeSocket();
            return;
        }
        asio::async_write(socket, asio::buffer(sending), [this](error_code e, std::size_t) {
            sending.clear();
            if (e) queued.clear();  // read() reports the error, after the data that has still arrived
            writeQueued();
        });
    }

    void close() {
        closing = true;
        if (sending.empty()) return closeSocket();
        timer.expires_after(std::chrono::seconds(2));  // in case the peer no longer reads
        timer.async_wait([this](error_code e) {
            if (!e) closeSocket();
        });
    }

    void end(const std::string& error) {
        if (std::exchange(ended, true)) return;
        notify([&](Events& out) { out.ended = true, out.error = error; });
        closeSocket();
    }

    void closeSocket() {
        ended = true;
        work.reset();
        error_code ignored;
        timer.cancel();
        resolver.cancel();
        socket.shutdown(tcp::socket::shutdown_both, ignored);
        socket.close(ignored);
    }

    template <class F>
    void notify(F change) {
        const std::lock_guard lock(mutex);
        if (!client) return;
        change(events);
        if (std::exchange(notified, true)) return;
        client->frames_.post([self = shared_from_this()] {
            TcpClient* owner = nullptr;
            {
                const std::lock_guard lock(self->mutex);
                self->notified = false;
                owner = self->client;
            }
            if (owner) owner->take(self);
        });
    }

    asio::io_context context;
    tcp::resolver resolver{context};
    tcp::socket socket{context};
    asio::steady_timer timer{context};
    asio::executor_work_guard<asio::io_context::executor_type> work{context.get_executor()};  // keeps run() alive
    std::array<std::uint8_t, 65536> arriving;
    std::vector<std::uint8_t> queued, sending;
    bool open = false, closing = false, ended = false;

    std::mutex mutex;  // guards all members below
    TcpClient* client;
    Events events;
    bool notified = false;
    bool paused = false, idle = false;  // paused by the client; no read is pending
};

void TcpClient::connect(const std::string& host, std::uint16_t port, Millis timeout, Millis ackTimeout) {
    close();
    connection_ = std::make_shared<Connection>(*this);
    threads().start([connection = connection_, host, port, timeout, ackTimeout] {
        connection->run(host, port, timeout, ackTimeout);
    });
}

void TcpClient::send(std::span<const std::uint8_t> bytes) {
    if (!connected_) return;
    asio::post(connection_->context,
               [connection = connection_.get(), copy = std::vector(bytes.begin(), bytes.end())]() mutable {
                   connection->write(std::move(copy));
               });
}

void TcpClient::pauseReading(bool paused) {
    if (connection_ && std::exchange(paused_, paused) != paused) connection_->setReading(!paused);
}

void TcpClient::close() {
    connected_ = paused_ = false;
    if (!connection_) return;
    connection_->detach();
    asio::post(connection_->context, [connection = connection_.get()] { connection->close(); });
    connection_.reset();
}

// A listener may close, reconnect or destroy the client, so each step checks whether this connection is still the
// current one.
void TcpClient::take(const std::shared_ptr<Connection>& from) {
    const Connection::Events events = from->takeEvents();
    const auto isCurrent = [&] {
        const std::lock_guard lock(from->mutex);
        return from->client != nullptr;
    };
    if (events.opened) {
        connected_ = true;
        opened.emit();
    }
    if (!events.bytes.empty() && isCurrent()) received.emit(events.bytes);
    if (!isCurrent()) return;
    if (!events.ended) return from->setReading(!paused_);
    close();
    if (events.error.empty())
        closed.emit();
    else
        failed.emit(events.error);
}

}  // namespace rt
