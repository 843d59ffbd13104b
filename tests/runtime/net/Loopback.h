#pragma once

#include "runtime/Frames.h"

#include <asio/ip/tcp.hpp>

#include <functional>
#include <future>
#include <thread>

namespace rt {

// A server on 127.0.0.1 that treats one client after the other as the test says.
class Loopback {
public:
    using Socket = asio::ip::tcp::socket;

    explicit Loopback(std::function<void(Socket&)> serve, int clients = 1)
        : thread_([this, serve = std::move(serve), clients] {
              for (int i = 0; i < clients; ++i) {
                  asio::error_code e;
                  acceptor_.accept(socket_, e);
                  if (e) break;
                  try {
                      serve(socket_);
                  } catch (const std::exception&) {
                      // The client has gone; the test looks at the client.
                  }
                  socket_ = Socket(context_);
              }
              ended_.set_value();
          }) {}
    // A client that no longer reads, or never came, has failed its test and holds up nobody else's.
    ~Loopback() {
        if (ended_.get_future().wait_for(std::chrono::seconds(20)) != std::future_status::ready) {
            ::shutdown(socket_.native_handle(), SHUT_RDWR);
            ::shutdown(acceptor_.native_handle(), SHUT_RDWR);
        }
        thread_.join();
    }

    std::uint16_t port() const { return port_; }

private:
    asio::io_context context_;
    asio::ip::tcp::acceptor acceptor_{context_, {asio::ip::make_address("127.0.0.1"), 0}};
    std::uint16_t port_ = acceptor_.local_endpoint().port();
    Socket socket_{context_};
    std::promise<void> ended_;
    std::thread thread_;
};

// Steps the frames, in real time, until something holds; false when it takes too long.
template <class F>
bool stepUntil(Frames& frames, F holds, Millis limit = Millis{60'000}) {
    const auto end = std::chrono::steady_clock::now() + limit;
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        frames.step();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}

}  // namespace rt
