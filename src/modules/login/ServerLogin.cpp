/*
 * Takes one login attempt through its steps: load the zone's tables, check the account if the zone
 * has a check, open the socket, send the login request. Each step starts the next from its
 * callback, and the callbacks are tied to scopes, so ending the scopes in giveUp() stops the chain
 * at any point. connecting_ covers the time up to the open socket, answer_ the wait for the reply,
 * and attempt_ the whole. The handlers for a lost connection are separate and outlive the attempt.
 */
#include "modules/login/ServerLogin.h"

#include "data/session/Session.h"
#include "data/tables/ZoneTables.h"
#include "protocol/Net.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkResultEvent.h"
#include "startup/LoadPanel.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/AppUtil.h"

namespace korvale {
namespace {

constexpr rt::Millis waitingRenewal{5000};
constexpr const char* loggedInElsewhere = "您的帐号在别处登录";

void trace(const std::string& line) {
    GameSDK::instance().logTrace(line);
}

// Platforms may refuse a logout, and repeat the report of a login.
bool changesAccount(const SdkResultEvent& event, const std::string& account) {
    // A refused logout changes nothing, nor does a repeated login with the same uid. A failed
    // login, one without data or one with another uid does.
    if (event.type == SdkResultEvent::LOGOUT_RESULT) return event.success;
    return !event.success || !event.login || event.login->uid != account;
}

// When the connection is lost, on any screen, shows a message and then exits the game.
void watchConnection(SocketManager& sockets) {
    // While the first connection to the signal lives, later calls return here; otherwise each new
    // attempt would add another set of handlers and messages.
    static thread_local std::weak_ptr<rt::Cancellable> watched;  // ends with the SocketManager
    if (!watched.expired()) return;
    // After the message about a login elsewhere, no other reason is shown.
    const auto elsewhere = std::make_shared<std::weak_ptr<ButtonMsgBox>>();
    // The handlers share this weak pointer: this one fills it when the server sends a logout, and
    // the end handler looks there for a message that is still open.
    ProtocolManager::instance().handled.connect([elsewhere](int, const Message& message) {
        if (message.GetDescriptor() == wire::LogoutRspMsg::descriptor() && elsewhere->expired())
            *elsewhere = MsgBox::showMsgBox({.message = loggedInElsewhere, .closable = false});
    });
    const auto end = [elsewhere](std::string_view why) {
        MsgBox::hideWaiting();
        LoadPanel::instance().hide();
        const MsgBox::Box box = elsewhere->lock();
        if (!box) return AppUtil::showSocketMsg(why, true);
        box->hide();
        AppUtil::showSocketMsg(loggedInElsewhere, true, "");
    };
    watched = sockets.closed.connect([end] {
        trace("onSocketClosed");
        end("与服务器断开连接");
    });
    sockets.failed.connect([end](const std::string&) {
        trace("onError");
        end("网络连接超时");
    });
}

}  // namespace

void ServerLogin::begin(const ServerZoneVo& zone) {
    // Ends the previous attempt before anything new is tied to the scopes, which would otherwise
    // be cut off with it.
    giveUp();
    zone_ = zone;
    MsgBox::showWaiting();
    // Ending connecting_ hides the waiting panel, whether the attempt succeeds, fails or is
    // cancelled. The captured object lives as long as this handler.
    connecting_.atEnd([outside = rt::frames().beginExternalWork()] { MsgBox::hideWaiting(); });
    // Loading tables takes longer than the panel stays open by itself.
    rt::frames().repeat(connecting_, waitingRenewal, [] {
        // Shown and hidden as a pair, so that the call in begin() is still matched by the single
        // hide at the end of connecting_.
        MsgBox::showWaiting();
        MsgBox::hideWaiting();
    });
    GameSDK& sdk = GameSDK::instance();
    for (const char* type : {SdkResultEvent::LOGIN_RESULT, SdkResultEvent::LOGOUT_RESULT})
        sdk.on(type).connect(attempt_, [this, account = sdk.loginInfo.uid](const SdkResultEvent& event) {
            // In the game, GameSDK handles a logout.
            if (Session::exists() || !changesAccount(event, account)) return;
            giveUp();
            LoadPanel::instance().hide();
            // Comes last, so a listener finds the old attempt already ended and may call begin()
            // again.
            accountChanged.emit();
        });
    ZoneTables::instance().load(attempt_, zone_.configURL, [this](bool succeeded) {
        succeeded ? enterZone() : fail("游戏数据加载失败，请重试或换个区服");
    });
}

void ServerLogin::enterZone() {
    // Started after the tables have loaded, so their loading time doesn't count. The limit covers
    // the account check and the connection together, until logIn() ends connecting_.
    rt::frames().after(connecting_, connectTimeout, [this] { fail("连接超时"); });
    // Development servers have no account check; they accept the bare account name.
    if (zone_.authURL.empty())
        connect();
    else
        checkAccount();
}

void ServerLogin::giveUp() {
    connecting_.end();
    answer_.end();
    // The scopes end before the socket is dropped, so that no callback of the attempt reacts to
    // the disconnection.
    attempt_.end();
    SocketManager::instance().drop();
}

void ServerLogin::fail(std::string_view tip) {
    giveUp();
    LoadPanel::instance().hide();
    SimpleTips::showTips(tip);
}

void ServerLogin::checkAccount() {
    trace("sendHttpLogin start loginInfo=" + GameSDK::instance().loginInfo.platform);
    trace("AuthURL:" + zone_.authURL);
    AccountCheck::request(attempt_, zone_, GameSDK::instance().loginInfo, [this](const AccountCheck& check) {
        trace(fmt::format("httpLoginCallback error:{} rst:***", check.errCode != 0));
        if (check.errCode == 0) {
            // logIn() sends this ID as the session, so it must be stored before connect().
            GameSDK::instance().loginInfo.accountID = check.account;
            GameSDK::instance().login(GameSDK::instance().loginInfo.uid);
            return connect();
        }
        giveUp();
        check.showError();
        // Only positive codes are reported to the listeners; after a negative one, the player just
        // sees the error.
        if (check.errCode > 0) accountRefused.emit(check.errCode);
    });
}

void ServerLogin::connect() {
    SocketManager& sockets = SocketManager::instance();
    // Has to be set up before connect(), so that a failure of this connection is reported too.
    watchConnection(sockets);
    sockets.opened.once(attempt_, [this] { logIn(); });
    // watchConnection() shows the message.
    sockets.failed.once(connecting_, [this](const std::string&) { giveUp(); });
    trace(fmt::format("IP:{} Port:{}", zone_.address, zone_.port));
    sockets.connect(zone_.address, zone_.port);
}

void ServerLogin::logIn() {
    trace("connectHandler start");
    // The socket is open: this stops the timeout and hides the waiting panel, and the loading
    // panel takes over.
    connecting_.end();
    LoadPanel::instance().show();
    LoadPanel::instance().waitBeyond(answer_);
    // Connected before the request goes out, because the league list is a message of its own,
    // separate from the login answer.
    net().on<wire::LeagueClubListRspMsg>(attempt_, [this](const auto& leagues) {
        trace("clubListHandler");
        leagues_ = leagues;
    });

    GameSDK& sdk = GameSDK::instance();
    wire::LoginReqMsg request;
    request.set_session(sdk.loginInfo.accountID);
    if (const std::string device = sdk.deviceId(); !device.empty()) request.set_imei(device);
    request.set_platform(sdk.PlatformName());
    request.set_zone(zone_.zoneId);
    net().call(attempt_, request,
               [this](const wire::LoginRspMsg& answer) {
                   trace("scLoginHandle code:0");
                   if (!SocketManager::instance().socket().connected()) return;  // watchConnection() shows the message
                   // Only the wait for the answer ends. attempt_ goes on, so platform events still
                   // count until a session exists.
                   answer_.end();
                   loggedIn.emit(answer);
               },
               {.failed = [this](const CallFailure& failure) {
                   trace(fmt::format("scLoginHandle code:{}", failure.errCode));
                   giveUp();
                   LoadPanel::instance().hide();
               }});
    trace("connectHandler end");
}

}  // namespace korvale
