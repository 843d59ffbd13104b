#include "sdk/PurchaseReports.h"

#include "data/Json.h"
#include "data/Notifiers.h"
#include "data/device/FileCacheUtils.h"
#include "data/device/HttpRequest.h"
#include "data/tables/GameConfigManager.h"
#include "engine/RandomCode.h"
#include "runtime/Frames.h"
#include "runtime/base/Base64.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"
#include "runtime/system/Vault.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkRecords.h"

#include <algorithm>
#include <cmath>

namespace korvale {

using nlohmann::json;

namespace {

constexpr std::size_t idLength = 30;
constexpr int accepted = 0, insufficientBalance = 1004;
constexpr rt::Millis firstPause{15'000}, maxPause{300'000};
constexpr std::string_view storeKey = "purchases";  // a list of encrypted texts

json readStore() {
    json purchases = parseJson(FileCacheUtils::instance().getValue(storeKey, true).value_or(""));
    return purchases.is_array() ? purchases : json::array();
}

void writeStore(const json& purchases) {
    FileCacheUtils::instance().setValue(storeKey, purchases.dump(), true);
}

// Proves to the payment server who has paid.
std::string loginData() {
    GameSDK& sdk = GameSDK::instance();
    const std::string user = sdk.getUserInfo();
    if (user.empty()) return sdk.loginInfo.getDataParam();
    sdk.logTrace("getUserInfo exec succ!");
    return rt::toBase64(user);
}

// Returns the payment server of the zone in which the player has paid. It may have moved since.
std::string addressOf(const json& purchase) {
    const std::vector<ServerZoneVo>& zones = GameConfigManager::instance().zoneList();
    const auto zone = std::ranges::find(zones, jsonInt(jsonMember(purchase, "zoneId")), &ServerZoneVo::zoneId);
    return zone == zones.end() ? jsonText(jsonMember(purchase, "address")) : zone->notifyURL;
}

// Returns -1 for an answer without a code, such as the error page of a proxy.
int codeOf(const std::string& answer) {
    const auto parsed = parseJson(answer);
    const auto& code = jsonMember(parsed, "code");
    return std::isnan(jsonReal(code)) ? -1 : jsonInt(code);
}

}  // namespace

// The report on one purchase. It contains credentials of the buyer: never log it.
struct PurchaseReports::Report {
    json purchase;
    std::string sealed{};  // the stored text; empty if the device can't encrypt it
    rt::Millis pause = firstPause;
    rt::Scope scope{};
};

PurchaseReports::PurchaseReports() = default;
PurchaseReports::~PurchaseReports() = default;

void PurchaseReports::add(const std::string& data) {
    const ServerZoneVo& zone = GameConfigManager::instance().currentZone();
    const json purchase{{"id", RandomCode::makeCode(idLength)},
                        {"zoneId", zone.zoneId},
                        {"address", zone.notifyURL},
                        {"data", data},
                        {"uid", GameSDK::instance().loginInfo.uid},
                        {"loginData", loginData()}};
    Report& report = reports_.emplace_back(purchase);
    store(report);
    send(report);
}

void PurchaseReports::store(Report& report) {
    if (report.sealed.empty()) report.sealed = rt::vault().seal(toJsonString(report.purchase)).value_or("");
    json purchases = readStore();
    if (report.sealed.empty() || rt::contains(purchases, json(report.sealed))) return;
    purchases.push_back(report.sealed);
    writeStore(purchases);
}

void PurchaseReports::resume() {
    for (const json& entry : readStore()) {
        const std::string sealed = jsonText(entry);
        if (std::ranges::count(reports_, sealed, &Report::sealed) > 0) continue;
        if (const auto purchase = rt::vault().open(sealed))
            send(reports_.emplace_back(parseJson(*purchase), sealed));
        else
            rt::logWarning("a stored purchase can't be decrypted");
    }
}

void PurchaseReports::send(Report& report) {
    GameSDK& sdk = GameSDK::instance();
    const auto text = [&](const char* name) { return jsonText(jsonMember(report.purchase, name)); };
    sdk.logTrace("PayDataJsonString:***");
    // The platform may have renewed the buyer's login since. That of another account would credit the wrong player.
    const std::string login = text("uid") == sdk.loginInfo.uid ? loginData() : text("loginData");
    sdk.logTrace("insideNotifyParam:***");  // hides the purchase and the account
    HttpRequest(addressOf(report.purchase), "platformName=" + rt::percentEncoded(sdk.PlatformName()) +
                                                "&data=" + rt::percentEncoded(rt::toBase64(text("data"))) +
                                                "&loginData=" + rt::percentEncoded(login) + "&purchaseId=" + text("id"))
        .load(report.scope,
              [this, &report](bool failed, const std::string& answer) { onAnswer(report, failed, answer); });
}

void PurchaseReports::onAnswer(Report& report, bool failed, const std::string& answer) {
    const int code = failed ? -1 : codeOf(answer);
    GameSDK::instance().logTrace(fmt::format("insideNotifyParamBack: isError={} rst={}", failed, code));
    if (code != accepted && code != insufficientBalance) {
        GameSDK::instance().logTrace(failed ? "insideNotifyParamBack error,so exec 执行了延时回调:"
                                            : "insideNotifyParamBack exec 执行了延时回调:");
        rt::logWarning("the payment server hasn't accepted a purchase, code {}; it is reported again in {} s", code,
                       report.pause / rt::Millis(1000));
        store(report);  // the disk may have been full before
        rt::frames().after(report.scope, report.pause, [this, &report] { send(report); });
        report.pause = std::min(2 * report.pause, maxPause);
        return;
    }
    json purchases = readStore();
    std::erase(purchases.get_ref<json::array_t&>(), json(report.sealed));
    writeStore(purchases);
    reports_.remove_if([&report](const Report& other) { return &other == &report; });
    if (code == insufficientBalance) TipNotifier::e().onBox.emit("余额不足,请联系客服!");
}

}  // namespace korvale
