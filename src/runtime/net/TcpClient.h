#pragma once

#include "runtime/Frames.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace rt {

// One connection at a time to a TCP server. A thread of its own moves the bytes; everything that happens is
// told on the frame thread, and nothing of an earlier connection is told after connect() or close().
class TcpClient {
public:
    static constexpr Millis connectTimeout{30'000};
    static constexpr Millis silenceLimit{60'000};  // for the peer's device to confirm what was sent

    explicit TcpClient(Frames& frames = rt::frames()) : frames_(frames) {}
    TcpClient(const TcpClient&) = delete;
    TcpClient& operator=(const TcpClient&) = delete;
    ~TcpClient() { close(); }

    Signal<> opened;
    Signal<std::span<const std::uint8_t>> received;
    Signal<> closed;                    // by the peer
    Signal<const std::string&> failed;  // not reached in time, refused, broken

    void connect(const std::string& host, std::uint16_t port, Millis limit = connectTimeout,
                 Millis silence = silenceLimit);
    bool connected() const { return connected_; }
    void send(std::span<const std::uint8_t> bytes);  // nothing when not connected
    void close();                                    // what was sent still goes out
    void pauseReading(bool held);                    // reads no more for now: the peer has to wait

private:
    struct Connection;
    void take(const std::shared_ptr<Connection>& from);

    Frames& frames_;
    std::shared_ptr<Connection> connection_;
    bool connected_ = false, held_ = false;
};

}  // namespace rt
