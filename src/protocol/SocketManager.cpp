/*
 * Passes the packages of one socket on through `packageReady`, either at once or through a queue
 * that is drained in limited portions by a function run per frame. The end of a connection takes
 * the same path: it is stored in `pendingClose_` and announced only when the queue is empty, so
 * listeners first get what arrived before it. Starting a new connection first drops the old one
 * with its queue and its stored end.
 */
#include "protocol/SocketManager.h"

#include "protocol/CommandIds.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Log.h"

#include <array>
#include <utility>

namespace korvale {
namespace {

constexpr std::string_view tag = "SocketManager";

constexpr std::array immediateCodes{0x6000, int{ResponseCmd::FORMATION_PLAYER_RSP}, 0x4022};
constexpr int maxPerDrain = 20;
constexpr std::size_t maxQueued = 200;  // frames; above this, reading is paused
constexpr int millisBetweenDrains = 8;
constexpr int beforeManagers = 100;  // priority among the functions of a frame

}  // namespace

SocketManager::SocketManager(NetHost& host, rt::Frames& frames) : host_(host), frames_(frames), socket_(frames) {
    const auto trace = [this](std::string_view text) { host_.trace(NetHost::Level::Socket, tag, text); };
    socket_.opened.connect([this, trace] { trace("connectted"), opened.emit(); });
    socket_.closed.connect([this, trace] {
        trace("[Socket Closed]");
        rt::logWarning("the connection to the game server was closed");
        // Stored instead of emitted, as packages may still be queued; notifyEnd() emits it at once
        // if there are none.
        pendingClose_ = [this] { closed.emit(); };
        notifyEnd();
    });
    socket_.failed.connect([this, trace](const std::string& error) {
        trace(fmt::format("[Socket Error: {} ]", error));
        rt::logWarning("the connection to the game server failed: {}", error);
        pendingClose_ = [this, error] { failed.emit(error); };
        notifyEnd();
    });
    socket_.received.connect([this](PackageIn& package) { setReceiveSocketData(package); });
    frames_.every(
        scope_, [this] { onEnterFrame(); }, beforeManagers);
}

void SocketManager::connect(const std::string& ip, int port) {
    host_.trace(NetHost::Level::Socket, tag, fmt::format("connecting server:{} port:{}", ip, port));
    ip_ = ip;
    port_ = port;
    begin();
}

void SocketManager::reconnect() {
    host_.trace(NetHost::Level::Socket, tag, fmt::format("Reconnecting...ip:{},port:{}", ip_, port_));
    socket_.close();
    begin();
}

void SocketManager::begin() {
    drop();
    socket_.connect(ip_, port_);
}

void SocketManager::drop() {
    socket_.close(false);
    receiveQueue_.clear();
    pendingClose_ = {};
    ended.emit();
}

void SocketManager::notifyEnd() {
    if (!pendingClose_ || !receiveQueue_.empty()) return;
    // Empties the member before the call, so a listener that starts a new connection finds no old
    // end pending.
    std::exchange(pendingClose_, {})();
    ended.emit();
}

bool SocketManager::sendPackage(PackageOut& package) {
    if (!socket_.connected()) {
        if (!pendingClose_) host_.showSocketMsgBox("网络连接超时");  // otherwise the actual reason is reported soon
        return false;
    }
    socket_.send(package);
    return true;
}

void SocketManager::setReceiveSocketData(PackageIn& package) {
    // These codes overtake packages that are already queued, so their handlers can't rely on
    // earlier messages having been handled.
    if (rt::contains(immediateCodes, package.code()))
        packageReady.emit(package);
    else
        receiveQueue_.push_back(std::move(package));
    socket_.pauseReading(receiveQueue_.size() >= maxQueued);
}

void SocketManager::onEnterFrame() {
    const std::int64_t now = frames_.clock().millis();
    // Drains at most once in more than 8 ms, however high the frame rate: a difference of 8 still
    // waits, 9 drains.
    if (now - lastDrainTime_ <= millisBetweenDrains) return;
    lastDrainTime_ = now;
    for (int i = 0; i < maxPerDrain && !receiveQueue_.empty(); ++i) {
        // Taken out of the queue before it is handled, because a handler may call drop(), which
        // clears the queue. The loop then ends, as it checks for an empty queue each time.
        PackageIn package = std::move(receiveQueue_.front());
        receiveQueue_.pop_front();
        packageReady.emit(package);
    }
    // Lets reading go on once there is room: 205 queued packages become 185 after a full drain,
    // which is below the limit.
    socket_.pauseReading(receiveQueue_.size() >= maxQueued);
    notifyEnd();
}

}  // namespace korvale
