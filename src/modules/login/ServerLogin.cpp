#include "modules/login/ServerLogin.h"

#include "data/device/HttpRequest.h"
#include "protocol/Net.h"
#include "runtime/base/Log.h"
#include "sdk/GameSDK.h"
#include "startup/LoadPanel.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/AppUtil.h"

namespace korvale {

namespace {

void endGame(std::string_view why) {
    MsgBox::hideWaiting();
    LoadPanel::instance().hide();
    AppUtil::showSocketMsg(why, true);
}

// From the first connection to the end of the run, whatever screen is up: without the server there is no game.
void watchConnection(SocketManager& sockets) {
    static thread_local std::weak_ptr<rt::Link> watched;  // goes with the connection's owner
    if (!watched.expired()) return;
    const auto why = std::make_shared<std::string_view>("与服务器断开连接");
    ProtocolManager::instance().handled.connect([why](int, const Message& news) {
        if (news.GetDescriptor() != wire::LogoutRspMsg::descriptor()) return;
        *why = "您的帐号在别处登录";
        MsgBox::showMsgBox({.message = std::string(*why), .closable = false});
    });
    watched = sockets.closed.connect([why] { endGame(*why); });
    sockets.failed.connect([](const std::string&) { endGame("网络连接超时"); });
}

}  // namespace

void ServerLogin::begin(const ServerZoneVo& zone) {
    giveUp();
    zone_ = zone;
    MsgBox::showWaiting();
    connecting_.atEnd([outside = rt::frames().awaitOutside()] { MsgBox::hideWaiting(); });
    rt::frames().after(connecting_, connectLimit, [this] { fail("连接超时"); });
    // A zone without a check takes the account's bare name: a server for development.
    if (zone_.authURL.empty())
        connect();
    else
        checkAccount();
}

void ServerLogin::giveUp() {
    connecting_.end();
    answer_.end();
    attempt_.end();
    SocketManager::instance().drop();
}

void ServerLogin::fail(std::string_view tip) {
    giveUp();
    LoadPanel::instance().hide();
    SimpleTips::showTips(tip);
}

void ServerLogin::checkAccount() {
    const HttpRequest question(zone_.authURL, GameSDK::instance().loginInfo.toLoginParams());
    question.load(attempt_, [this](bool failed, const std::string& text) {
        const AccountCheck check = failed ? AccountCheck{} : AccountCheck::read(text);
        rt::logInfo("account check: {}", check.errCode);
        if (check.errCode == 0) {
            GameSDK::instance().loginInfo.accountID = check.account;
            GameSDK::instance().login(check.account);
            return connect();
        }
        if (check.errCode == AccountCheck::unreadable) return fail("连接超时");
        giveUp();
        MsgBox::showErrorMsgBox(check.errCode);
        accountRefused.emit(check.errCode);
    });
}

void ServerLogin::connect() {
    SocketManager& sockets = SocketManager::instance();
    watchConnection(sockets);
    sockets.opened.once(attempt_, [this] { logIn(); });
    // The watch tells the player.
    sockets.failed.once(connecting_, [this](const std::string&) { giveUp(); });
    sockets.connect(zone_.address, zone_.port);
}

void ServerLogin::logIn() {
    connecting_.end();
    LoadPanel::instance().show();
    LoadPanel::instance().waitBeyond(answer_);
    net().on<wire::LeagueClubListRspMsg>(attempt_, [this](const auto& leagues) { leagues_ = leagues; });

    GameSDK& sdk = GameSDK::instance();
    wire::LoginReqMsg request;
    request.set_session(sdk.loginInfo.accountID);
    request.set_imei(sdk.deviceId());
    request.set_platform(sdk.PlatformName());
    request.set_zone(zone_.zoneId);
    net().call(attempt_, request,
               [this](const wire::LoginRspMsg& answer) {
                   if (!SocketManager::instance().socket().connected()) return;  // the watch tells the player
                   answer_.end();
                   loggedIn.emit(answer);
               },
               {.failed = [this](const CallFailure&) {
                   giveUp();
                   LoadPanel::instance().hide();
               }});
}

}  // namespace korvale
