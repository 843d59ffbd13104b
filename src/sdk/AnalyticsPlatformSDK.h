/*
 * Translates the game's statistics calls into named requests with a list of arguments. Apart from
 * initSDK(), the overrides go through send(), which passes the request to the service opened by
 * the constructor. The service receives the arguments by position, so their order here is part of
 * the protocol.
 */
#pragma once

#include "runtime/system/Extension.h"
#include "sdk/BasePlatformSDK.h"

#include <memory>

namespace korvale {

// Reports usage statistics to the device's analytics service, without waiting for answers.
class AnalyticsPlatformSDK final : public BasePlatformSDK {
public:
    static constexpr const char* extensionId = "com.korvale.analytics";

    AnalyticsPlatformSDK();  // throws if the device has no such service

    using BasePlatformSDK::login;
    // Overridden to stay silent: the base version would emit INIT_RESULT.
    void initSDK(const SdkInitInfo&) override {}
    // This override alone would hide the other login() overload, hence the using declaration
    // above.
    void login(const std::string& uid) override { send("accountLogin", {uid}); }
    void logout() override { send("accountLogout"); }
    void dealloc() override { send("processEnd"); }
    void submitExtendData(const SdkSubmitData& data) override;
    void onPause() override { send("pause"); }
    void onResume() override { send("resume"); }

    // Also called by submitExtendData(), so a level can be reported from both.
    void upLevel(std::int32_t level) override { send("accountLevel", {level}); }
    void pointBegin(const std::string& levelId) override { send("levelBegin", {levelId}); }
    void pointComplete(const std::string& levelId) override { send("levelComplete", {levelId}); }
    void pointFail(const std::string& levelId, const std::string& reason) override {
        send("levelFail", {levelId, reason});
    }
    void taskBegin(const std::string& taskId, const std::string& taskType) override;
    void taskComplete(const std::string& taskId) override { send("taskComplete", {taskId}); }
    void taskFail(const std::string& taskId, const std::string& reason) override { send("taskFail", {taskId, reason}); }
    void setCoinNum(double count, const std::string& coinType) override { send("coinBalance", {count, coinType}); }
    // The reason comes last in the parameters but first in the request, here and in coinLost().
    // The item requests keep it last.
    void coinGain(const std::string& coinType, double amount, double balance, const std::string& reason) override {
        send("coinGain", {reason, coinType, amount, balance});
    }
    void coinLost(const std::string& coinType, double amount, double balance, const std::string& reason) override {
        send("coinLost", {reason, coinType, amount, balance});
    }
    void itemGet(const std::string& itemId, const std::string& itemType, double count,
                 const std::string& reason) override {
        send("itemGet", {itemId, itemType, count, reason});
    }
    void itemConsume(const std::string& itemId, const std::string& itemType, double count,
                     const std::string& reason) override {
        send("itemConsume", {itemId, itemType, count, reason});
    }
    void customEvents(const std::string& eventId, const std::string& label) override;
    void reportError(const std::string& title, const std::string& message) override { send("error", {title, message}); }

private:
    // The argument list lives only until the call returns. Any result of the call is dropped.
    void send(std::string_view request, std::initializer_list<rt::ExtensionValue> arguments = {}) {
        service_->call(request, arguments);
    }

    // Never null once the constructor has finished.
    std::shared_ptr<rt::Extension> service_;
};

}  // namespace korvale
