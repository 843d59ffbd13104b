#pragma once

#include "protocol/ByteCipher.h"
#include "protocol/ByteSocket.h"

#include <set>
#include <string_view>

namespace korvale {

// An alternative way to send frames, with a guard on some commands and a key for the connection. The current server
// needs neither.
class SocketOut {
public:
    static constexpr std::string_view KEYWAY_RANDOM = "KEYWAY_Random";
    static constexpr std::string_view KEYWAY_RSA = "keyWay_Rsa";
    static constexpr rt::Millis guardTime{5000};

    SocketOut(ByteSocket& socket, rt::Frames& frames);

    // True for five seconds after a guarded command was sent, or until any frame arrives.
    bool guardPending() const { return guardPending_; }
    void sendPackage(PackageOut& package);

    const ByteCipher::Key& makeConnectionKey();  // eight random bytes, none of them 0

private:
    void endGuard();

    ByteSocket& socket_;
    rt::Frames& frames_;
    const std::set<int> guardedCodes_{7};
    bool guardPending_ = false;
    ByteCipher::Key connectionKey_{};
    rt::Scope guard_, scope_;
};

}  // namespace korvale
