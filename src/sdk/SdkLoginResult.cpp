/*
 * Holds a platform login and turns it into the query string of the account check, whose form
 * depends on the platform, or into a log text without credentials.
 */
#include "sdk/SdkLoginResult.h"

#include "runtime/base/Base64.h"
#include "runtime/net/UrlLoader.h"

namespace korvale {
namespace {
// Base64 can contain +, / and =, which have their own meaning in a query string, so it is
// percent-encoded as well: "a" becomes "YQ==" and then "YQ%3D%3D".
std::string base64Value(std::string_view text) {
    return rt::percentEncoded(rt::toBase64(text));
}
}  // namespace

SdkLoginResult::SdkLoginResult(std::string uid, std::string platform, std::string session, std::string data,
                               std::string childChannelId)
    : uid(std::move(uid)),
      platform(std::move(platform)),
      session(std::move(session)),
      data(std::move(data)),
      childChannelId(childChannelId.empty() ? this->platform : std::move(childChannelId)) {}

std::string SdkLoginResult::toString() const {
    return "Login uid=***\tplatform:" + platform;
}

std::string SdkLoginResult::toLoginParams() const {
    // This form names the session token, uses no Base64 and leaves out the platform.
    if (platform == PlatformNames::IOS)
        return "uid=" + rt::percentEncoded(uid) + "&token=" + rt::percentEncoded(session);
    const std::string shortForm =
        "uid=" + base64Value(uid) + "&sid=" + base64Value(session) + "&platform=" + rt::percentEncoded(platform);
    if (platform == PlatformNames::UC || platform == PlatformNames::MI) return shortForm;
    return shortForm + "&data=" + base64Value(data) + "&childChannelId=" + base64Value(childChannelId);
}

// Plain Base64 without percent-encoding, unlike the values in toLoginParams.
std::string SdkLoginResult::getDataParam() const {
    return rt::toBase64(data);
}

}  // namespace korvale
