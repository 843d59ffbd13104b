#pragma once

#include "runtime/system/Extension.h"
#include "sdk/SdkRecords.h"
#include "sdk/TypedSignals.h"

#include <memory>
#include <string>
#include <string_view>

namespace korvale {

// A report of the platform SDK on one of its operations.
struct SdkEvent {
    static constexpr const char* CALLBACKTYE_GAME_SDK = "GameSDKCallback";  // emitted for every report, first

    std::string type;      // name of the signal that emits it
    std::string backType;  // the report's own type: "LoginBack", "PayBack", …
    nlohmann::json data;   // may contain the session of an account: never log it

    bool succeeded() const;
};

// The publisher's platform SDK, which runs outside the game as a native extension. An operation is a named call; its
// result arrives later as a report.
class GameAne {
public:
    static constexpr const char* extensionId = "com.zurn.ane.android";

    GameAne();  // throws if the device has no such SDK

    TypedSignals<SdkEvent> events;

    void initSDK(const SdkInitInfo& info) { call("initSDK", toJsonString(info)); }
    void login() { call("login"); }
    void login(const SdkLoginInfo& info) { call("login", toJsonString(info)); }
    void logout() { call("logout"); }
    void switchAccount() { call("switchAccount"); }
    void submitExtendData(const SdkSubmitData& data) { call("submitExtendData", toJsonString(data)); }
    void enterUserCenter() { call("enterUserCenter"); }
    void setServerInfo(const SdkServerInfo& info) { call("setServer", toJsonString(info)); }
    void createFloatButton() { call("createFloatButton"); }
    void showFloatButton(double x, double y, bool visible) {
        call("showFloatButton", toJsonString({{"x", x}, {"y", y}, {"visible", visible}}));
    }
    void hideFloatButton() { call("hideFloatButton"); }
    void destroyFloatButton() { call("destroyFloatButton"); }
    void onPause() { call("pause"); }
    void onResume() { call("resume"); }
    void stop() { call("stop"); }
    void restart() { call("restart"); }
    void pay(const SdkPayInfo& info) { call("payMoney", toJsonString(info)); }
    void exitSDK() { call("exitSDK"); }
    void dealloc() { call("dealloc"); }
    void share(const SdkShareInfo& info) { call("share", toJsonString(info)); }
    void bindPhone(const std::string& phone = "") { call("bindPhone", phone); }
    void checkBindPhoneState() { call("checkBindPhoneState"); }
    void invoke() { call("invoke"); }
    void musicEnable(bool on) { call("musicEnable", toJsonString({{"isEnable", on}})); }

    bool hasFun(const std::string& name);  // whether this channel's SDK supports the call
    // Empty if the SDK doesn't provide them.
    std::string getVersion() { return textOf("getVersion"); }
    std::string getChannelId() { return textOf("getChannelId"); }
    std::string getChannelName() { return textOf("getChannelName"); }
    std::string getUserInfo() { return textOf("getUserInfo"); }

    // The platform's id of the current account, or empty.
    const std::string& loginAccid() const { return loginAccid_; }

private:
    rt::ExtensionValue call(std::string_view name, const std::string& text = "");
    std::string textOf(std::string_view name);
    void onReport(const std::string& report);

    std::shared_ptr<rt::Extension> extension_;
    std::string loginAccid_;
    rt::Scope scope_;
};

}  // namespace korvale
