#pragma once

#include <string>

namespace korvale {

// The codes of the publishers' platforms that the game knows; a channel may bring others.
namespace PlatformNames {
inline constexpr const char* DF = "default";
inline constexpr const char* MI = "mi";
inline constexpr const char* UC = "uc";
inline constexpr const char* XY = "xy";
inline constexpr const char* IOS = "third-ios";
inline constexpr const char* DE = "de";
inline constexpr const char* IS = "is";  // the development adapter
inline constexpr const char* OS = "os";
}  // namespace PlatformNames

// The account that is logged in on the platform. All but the platform's name are credentials: never log them.
struct SdkLoginResult {
    SdkLoginResult() = default;
    SdkLoginResult(std::string uid, std::string platform, std::string session = "", std::string data = "",
                   std::string childChannelId = "");

    std::string uid;       // the account at the platform
    std::string platform;  // one of PlatformNames, or another channel
    std::string session;   // what proves the log-in; for an account of the game's own its password
    std::string data;      // the platform's whole answer, as JSON text
    std::string childChannelId;
    std::string accountID;  // the account at the game server, once it is known

    std::string toString() const;       // for logs
    std::string toLoginParams() const;  // the query of the account check
    std::string getDataParam() const;
};

}  // namespace korvale
