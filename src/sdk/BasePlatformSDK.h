#pragma once

#include "sdk/SdkLoginResult.h"
#include "sdk/TypedSignals.h"

#include <cstdint>
#include <string>

namespace korvale {

struct ChannelConfig;
struct SdkInitInfo;
struct SdkLoginInfo;
struct SdkPayInfo;
struct SdkResultEvent;
struct SdkServerInfo;
struct SdkShareInfo;
struct SdkSubmitData;

// The interface of a publisher's platform. By default its functions do nothing; platforms override what they support.
class BasePlatformSDK {
public:
    virtual ~BasePlatformSDK() = default;

    TypedSignals<SdkResultEvent> results;

    // Account.
    virtual void initSDK(const SdkInitInfo& info);     // reports INIT_RESULT
    virtual void login(const SdkLoginInfo&) {}         // reports LOGIN_RESULT
    virtual void login(const std::string& /*uid*/) {}  // reports the login to the statistics
    virtual void logout() {}                           // reports LOGOUT_RESULT
    virtual void switchAccount() {}
    virtual void enterUserCenter() {}
    virtual void createFloatButton() {}
    virtual void showFloatButton(double /*x*/, double /*y*/, bool /*visible*/) {}
    virtual void hideFloatButton() {}
    virtual void destroyFloatButton() {}
    virtual void bindPhone(const std::string& /*phone*/) {}
    virtual void checkBindPhoneState() {}
    virtual void setServer(const SdkServerInfo&) {}
    virtual void submitExtendData(const SdkSubmitData&) {}
    virtual void pay(const SdkPayInfo&) {}  // reports PAY_RESULT
    virtual void payStart(const SdkPayInfo&) {}
    virtual void share(const SdkShareInfo&) {}
    virtual void musicEnable(bool /*on*/) {}

    // Lifecycle of the application.
    virtual void invoke() {}
    virtual void onPause() {}
    virtual void onResume() {}
    virtual void onStop() {}
    virtual void onRestart() {}
    virtual void exitSDK() {}  // reports EXIT_RESULT or EXIT_INSIDE_RESULT
    virtual void dealloc() {}

    // Properties.
    virtual std::string Sid() { return {}; }  // the platform's id of the current account
    virtual std::string PlatformName() { return PlatformNames::DF; }
    virtual std::string getChannelId() { return PlatformNames::DF; }
    virtual std::string getChannelName() { return PlatformNames::DF; }
    virtual std::string getUserInfo() { return {}; }  // a JSON object
    virtual std::string imei() { return {}; }
    virtual const ChannelConfig* variableParam() { return nullptr; }
    virtual bool isRequestServerList() { return false; }
    virtual std::string requestServerURL() { return {}; }
    virtual bool isInsideLogin() { return false; }  // the game shows its own login panel
    virtual bool isOpenPay() { return false; }
    virtual bool isExecExit() { return false; }     // the platform itself asks the player before the game exits
    virtual bool isExecAndroid() { return false; }  // a native SDK is running

    // Statistics.
    virtual void upLevel(std::int32_t /*level*/) {}
    virtual void pointBegin(const std::string& /*levelId*/) {}
    virtual void pointComplete(const std::string& /*levelId*/) {}
    virtual void pointFail(const std::string& /*levelId*/, const std::string& /*reason*/) {}
    virtual void taskBegin(const std::string& /*taskId*/, const std::string& /*taskType*/) {}
    virtual void taskComplete(const std::string& /*taskId*/) {}
    virtual void taskFail(const std::string& /*taskId*/, const std::string& /*reason*/) {}
    virtual void setCoinNum(double /*count*/, const std::string& /*coinType*/) {}
    virtual void coinGain(const std::string& /*coinType*/, double /*amount*/, double /*balance*/,
                          const std::string& /*reason*/) {}
    virtual void coinLost(const std::string& /*coinType*/, double /*amount*/, double /*balance*/,
                          const std::string& /*reason*/) {}
    virtual void itemGet(const std::string& /*itemId*/, const std::string& /*itemType*/, double /*count*/,
                         const std::string& /*reason*/) {}
    virtual void itemConsume(const std::string& /*itemId*/, const std::string& /*itemType*/, double /*count*/,
                             const std::string& /*reason*/) {}
    virtual void customEvents(const std::string& /*eventId*/, const std::string& /*label*/) {}
    virtual void reportError(const std::string& /*title*/, const std::string& /*message*/) {}
};

// The platform for development, without a publisher: accounts are created in the game's own login panel, and
// purchases are free if the zone's server accepts them from such a client.
class DevPlatformSDK final : public BasePlatformSDK {
public:
    explicit DevPlatformSDK(std::string serverList) : serverList_(std::move(serverList)) {}

    std::string PlatformName() override { return PlatformNames::IS; }
    bool isInsideLogin() override { return true; }
    bool isRequestServerList() override { return true; }
    std::string requestServerURL() override { return serverList_; }
    bool isOpenPay() override { return true; }
    void pay(const SdkPayInfo& info) override;

private:
    std::string serverList_;
    rt::Scope payScope_;
};

}  // namespace korvale
