#pragma once

#include "protocol/Package.h"
#include "protocol/PriorityQueue.h"
#include "runtime/net/TcpClient.h"

#include <string>

namespace korvale {

// The connection to the game server, in frames. It may connect any number of times; nothing of an earlier
// connection reaches a later one.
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
    void send(PackageOut& package);          // nothing when not connected
    void sendString(std::string_view text);  // a text with its 16-bit length, outside any frame
    void close(bool dispatch = true);
    void hold(bool held) { tcp_.pauseReading(held); }  // lets the server wait with what it still has

    // In priority mode, which is off, frames wait by level and some are handed on every 50 ms.
    bool isPriproty = false;
    int priprotyFrameCountLimit = 10;
    void setPriproty(int code, int level) { waiting_.setLevel(code, level); }

private:
    void cut(std::span<const std::uint8_t> bytes);
    void handOn(PackageIn package);
    void priprotyProcess();

    rt::TcpClient tcp_;
    rt::Frames& frames_;
    FrameDecoder cutter_;
    PriorityQueue waiting_;
    rt::Scope timer_;
    int session_ = 0;
    std::string ip_;
    int port_ = 0;
};

}  // namespace korvale
