/*
 * Collects game state into the platform's records and passes them on. Channel settings and the
 * selected zone go into the initialisation, the player's role and strength into the event data,
 * both through GameSDK. Purchase reports take another way: they become JSON text and go to
 * PurchaseReports, which stores and repeats them.
 */
#include "sdk/SdkHelper.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "data/tables/GameConfigManager.h"
#include "data/user/ServerClock.h"
#include "sdk/GameSDK.h"
#include "sdk/PurchaseReports.h"
#include "sdk/SdkRecords.h"
#include "sdk/SdkRole.h"

namespace korvale {
namespace {
// A lineup that can't be evaluated counts as 0, so the rest of the player's data is still
// submitted.
std::int32_t fightPower() {
    try {
        return FightCapacityUtil::countFightPower(FormationData::instance().lineup());
    } catch (const std::exception&) {
        GameSDK::instance().logTrace("submitExtendData fightNum is error");
        return 0;
    }
}
}  // namespace

// The record copies the values at the time of the call, so the channel settings have to be loaded
// and the zone selected before.
void SdkHelper::initSDK() {
    const GameConfigManager& game = GameConfigManager::instance();
    const ChannelConfig& channel = game.channelConfig;
    const ServerZoneVo& zone = game.currentZone();
    SdkInitInfo info;
    info.debugMode = channel.debugMode;
    info.gameId = channel.gameId;
    info.appKey = channel.appKey;
    info.cpId = channel.cpId;
    info.serverId = std::to_string(zone.zoneId);
    info.serverName = zone.zoneName;
    info.channelID = channel.channelId;
    info.channelName = channel.channelName;
    info.orientation = channel.orientation;
    info.version = game.version();
    info.enablePayHistory = channel.enablePayHistory;
    info.enableLogout = channel.enableLogout;
    info.loglevel = channel.loglevel;
    info.variableParam = channel.toJson();
    GameSDK::instance().initSDK(info);
}

// Exceptions derived from std::exception end here with a log line, including the one from
// SdkRole::ofPlayer before the player has entered. The caller isn't told that nothing was sent.
void SdkHelper::submitExtendData(const std::string& kind) {
    GameSDK& sdk = GameSDK::instance();
    try {
        const GameConfigManager& game = GameConfigManager::instance();
        const SdkRole role = SdkRole::ofPlayer();
        SdkSubmitData data;
        data.id = kind;
        data.userId = role.userId;
        data.nickname = role.name;
        data.level = role.level;
        data.serverId = std::to_string(game.currentZone().zoneId);
        data.serverName = game.currentZone().zoneName;
        data.roleCreateTime = double(ServerClock::time()) / 1000;
        data.VIP = role.VIP;
        // SdkRole leaves the id empty without a club; this record sends "0" instead.
        data.partyId = role.partyId.empty() ? "0" : role.partyId;
        data.partyName = role.partyName;
        data.variableParam = game.channelConfig.toJson();
        // Not a field of SdkSubmitData. Attached values are written beside the fields at the top
        // level of the JSON text.
        data.attached["fightNum"] = fightPower();
        sdk.submitExtendData(data);
        sdk.logTrace("submitExtendData is succ!");
    } catch (const std::exception&) {
        sdk.logTrace("submitExtendData id=" + kind + " error!");
    }
}

void SdkHelper::insideNotify(const nlohmann::json& data) {
    // A null report holds nothing that identifies a purchase, so it is only logged and never
    // stored.
    if (data.is_null()) return GameSDK::instance().logTrace("充值回调Data为null");
    PurchaseReports::instance().add(toJsonString(data));
}

}  // namespace korvale
