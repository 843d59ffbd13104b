#pragma once

#include "runtime/Frames.h"

#include <asio/ip/tcp.hpp>

#include <functional>
#include <future>
#include <thread>

namespace rt {

// A server on 127.0.0.1 that calls `serve` for one client after the other.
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
                      // The client has disconnected; the test checks the client's side.
                  }
                  socket_ = Socket(context_);
              }
              ended_.set_value();
          }) {}
    // Unblocks the thread if the client hangs or never connects, so that a failed test doesn't stall the run.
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

// Runs frames in real time until `holds` is true. Returns false on timeout.
template <class F>
bool stepUntil(Frames& frames, F holds, Millis timeout = Millis{60'000}) {
    const auto end = std::chrono::steady_clock::now() + timeout;
    while (!holds()) {
        if (std::chrono::steady_clock::now() > end) return false;
        frames.step();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}

}  // namespace rt
