#pragma once

#include "protocol/ByteSocket.h"
#include "protocol/NetHost.h"
#include "runtime/base/Current.h"

#include <deque>
#include <functional>
#include <string>

namespace korvale {

// Owns the connection to the game server. What arrives is handed up at a pace that leaves the frames smooth.
// Nothing here connects again after a loss; the login screen decides what the player sees.
class SocketManager : public rt::Current<SocketManager> {
public:
    explicit SocketManager(NetHost& host, rt::Frames& frames = rt::frames());
    static SocketManager& instance() { return current(); }

    rt::Signal<> opened;
    // Told when all that had arrived before is handed up.
    rt::Signal<> closed;
    rt::Signal<const std::string&> failed;
    rt::Signal<PackageIn&> packageReady;
    rt::Signal<> ended;  // nothing more comes of a connection, for whatever reason

    void connect(const std::string& ip, int port);
    void reconnect();  // to the same address
    void close() { socket_.close(); }
    void drop();  // without a word; what it still had to say counts no more

    // Without a connection the player is told, and nothing is sent.
    bool sendPackage(PackageOut& package);

    // Something has come and waits for the next frame.
    bool hasQueuedPackages() const { return !receiveQueue_.empty(); }

    ByteSocket& socket() { return socket_; }
    const std::string& ip() const { return ip_; }
    int port() const { return port_; }

private:
    void begin();
    void tellEnd();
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
