#pragma once

#include <string>

namespace korvale {

// Codes of publishers' platforms. Channels can have others.
namespace PlatformNames {
inline constexpr const char* DF = "default";
inline constexpr const char* MI = "mi";
inline constexpr const char* UC = "uc";
inline constexpr const char* XY = "xy";
inline constexpr const char* IOS = "third-ios";
inline constexpr const char* DE = "de";
inline constexpr const char* IS = "is";  // the development platform
inline constexpr const char* OS = "os";
}  // namespace PlatformNames

// The account that is logged in on the platform. Everything but the platform's name is a credential: never log it.
struct SdkLoginResult {
    SdkLoginResult() = default;
    SdkLoginResult(std::string uid, std::string platform, std::string session = "", std::string data = "",
                   std::string childChannelId = "");

    std::string uid;       // account id on the platform
    std::string platform;  // one of PlatformNames, or another channel
    std::string session;   // proof of the login; for the game's own accounts the password
    std::string data;      // the platform's complete answer, as JSON text
    std::string childChannelId;
    std::string accountID;  // account id on the game server, once known

    std::string toString() const;       // for logs
    std::string toLoginParams() const;  // query string of the account check
    std::string getDataParam() const;
};

}  // namespace korvale
