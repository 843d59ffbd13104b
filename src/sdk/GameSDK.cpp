#include "sdk/GameSDK.h"

#include "runtime/base/Log.h"
#include "sdk/AnalyticsPlatformSDK.h"
#include "sdk/AndroidPlatformSDK.h"
#include "sdk/SdkResultEvent.h"
#include "sdk/SdkTool.h"

namespace korvale {

GameSDK::GameSDK(std::string_view system, std::string developmentServerList)
    : system_(system),
      development_(std::make_unique<DevPlatformSDK>(std::move(developmentServerList))),
      tool_(std::make_unique<BaseSdkTool>()),
      platform_(development_.get()),
      statistics_(development_.get()) {
    if (system == "android" && rt::Extensions::exists()) {
        // Desktops with Linux count as Android, too, but have none of these.
        attempt("setSystem", [&] { tool_ = std::make_unique<AndroidSdkTool>(); });
        attempt("setSystem", [&] { platform_ = (native_ = std::make_unique<AndroidPlatformSDK>()).get(); });
        attempt("setSystem", [&] { statistics_ = (analytics_ = std::make_unique<AnalyticsPlatformSDK>()).get(); });
    }
    on(SdkResultEvent::LOGIN_RESULT).connect(scope_, [this](const SdkResultEvent& e) { applyLogin(e); });
    on(SdkResultEvent::CALLBACK_RESULT).connect(scope_, [this](const SdkResultEvent& e) { onCallbackResult(e); });
}

GameSDK::~GameSDK() = default;

void GameSDK::attempt(std::string_view name, const std::function<void()>& call) {
    try {
        call();
    } catch (const std::exception& e) {
        logTrace(std::string(name) + ":" + e.what());
    }
}

void GameSDK::onCallbackResult(const SdkResultEvent& event) {
    logTrace("onCallbackResult:" + event.type + " " + event.childType + " " + (event.success ? "true" : "false"));
    if (event.childType == SdkResultEvent::PAY_RESULT && event.success && payInfo_)
        statistics("onCallbackResultError", &Sdk::pay, *payInfo_);
}

// A repeated report of the same account keeps the id on the game server. A failed one changes nothing, because payments
// during the game need the account.
void GameSDK::applyLogin(const SdkResultEvent& event) {
    if (!event.success || !event.login) return;
    SdkLoginResult login = *event.login;
    if (login.uid == loginInfo.uid) login.accountID = loginInfo.accountID;
    loginInfo = std::move(login);
}

void GameSDK::armLogoutRestart() {
    logTrace("退出登录面板");
    logoutRestart_.end();
    on(SdkResultEvent::LOGOUT_RESULT).connect(logoutRestart_, [this](const SdkResultEvent& event) {
        if (event.success) restartApp();
    });
}

void GameSDK::initSDK(const SdkInitInfo& info) {
    both("initSDK", &Sdk::initSDK, info);
}

void GameSDK::login(const SdkLoginInfo& info) {
    attempt("login", [&] { platform_->login(info); });
}

void GameSDK::login(const std::string& uid) {
    attempt("login", [&] { statistics_->login(uid); });
}

void GameSDK::pay(const SdkPayInfo& info) {
    payInfo_ = std::make_shared<SdkPayInfo>(info);
    platform("pay", &Sdk::pay, info);
    statistics("pay", &Sdk::payStart, info);
}

void GameSDK::reportError(const std::string& title, const std::string& message) {
    if (system_ == "windows") rt::logError("title:{} error:{}", title, message);
    statistics("reportError", &Sdk::reportError, title, message);
}

void GameSDK::copyFileCache(const std::string& name) {
    attempt("copyFileCache", [&] { tool_->copyFileCache(name); });
}

void GameSDK::exitWindow() {
    attempt("exitWindow", [&] { tool_->exitWindow(); });
}

void GameSDK::logTrace(const std::string& line) {
    try {
        tool_->logTrace(line);
    } catch (const std::exception& e) {
        rt::logWarning("logTrace:{}", e.what());
    }
}

std::string GameSDK::deviceId() {
    std::string id;
    attempt("deviceId", [&] { id = tool_->deviceId(); });
    return id;
}

void GameSDK::restartApp() {
    logTrace("重启游戏!!!");
    attempt("restartApp", [&] { tool_->restartApp(); });
}

}  // namespace korvale
