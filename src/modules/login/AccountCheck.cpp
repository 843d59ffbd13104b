/*
 * Asks a zone's authentication URL whether a login is valid and reduces the reply to an error code
 * and an account. request() either sends the login or refuses to, read() decodes the reply, and
 * showError() picks the message for the resulting code. The two negative codes are set on this
 * side, so a caller can tell a missing answer from a refusal.
 */
#include "modules/login/AccountCheck.h"

#include "data/Json.h"
#include "data/device/HttpRequest.h"
#include "data/tables/ChannelConfig.h"
#include "runtime/Frames.h"
#include "runtime/base/Base64.h"
#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"
#include "sdk/GameSDK.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {
namespace {

// Whether nobody else in the network can read a password that is sent to `authURL`, or has replaced that URL in the
// server list.
bool isSafeForPasswords(const std::string& authURL) {
    const std::string serverList = GameSDK::instance().requestServerURL();
    return rt::isSecureUrl(authURL) && (rt::isSecureUrl(serverList) || rt::isLocalFile(serverList));
}

}  // namespace

AccountCheck AccountCheck::read(std::string_view body) {
    const auto text = rt::fromBase64(body);
    const auto answer = parseJson(text.value_or(""));
    const auto& errCode = jsonMember(answer, "errCode");
    if (!errCode.is_number() && !errCode.is_string()) return {};
    AccountCheck check{jsonInt(errCode), jsonText(jsonMember(answer, "account"))};
    // Code 0 without an account can't be used for the game server, so {"errCode":0} ends up as
    // unreadable (-1), not as a valid login.
    if (check.errCode == 0 && check.account.empty()) return {};
    return check;
}

void AccountCheck::request(rt::Scope& scope, const ServerZoneVo& zone, const SdkLoginResult& login,
                           std::function<void(const AccountCheck&)> done) {
    // The refusal is delivered through frames() as well, so `done` doesn't run inside this call,
    // and the caller can finish its setup first.
    if (GameSDK::instance().isInsideLogin() && !isSafeForPasswords(zone.authURL))
        return void(rt::frames().next(scope, [done = std::move(done)] { done({notSent, ""}); }));
    HttpRequest(zone.authURL, login.toLoginParams())
        .load(scope, [done = std::move(done)](bool failed, const std::string& text) {
            const AccountCheck check = failed ? AccountCheck{} : read(text);
            rt::logInfo("account check: {}", check.errCode);
            done(check);
        });
}

void AccountCheck::showError() const {
    if (errCode == notSent)
        MsgBox::showMsgBox({.message = "该服务器的连接没有加密，为保护你的密码，无法登录"});
    else if (errCode == unreadable)
        SimpleTips::showTips("连接超时");
    else
        MsgBox::showErrorMsgBox(errCode);
}

}  // namespace korvale
