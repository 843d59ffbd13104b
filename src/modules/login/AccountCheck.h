#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace korvale {

// What the address that checks accounts has answered.
struct AccountCheck {
    static constexpr std::int32_t unreadable = -1;

    std::int32_t errCode = unreadable;  // 0: the account may play
    std::string account;                // with which the game server lets it in; a credential, never logged

    static AccountCheck read(std::string_view body);
};

}  // namespace korvale
