#pragma once

#include "runtime/base/Scope.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace korvale {

struct SdkLoginResult;
struct ServerZoneVo;

// The answer of the server that checks accounts.
struct AccountCheck {
    static constexpr std::int32_t unreadable = -1;  // or there was no answer
    static constexpr std::int32_t notSent = -2;     // the password could have been read by others

    std::int32_t errCode = unreadable;  // 0: the login is valid
    std::string account;                // credential for the game server; never logged

    static AccountCheck read(std::string_view body);

    // Passwords of the game's own accounts are only sent to secure URLs from a secure server list. Platform logins are
    // sent as their servers expect them.
    static void request(rt::Scope& scope, const ServerZoneVo& zone, const SdkLoginResult& login,
                        std::function<void(const AccountCheck&)> done);
    void showError() const;
};

}  // namespace korvale
