#pragma once

#include "runtime/Frames.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace rt {

// One TCP connection at a time. The socket has a thread of its own; signals are emitted on the frame thread. After
// connect() or close(), no more signals of the previous connection follow.
class TcpClient {
public:
    static constexpr Millis connectTimeout{30'000};
    static constexpr Millis defaultAckTimeout{60'000};  // how long sent data may stay unacknowledged

    explicit TcpClient(Frames& frames = rt::frames()) : frames_(frames) {}
    TcpClient(const TcpClient&) = delete;
    TcpClient& operator=(const TcpClient&) = delete;
    ~TcpClient() { close(); }

    Signal<> opened;
    Signal<std::span<const std::uint8_t>> received;
    Signal<> closed;                    // by the peer
    Signal<const std::string&> failed;  // timeout, refused or broken connection

    void connect(const std::string& host, std::uint16_t port, Millis timeout = connectTimeout,
                 Millis ackTimeout = defaultAckTimeout);
    bool connected() const { return connected_; }
    void send(std::span<const std::uint8_t> bytes);  // ignored when not connected
    void close();                                    // queued data is still sent
    void pauseReading(bool paused);                  // the peer's data then stays queued on its side

private:
    struct Connection;
    void take(const std::shared_ptr<Connection>& from);

    Frames& frames_;
    std::shared_ptr<Connection> connection_;
    bool connected_ = false, paused_ = false;
};

}  // namespace rt
