/*
 * Gives the default start of a platform and the purchase of the development platform, both of
 * which report through results.
 */
#include "sdk/BasePlatformSDK.h"

#include "data/Notifiers.h"
#include "data/device/HttpRequest.h"
#include "sdk/SdkRecords.h"
#include "sdk/SdkResultEvent.h"

#include <fmt/format.h>

namespace korvale {

void BasePlatformSDK::initSDK(const SdkInitInfo&) {
    // Emitted during the call, so listeners must be connected before it.
    results.emit({SdkResultEvent::INIT_RESULT, SdkResultEvent::INIT_RESULT});
}

void DevPlatformSDK::pay(const SdkPayInfo& info) {
    HttpRequest(info.notifyUrl, fmt::format("user={}&shop={}", info.roleId, info.shopId))
        .load(payScope_, [this](bool failed, const std::string&) {
            if (failed) TipNotifier::e().onTip.emit("充值尚未开启!");
            // Sent after a failure too, with success set to false.
            results.emit({SdkResultEvent::PAY_RESULT, SdkResultEvent::PAY_RESULT, !failed});
        });
}

}  // namespace korvale
