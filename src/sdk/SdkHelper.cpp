#include "sdk/SdkHelper.h"

#include "sdk/DelayRequest.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkRecords.h"
#include "startup/GameConfigManager.h"

namespace korvale {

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

void SdkHelper::insideNotify(const nlohmann::json& data) {
    if (data.is_null()) return GameSDK::instance().logTrace("充值回调Data为null");
    DelayRequest::start(toJsonString(data));
}

}  // namespace korvale
