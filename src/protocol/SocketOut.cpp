/*
 * Forwards packages to the socket and keeps a guard flag, which a guarded command sets and the
 * next received frame or a timer clears. Sending is never held back by it.
 */
#include "protocol/SocketOut.h"

#include <random>

namespace korvale {

SocketOut::SocketOut(ByteSocket& socket, rt::Frames& frames) : socket_(socket), frames_(frames) {
    socket_.received.connect(scope_, [this](PackageIn&) { endGuard(); });
}

void SocketOut::sendPackage(PackageOut& package) {
    // A guarded command sent during the guard doesn't extend it.
    if (guardedCodes_.contains(package.code()) && !guardPending_) {
        guardPending_ = true;
        frames_.after(guard_, guardTime, [this] { endGuard(); });
    }
    socket_.send(package);
}

void SocketOut::endGuard() {
    guardPending_ = false;
    guard_.end();
}

const ByteCipher::Key& SocketOut::makeConnectionKey() {
    std::random_device random;
    std::uniform_int_distribution<int> byte(1, 255);
    for (auto& b : connectionKey_) b = std::uint8_t(byte(random));
    return connectionKey_;
}

}  // namespace korvale
