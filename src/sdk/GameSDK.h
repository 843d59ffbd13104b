#pragma once

#include "runtime/base/Current.h"
#include "sdk/BasePlatformSDK.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace korvale {

class BaseSdkTool;

// Gives the game access to the publisher's platform, the statistics and the device's tools. The development platform
// replaces whatever is missing. Exceptions in these calls are logged, and the game continues.
//
//     GameSDK::instance().on(SdkResultEvent::LOGIN_RESULT).connect(scope_, [this](const SdkResultEvent& event) { … });
//     GameSDK::instance().login(SdkLoginInfo{…});
class GameSDK : public rt::Current<GameSDK> {
public:
    // `system`: "windows", "android" or "ios". `developmentServerList`: URL of the server list on the development
    // platform.
    explicit GameSDK(std::string_view system, std::string developmentServerList = "");
    ~GameSDK();
    static GameSDK& instance() { return current(); }

    rt::Signal<const SdkResultEvent&>& on(std::string_view resultType) { return platform_->results.on(resultType); }

    SdkLoginResult loginInfo;    // empty before the first login
    bool isInitSuccess = false;  // according to the last INIT_RESULT

    bool isDevSdk() const { return platform_ == development_.get(); }
    bool isAnalyticsActive() const { return statistics_ != development_.get(); }
    void armLogoutRestart();  // from now on, a logout restarts the application

    // Account.
    void initSDK(const SdkInitInfo& info);
    void login(const SdkLoginInfo& info);
    void login(const std::string& uid);  // reports the login to the statistics, with the platform's id
    void logout() { both("logout", &Sdk::logout); }
    void switchAccount() { platform("switchAccount", &Sdk::switchAccount); }
    void enterUserCenter() { platform("enterUserCenter", &Sdk::enterUserCenter); }
    void createFloatButton() { platform("createFloatButton", &Sdk::createFloatButton); }
    void showFloatButton(double x, double y, bool visible) {
        platform("showFloatButton", &Sdk::showFloatButton, x, y, visible);
    }
    void hideFloatButton() { platform("hideFloatButton", &Sdk::hideFloatButton); }
    void destroyFloatButton() { platform("destroyFloatButton", &Sdk::destroyFloatButton); }
    void bindPhone(const std::string& phone = "") { platform("bindPhone", &Sdk::bindPhone, phone); }
    void checkBindPhoneState() { platform("checkBindPhoneState", &Sdk::checkBindPhoneState); }
    void setServer(const SdkServerInfo& info) { platform("setServer", &Sdk::setServer, info); }
    void submitExtendData(const SdkSubmitData& data) { both("submitExtendData", &Sdk::submitExtendData, data); }
    void pay(const SdkPayInfo& info);
    void share(const SdkShareInfo& info) { platform("share", &Sdk::share, info); }
    void musicEnable(bool on) { platform("musicEnable", &Sdk::musicEnable, on); }

    // Lifecycle of the application.
    void invoke() { platform("invoke", &Sdk::invoke); }
    void onPause() { statistics("onPause", &Sdk::onPause); }
    void onResume() { statistics("onResume", &Sdk::onResume); }
    void onStop() { platform("onStop", &Sdk::onStop); }
    void onRestart() { platform("onRestart", &Sdk::onRestart); }
    void exitSDK() { platform("exitSDK", &Sdk::exitSDK); }
    void dealloc() { both("dealloc", &Sdk::dealloc); }

    // Properties of the platform. Missing texts are empty.
    std::string Sid() { return platform_->Sid(); }
    std::string PlatformName() { return platform_->PlatformName(); }
    bool isOpenPay() { return platform_->isOpenPay(); }
    bool isExecExit() { return platform_->isExecExit(); }
    bool isExecAndroid() { return platform_->isExecAndroid(); }
    std::string getChannelId() { return answer<std::string>("getChannelId", &Sdk::getChannelId, PlatformNames::DF); }
    std::string getChannelName() {
        return answer<std::string>("getChannelName", &Sdk::getChannelName, PlatformNames::DF);
    }
    std::string getUserInfo() { return answer<std::string>("getUserInfo", &Sdk::getUserInfo); }
    std::string imei() { return answer<std::string>("imei", &Sdk::imei); }
    const ChannelConfig* variableParam() { return answer<const ChannelConfig*>("variableParam", &Sdk::variableParam); }
    bool isInsideLogin() { return answer<bool>("isInsideLogin", &Sdk::isInsideLogin); }
    bool isRequestServerList() { return answer<bool>("isRequestServerList", &Sdk::isRequestServerList); }
    std::string requestServerURL() { return answer<std::string>("requestServerURL", &Sdk::requestServerURL); }

    // Statistics.
    void upLevel(std::int32_t level) { statistics("upLevel", &Sdk::upLevel, level); }
    void pointBegin(const std::string& levelId) { statistics("pointBegin", &Sdk::pointBegin, levelId); }
    void pointComplete(const std::string& levelId) { statistics("pointComplete", &Sdk::pointComplete, levelId); }
    void pointFail(const std::string& levelId, const std::string& reason = "无") {
        statistics("pointFail", &Sdk::pointFail, levelId, reason);
    }
    void taskBegin(const std::string& taskId, const std::string& taskType) {
        statistics("taskBegin", &Sdk::taskBegin, taskId, taskType);
    }
    void taskComplete(const std::string& taskId) { statistics("taskComplete", &Sdk::taskComplete, taskId); }
    void taskFail(const std::string& taskId, const std::string& reason = "无") {
        statistics("taskFail", &Sdk::taskFail, taskId, reason);
    }
    void setCoinNum(double count, const std::string& coinType) {
        statistics("setCoinNnum", &Sdk::setCoinNum, count, coinType);
    }
    void coinGain(const std::string& coinType, double amount, double balance, const std::string& reason = "获得") {
        statistics("coinGain", &Sdk::coinGain, coinType, amount, balance, reason);
    }
    void coinLost(const std::string& coinType, double amount, double balance, const std::string& reason = "消耗") {
        statistics("coinLost", &Sdk::coinLost, coinType, amount, balance, reason);
    }
    void itemGet(const std::string& itemId, const std::string& itemType, double count,
                 const std::string& reason = "获得") {
        statistics("itemGet", &Sdk::itemGet, itemId, itemType, count, reason);
    }
    void itemConsume(const std::string& itemId, const std::string& itemType, double count,
                     const std::string& reason = "消耗") {
        statistics("itemConsume", &Sdk::itemConsume, itemId, itemType, count, reason);
    }
    void customEvents(const std::string& eventId, const std::string& label = "") {
        statistics("customEvents", &Sdk::customEvents, eventId, label);
    }
    void reportError(const std::string& title, const std::string& message);

    // Device.
    void copyFileCache(const std::string& name);
    void exitWindow();
    void logTrace(const std::string& line);  // writes to the device's log
    std::string deviceId();
    void restartApp();

private:
    using Sdk = BasePlatformSDK;

    // Runs the call and logs exceptions under its name.
    void attempt(std::string_view name, const std::function<void()>& call);
    template <class... P, class... A>
    void callOn(Sdk* target, std::string_view name, void (Sdk::*operation)(P...), const A&... arguments) {
        attempt(name, [&] { (target->*operation)(arguments...); });
    }
    template <class... P, class... A>
    void platform(std::string_view name, void (Sdk::*operation)(P...), const A&... arguments) {
        callOn(platform_, name, operation, arguments...);
    }
    template <class... P, class... A>
    void statistics(std::string_view name, void (Sdk::*operation)(P...), const A&... arguments) {
        callOn(statistics_, name, operation, arguments...);
    }
    template <class... P, class... A>
    void both(std::string_view name, void (Sdk::*operation)(P...), const A&... arguments) {
        platform(name, operation, arguments...);
        statistics(name, operation, arguments...);
    }
    template <class T>
    T answer(std::string_view name, T (Sdk::*getter)(), T fallback = {}) {
        attempt(name, [&] { fallback = (platform_->*getter)(); });
        return fallback;
    }
    void applyLogin(const SdkResultEvent& event);
    void onCallbackResult(const SdkResultEvent& event);

    std::string system_;
    std::unique_ptr<Sdk> development_, native_, analytics_;
    std::unique_ptr<BaseSdkTool> tool_;
    Sdk* platform_;                              // native_ or development_
    Sdk* statistics_;                            // analytics_ or development_
    std::shared_ptr<const SdkPayInfo> payInfo_;  // of the last payment
    rt::Scope scope_, logoutRestart_;
};

}  // namespace korvale
