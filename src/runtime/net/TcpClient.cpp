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

constexpr std::size_t maxQueuedBytes = 256 * 1024;  // bytes that wait for the next frame; the peer waits with the rest

// The threads of all connections. A program that ends gives those that are closing time to send what is left, and
// doesn't take the network library's own objects from under them. A name look-up that hangs isn't waited for.
class Threads {
public:
    Threads() {
        // Made now, these outlive this object.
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

// A device that changes its network leaves behind a connection that nobody ends.
void endWhenUnheard([[maybe_unused]] tcp::socket& socket, [[maybe_unused]] Millis limit) {
#ifdef TCP_USER_TIMEOUT
    const auto millis = unsigned(limit.count());
    ::setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &millis, sizeof millis);
#endif
}

}  // namespace

// Lives as long as its thread, which the client never waits for: a name look-up can't be interrupted.
struct TcpClient::Connection : std::enable_shared_from_this<Connection> {
    struct News {
        bool opened = false;
        std::vector<std::uint8_t> bytes;
        bool ended = false;
        std::string fault;  // empty when the peer closed
    };

    explicit Connection(TcpClient& owner) : client(&owner) {}

    // On the frame thread.
    void detach() {
        const std::lock_guard lock(mutex);
        client = nullptr;
    }
    News takeNews() {
        const std::lock_guard lock(mutex);
        return std::exchange(news, {});
    }
    void readOn(bool on) {
        {
            const std::lock_guard lock(mutex);
            held = !on;
            if (held || !std::exchange(rests, false)) return;
        }
        asio::post(context, [this] { read(); });
    }

    // On the connection's thread.
    void run(const std::string& host, std::uint16_t port, Millis limit, Millis silence) {
        timer.expires_after(limit);
        timer.async_wait([this](error_code e) {
            if (!e && !open) end("connection timed out");  // it may have been on its way when the peer answered
        });
        resolver.async_resolve(
            host, std::to_string(port), [this, silence](error_code e, const tcp::resolver::results_type& found) {
                if (e || over) return end(e.message());
                asio::async_connect(socket, found, [this, silence](error_code failure, const tcp::endpoint&) {
                    if (failure || over) return end(failure.message());
                    begin(silence);
                });
            });
        context.run();
    }

    void begin(Millis silence) {
        open = true;
        timer.cancel();
        error_code ignored;
        socket.set_option(tcp::no_delay(true), ignored);
        endWhenUnheard(socket, silence);
        tell([](News& n) { n.opened = true; });
        read();
    }

    bool mayRead() {
        const std::lock_guard lock(mutex);
        rests = client && (held || news.bytes.size() >= maxQueuedBytes);
        return !rests;
    }

    void read() {
        if (over || !mayRead()) return;
        socket.async_read_some(asio::buffer(arriving), [this](error_code e, std::size_t count) {
            // A peer that hangs up before it has read all of ours resets the connection.
            if (e) return end(e == asio::error::eof || e == asio::error::connection_reset ? "" : e.message());
            tell([&](News& n) { n.bytes.insert(n.bytes.end(), arriving.begin(), arriving.begin() + count); });
            read();
        });
    }

    void write(std::vector<std::uint8_t> bytes) {
        waiting.insert(waiting.end(), bytes.begin(), bytes.end());
        if (leaving.empty()) writeWaiting();
    }
    void writeWaiting() {
        std::swap(leaving, waiting);
        if (leaving.empty()) {
            if (closing) shut();
            return;
        }
        asio::async_write(socket, asio::buffer(leaving), [this](error_code e, std::size_t) {
            leaving.clear();
            if (e) waiting.clear();  // read() finds the end, behind what has still arrived
            writeWaiting();
        });
    }

    void close() {
        closing = true;
        if (leaving.empty()) return shut();
        timer.expires_after(std::chrono::seconds(2));  // for a peer that no longer reads
        timer.async_wait([this](error_code e) {
            if (!e) shut();
        });
    }

    void end(const std::string& fault) {
        if (std::exchange(over, true)) return;
        tell([&](News& n) { n.ended = true, n.fault = fault; });
        shut();
    }

    void shut() {
        over = true;
        work.reset();
        error_code ignored;
        timer.cancel();
        resolver.cancel();
        socket.shutdown(tcp::socket::shutdown_both, ignored);
        socket.close(ignored);
    }

    template <class F>
    void tell(F change) {
        const std::lock_guard lock(mutex);
        if (!client) return;
        change(news);
        if (std::exchange(told, true)) return;
        client->frames_.post([self = shared_from_this()] {
            TcpClient* owner = nullptr;
            {
                const std::lock_guard lock(self->mutex);
                self->told = false;
                owner = self->client;
            }
            if (owner) owner->take(self);
        });
    }

    asio::io_context context;
    tcp::resolver resolver{context};
    tcp::socket socket{context};
    asio::steady_timer timer{context};
    asio::executor_work_guard<asio::io_context::executor_type> work{context.get_executor()};  // also while it rests
    std::array<std::uint8_t, 65536> arriving;
    std::vector<std::uint8_t> waiting, leaving;
    bool open = false, closing = false, over = false;

    std::mutex mutex;  // guards what follows
    TcpClient* client;
    News news;
    bool told = false;
    bool held = false, rests = false;  // nobody wants more now; nothing is being read
};

void TcpClient::connect(const std::string& host, std::uint16_t port, Millis limit, Millis silence) {
    close();
    connection_ = std::make_shared<Connection>(*this);
    threads().start(
        [connection = connection_, host, port, limit, silence] { connection->run(host, port, limit, silence); });
}

void TcpClient::send(std::span<const std::uint8_t> bytes) {
    if (!connected_) return;
    asio::post(connection_->context,
               [connection = connection_.get(), copy = std::vector(bytes.begin(), bytes.end())]() mutable {
                   connection->write(std::move(copy));
               });
}

void TcpClient::pauseReading(bool held) {
    if (connection_ && std::exchange(held_, held) != held) connection_->readOn(!held);
}

void TcpClient::close() {
    connected_ = held_ = false;
    if (!connection_) return;
    connection_->detach();
    asio::post(connection_->context, [connection = connection_.get()] { connection->close(); });
    connection_.reset();
}

// A listener may close, connect anew or destroy the client: each step looks whether the connection still stands.
void TcpClient::take(const std::shared_ptr<Connection>& from) {
    const Connection::News news = from->takeNews();
    const auto stands = [&] {
        const std::lock_guard lock(from->mutex);
        return from->client != nullptr;
    };
    if (news.opened) {
        connected_ = true;
        opened.emit();
    }
    if (!news.bytes.empty() && stands()) received.emit(news.bytes);
    if (!stands()) return;
    if (!news.ended) return from->readOn(!held_);
    close();
    if (news.fault.empty())
        closed.emit();
    else
        failed.emit(news.fault);
}

}  // namespace rt
