#pragma once

#include "protocol/ByteSocket.h"
#include "protocol/NetHost.h"
#include "runtime/base/Current.h"

#include <deque>
#include <functional>
#include <string>

namespace korvale {

// Owns the connection to the game server. Limits the messages handled per frame, to keep the frame rate. Doesn't
// reconnect by itself: the login screen decides what happens after a loss.
class SocketManager : public rt::Current<SocketManager> {
public:
    explicit SocketManager(NetHost& host, rt::Frames& frames = rt::frames());
    static SocketManager& instance() { return current(); }

    rt::Signal<> opened;
    // Emitted when all messages that arrived before have been handled.
    rt::Signal<> closed;
    rt::Signal<const std::string&> failed;
    rt::Signal<PackageIn&> packageReady;
    rt::Signal<> ended;  // a connection is over, for whatever reason

    void connect(const std::string& ip, int port);
    void reconnect();  // to the same address
    void close() { socket_.close(); }
    void drop();  // closes without `closed` or `failed`, and discards queued packages

    // Without a connection, notifies the player and returns false.
    bool sendPackage(PackageOut& package);

    bool hasQueuedPackages() const { return !receiveQueue_.empty(); }

    ByteSocket& socket() { return socket_; }
    const std::string& ip() const { return ip_; }
    int port() const { return port_; }

private:
    void begin();
    void notifyEnd();
    void setReceiveSocketData(PackageIn& package);
    void onEnterFrame();

    NetHost& host_;
    rt::Frames& frames_;
    ByteSocket socket_;
    std::deque<PackageIn> receiveQueue_;
    std::function<void()> pendingClose_;
    std::int64_t lastDrainTime_ = 0;
    std::string ip_;
    int port_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
