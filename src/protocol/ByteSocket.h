#pragma once

#include "protocol/Package.h"
#include "protocol/PriorityQueue.h"
#include "runtime/net/TcpClient.h"

#include <string>

namespace korvale {

// The connection to the game server, which sends and receives frames. Can be connected any number of times; no frame
// of an earlier connection is reported on a later one.
class ByteSocket {
public:
    explicit ByteSocket(rt::Frames& frames);

    rt::Signal<> opened;
    rt::Signal<PackageIn&> received;  // positioned at its body
    rt::Signal<> closed;
    rt::Signal<const std::string&> failed;

    bool connected() const { return tcp_.connected(); }
    bool isSame(const std::string& ip, int port) const { return ip == ip_ && port == port_; }

    void connect(const std::string& ip, int port);
    void send(PackageOut& package);          // ignored without a connection
    void sendString(std::string_view text);  // the text with a 16-bit length, outside any frame
    void close(bool dispatch = true);
    void pauseReading(bool paused) { tcp_.pauseReading(paused); }  // the server has to wait then

    // In priority mode, off by default, frames are queued by level, and a limited number is emitted every 50 ms.
    bool isPriproty = false;
    int priprotyFrameCountLimit = 10;
    void setPriproty(int code, int level) { queue_.setLevel(code, level); }

private:
    void decode(std::span<const std::uint8_t> bytes);
    void deliver(PackageIn package);
    void priprotyProcess();

    rt::TcpClient tcp_;
    rt::Frames& frames_;
    FrameDecoder decoder_;
    PriorityQueue queue_;
    rt::Scope timer_;
    int session_ = 0;
    std::string ip_;
    int port_ = 0;
};

}  // namespace korvale
