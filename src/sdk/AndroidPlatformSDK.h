/*
 * Forwards the game's calls to the publisher's SDK through ane_, mostly unchanged. Results don't
 * come back as return values but as events, which onEvent() turns into results once initSDK() has
 * connected it. Several properties depend on which functions the SDK offers.
 */
#pragma once

#include "sdk/BasePlatformSDK.h"
#include "sdk/GameAne.h"

namespace korvale {

// The publisher's platform on a phone. The constructor throws if its SDK is missing.
class AndroidPlatformSDK final : public BasePlatformSDK {
public:
    using BasePlatformSDK::login;
    void initSDK(const SdkInitInfo& info) override;
    // The using declaration above keeps the overload with a user id visible, which this override
    // would otherwise hide. That one still does nothing here.
    void login(const SdkLoginInfo& info) override { ane_.login(info); }
    void logout() override { ane_.logout(); }
    void switchAccount() override { ane_.switchAccount(); }
    void enterUserCenter() override { ane_.enterUserCenter(); }
    void createFloatButton() override { ane_.createFloatButton(); }
    void showFloatButton(double x, double y, bool visible) override { ane_.showFloatButton(x, y, visible); }
    void hideFloatButton() override { ane_.hideFloatButton(); }
    void destroyFloatButton() override { ane_.destroyFloatButton(); }
    void bindPhone(const std::string& phone) override { ane_.bindPhone(phone); }
    void checkBindPhoneState() override { ane_.checkBindPhoneState(); }
    void setServer(const SdkServerInfo& info) override { ane_.setServerInfo(info); }
    void submitExtendData(const SdkSubmitData& data) override { ane_.submitExtendData(data); }
    void pay(const SdkPayInfo& info) override { ane_.pay(info); }
    void share(const SdkShareInfo& info) override { ane_.share(info); }
    void musicEnable(bool on) override { ane_.musicEnable(on); }

    void invoke() override { ane_.invoke(); }
    void onPause() override { ane_.onPause(); }
    void onResume() override { ane_.onResume(); }
    void onStop() override { ane_.stop(); }
    void onRestart() override { ane_.restart(); }
    void exitSDK() override { ane_.exitSDK(); }
    void dealloc() override { ane_.dealloc(); }

    std::string Sid() override { return ane_.loginAccid(); }
    std::string PlatformName() override;
    std::string getChannelId() override;
    std::string getChannelName() override;
    std::string getUserInfo() override;
    const ChannelConfig* variableParam() override;
    // Goes with requestServerURL(), which gives the address from the channel configuration.
    bool isRequestServerList() override { return true; }
    std::string requestServerURL() override;
    // Without a login function in the SDK, the game has to show its own panel.
    bool isInsideLogin() override { return !ane_.hasFun("login"); }
    bool isOpenPay() override { return ane_.hasFun("payMoney"); }
    // If the SDK has no exit function, the platform doesn't ask the player.
    bool isExecExit() override { return ane_.hasFun("exitSDK"); }
    bool isExecAndroid() override { return true; }

private:
    void onEvent(const SdkEvent& event);

    GameAne ane_;
    // Holds the connection whose handler uses this object. Declared after ane_, so it is destroyed
    // first.
    rt::Scope eventScope_;
};

}  // namespace korvale
