/*
 * Starts payments on the platform and matches the two answers that follow, one from the platform
 * and one from the game server. A payment first fills a record, then remembers the goods, then
 * hands the record to GameSDK. A successful platform result starts a wait that blocks the same
 * goods, and in some channels the result also goes to the payment server. The game server's result
 * ends the wait and calls the callback. The answers can come in either order; unreported_ keeps a
 * late platform answer from starting a wait that is already over.
 */
#include "sdk/RechargeManager.h"

#include "data/Json.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/tables/GameConfigManager.h"
#include "engine/RandomCode.h"
#include "protocol/Net.h"
#include "runtime/Frames.h"
#include "runtime/base/Base64.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkHelper.h"
#include "sdk/SdkRecords.h"
#include "sdk/SdkResultEvent.h"
#include "sdk/SdkRole.h"

#include "shop.pb.h"

#include <algorithm>

namespace korvale {
namespace {
constexpr std::size_t orderNumberLength = 30;
// Searched for within the platform's desc, so it has to match the platform's wording character for
// character.
constexpr const char* resultUnknown = "用户支付结果未知";

}  // namespace

// Both handlers use the maps of this object. scope_ is the last member and so is destroyed before
// them.
RechargeManager::RechargeManager() {
    GameSDK::instance().on(SdkResultEvent::PAY_RESULT).connect(scope_, [this](const SdkResultEvent& event) {
        onPayResult(event);
    });
    net().on<wire::PayRMBResultRspMsg>(scope_, [this](const wire::PayRMBResultRspMsg& result) {
        onServerResult(result.err_code(), result.shop_id());
    });
}

// span::first requires a count within the span, so the size limits it: 4 goods give 4, 10 give 6.
std::span<const ShopRmbVo> RechargeManager::firstSixGoods() {
    return goods().first(std::min<std::size_t>(goods().size(), 6));
}

// The pointer leads into the config table, not to a copy. Each call of goods() returns a new span,
// but over the same entries, so their iterators can be compared.
const ShopRmbVo* RechargeManager::findGoods(std::int32_t id) {
    const auto at = std::ranges::find(goods(), id, &ShopRmbVo::id);
    return at == goods().end() ? nullptr : &*at;
}

// If several goods have the price 1, the first in table order is taken.
std::int32_t RechargeManager::oneYuanGoodsId() {
    const auto at = std::ranges::find(goods(), 1, &ShopRmbVo::price);
    return at == goods().end() ? -1 : at->id;
}

// A ratio below 2 leaves the price whole, which also keeps 0 from being a divisor. Otherwise the
// division is done in double and gives two decimals: price 6 with ratio 100 becomes "0.06", with
// ratio 1 it stays "6".
std::string RechargeManager::amountOf(std::int32_t price, std::int32_t moneyRadio) {
    return moneyRadio < 2 ? std::to_string(price) : fmt::format("{:.2f}", double(price) / moneyRadio);
}

void RechargeManager::pay(rt::Scope& scope, const ShopRmbVo& goods, Callback callback) {
    GameSDK& sdk = GameSDK::instance();
    GameSDK::instance().logTrace("开始调用充值");
    if (!sdk.isOpenPay()) return TipNotifier::e().onTip.emit("充值尚未开启!");
    // The wait applies to one goods id; other goods can still be bought. An expired entry may stay
    // in the map, because only its time counts.
    if (const auto awaited = awaitedUntil_.find(goods.id);
        awaited != awaitedUntil_.end() && rt::frames().clock().now() < awaited->second)
        return TipNotifier::e().onTip.emit("上一笔正在到账，请稍候");
    GameSDK::instance().logTrace("开始调用平台充值");
    try {
        // Can throw, for example before the player has entered the game. It comes before the
        // changes below, so a failure here leaves the callbacks and the remembered payment as they
        // were.
        const SdkPayInfo info = payInfo(goods);
        auto& callbacks = callbacks_[goods.id];
        // Only the newest payment of these goods keeps a callback; otherwise one server result
        // would also call those of earlier attempts.
        callbacks.disconnectAll();
        if (callback) callbacks.once(scope, std::move(callback));
        // Set before the platform is called, so that a result arriving during the call already
        // finds the goods and the custom info.
        lastGoods_ = unreported_ = goods.id;
        lastCustomInfo_ = info.customInfo;
        sdk.pay(info);
        GameSDK::instance().logTrace("结束调用平台充值");
    } catch (const std::exception& e) {
        sdk.reportError("平台充值", e.what());
        GameSDK::instance().logTrace(std::string("调用平台充值错误:") + e.what());
    }
}

SdkPayInfo RechargeManager::payInfo(const ShopRmbVo& goods) {
    GameSDK& sdk = GameSDK::instance();
    const GameConfigManager& game = GameConfigManager::instance();
    const ChannelConfig& channel = game.channelConfig;
    const ServerZoneVo& zone = game.currentZone();
    const SdkRole role = SdkRole::ofPlayer();
    // Identifies the purchase: zone, goods, player and channel. It travels as Base64 of its JSON
    // text in customInfo, and is kept in lastCustomInfo_ for the case that the platform doesn't
    // know the result.
    const nlohmann::json record{{"serverId", zone.zoneId},
                                {"shopId", goods.id},
                                {"userId", role.userId},
                                {"platformName", sdk.PlatformName()},
                                {"childChannelId", sdk.getChannelId()}};
    SdkPayInfo info;
    info.allowContinuousPay = channel.allowContinuousPay;
    info.accountId = sdk.loginInfo.accountID;
    info.amount = amountOf(goods.price, channel.moneyRadio);
    info.serverId = std::to_string(zone.zoneId);
    info.roleId = role.userId;
    info.roleName = role.name;
    info.grade = std::to_string(role.level);
    info.customInfo = rt::toBase64(toJsonString(record));
    info.notifyUrl = zone.notifyURL;
    info.transactionNumCP = RandomCode::makeCode(orderNumberLength, sdk.PlatformName());
    info.apiKey = channel.appKey;
    info.VIP = role.VIP;
    info.partyId = role.partyId;
    info.partyName = role.partyName;
    info.serverName = zone.zoneName;
    info.userBalance = std::to_string(BagData::instance().propBag.gold());
    info.shopId = std::to_string(goods.id);
    info.shopName = goods.name;
    info.shopDesc = goods.name;
    info.variableParam = channel.toJson();
    // The account id isn't logged, because it is a credential.
    GameSDK::instance().logTrace(fmt::format("exec 充值信息:***\t{}\t{}\t{}\t{}\t{}\t{}\t\t\t\t", info.amount,
                                             info.serverId, info.roleId, info.roleName, info.grade, info.customInfo));
    return info;
}

void RechargeManager::onServerResult(std::int32_t errCode, std::int32_t shopId) {
    // A result without a goods id is taken to belong to the last payment started in this run.
    const std::int32_t goodsId = shopId == 0 ? lastGoods_ : shopId;
    // The wait ends on refusal as well as on success, and before the callbacks run, so that they
    // find the goods payable again.
    awaitedUntil_.erase(goodsId);
    // If the platform answers only after this, onPayResult finds 0 here and starts no new wait.
    if (unreported_ == goodsId) unreported_ = 0;
    if (const auto callbacks = callbacks_.find(goodsId); callbacks != callbacks_.end())
        callbacks->second.emit(errCode == 0 ? PAY_SUCCESS : PAY_FAILURE, goodsId);
    // Emitted even if no callback is registered, as for a payment from an earlier run.
    if (errCode == 0) credited.emit(goodsId);
}

// The goods arrive with the result of the game server. In some channels the game itself has to report the payment to
// the game's payment server.
void RechargeManager::onPayResult(const SdkResultEvent& event) {
    const bool notifies = GameConfigManager::instance().channelConfig.isInsdieNotify;
    GameSDK::instance().logTrace("RechargeManager:" + event.type);
    GameSDK::instance().logTrace(fmt::format("RechargeManager:接收到了充值回调! {}", event.success));
    if (event.success) GameSDK::instance().logTrace(fmt::format("RechargeManager 是否内部充值回调:{}", notifies));
    // Cleared on failure too. A repeated platform result for the same payment therefore gets 0 and
    // doesn't prolong the wait.
    const std::int32_t paid = std::exchange(unreported_, 0);
    if (event.success && paid != 0) {
        // With the timeout of 60 seconds, a payment reported at 100 s blocks these goods until 160
        // s, unless the server answers earlier.
        awaitedUntil_[paid] = rt::frames().clock().now() + confirmationTimeout;
        TipNotifier::e().onTip.emit("支付完成，正在到账");
    }
    if (!notifies) return;
    if (event.success) {
        GameSDK::instance().logTrace("RechargeManager:执行了内部操作");
        return SdkHelper::insideNotify(event.data);
    }
    // If the platform doesn't know the result, the payment server has to decide.
    const std::string desc = jsonText(jsonMember(event.data, "desc"));
    if (desc.find(resultUnknown) == desc.npos) return;
    GameSDK::instance().logTrace("RechargeManager:执行了内部操作 ");
    // Built from the last payment's custom info, because a failed result needn't carry a usable
    // report. No wait is started in this case, so the player can pay again at once.
    SdkHelper::insideNotify({{"succ", true},
                             {"desc", "PaySucc"},
                             {"payChannel", 0},
                             {"provideState", 0},
                             {"ysdkExtInfo", lastCustomInfo_},
                             {"extendInfo", lastCustomInfo_}});
}

}  // namespace korvale
