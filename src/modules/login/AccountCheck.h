#pragma once

#include "runtime/base/Scope.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace korvale {

struct SdkLoginResult;
struct ServerZoneVo;

// The answer of the address that checks accounts.
struct AccountCheck {
    static constexpr std::int32_t unreadable = -1;  // or there was no answer
    static constexpr std::int32_t notAsked = -2;    // a password would have travelled for all to read

    std::int32_t errCode = unreadable;  // 0: the account may play
    std::string account;                // with which the game server lets it in; a credential, never logged

    static AccountCheck read(std::string_view body);

    // The publishers' log-ins go as their servers want them; the game's own passwords only where nobody listens.
    static void ask(rt::Scope& scope, const ServerZoneVo& zone, const SdkLoginResult& login,
                    std::function<void(const AccountCheck&)> done);
    void tellFault() const;  // to the player
};

}  // namespace korvale
