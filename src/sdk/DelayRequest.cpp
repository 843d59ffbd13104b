#include "sdk/DelayRequest.h"

#include "data/Json.h"
#include "data/Notifiers.h"
#include "data/device/HttpRequest.h"
#include "data/tables/GameConfigManager.h"
#include "runtime/base/Base64.h"
#include "runtime/net/UrlLoader.h"
#include "sdk/GameSDK.h"

namespace korvale {
namespace {
constexpr int accepted = 0, insufficientBalance = 1004;

int codeOf(const std::string& answer) {
    const auto json = parseJson(answer);
    const auto& code = jsonMember(json, "code");
    return code.is_number() ? jsonInt(code) : -1;
}
}  // namespace

DelayRequest::DelayRequest(const std::string& data, rt::Millis delay, int count)
    : address_(GameConfigManager::instance().currentZone().notifyURL),
      purchase_("platformName=" + rt::percentEncoded(GameSDK::instance().PlatformName()) +
                "&data=" + rt::percentEncoded(rt::toBase64(data))),
      login_(GameSDK::instance().loginInfo.getDataParam()),
      delay_(delay),
      count_(count) {}

void DelayRequest::start(const std::string& data, rt::Millis delay, int count) {
    std::shared_ptr<DelayRequest>(new DelayRequest(data, delay, count))->attempt();
}

void DelayRequest::attempt() {
    if (count_-- < 1) return;
    GameSDK::instance().logTrace("PayDataJsonString:***");
    // The platform's account data may have changed since the purchase.
    const std::string user = GameSDK::instance().getUserInfo();
    if (!user.empty()) GameSDK::instance().logTrace("getUserInfo exec succ!");
    const std::string login = user.empty() ? login_ : rt::toBase64(user);
    GameSDK::instance().logTrace("insideNotifyParam:***");  // hides the purchase and the account
    HttpRequest(address_, purchase_ + "&loginData=" + rt::percentEncoded(login))
        .load(scope_,
              [self = shared_from_this()](bool failed, const std::string& answer) { self->onAnswer(failed, answer); });
}

void DelayRequest::onAnswer(bool failed, const std::string& answer) {
    const int code = failed ? -1 : codeOf(answer);
    GameSDK::instance().logTrace(fmt::format("insideNotifyParamBack: isError={} rst={}", failed, code));
    if (code == accepted) return;
    if (code == insufficientBalance) {
        TipNotifier::e().onBox.emit("余额不足,请联系客服!");
        return;
    }
    GameSDK::instance().logTrace(failed ? "insideNotifyParamBack error,so exec 执行了延时回调:"
                                        : "insideNotifyParamBack exec 执行了延时回调:");
    rt::frames().after(scope_, delay_, [self = shared_from_this()] { self->attempt(); });
}

}  // namespace korvale
