/*
 * Connects the game to the publisher's SDK. Events from the SDK arrive in onEvent(), which
 * translates them into results for the game's listeners. Questions about the channel are answered
 * by the SDK if it has the function, otherwise from the channel configuration.
 */
#include "sdk/AndroidPlatformSDK.h"

#include "data/Json.h"
#include "data/tables/GameConfigManager.h"
#include "sdk/GameSDK.h"
#include "sdk/SdkResultEvent.h"

#include <map>

namespace korvale {
namespace {
const ChannelConfig& channel() {
    return GameConfigManager::instance().channelConfig;
}

const std::map<std::string, const char*> resultTypes{
    {"InitBack", SdkResultEvent::INIT_RESULT},
    {"LoginBack", SdkResultEvent::LOGIN_RESULT},
    {"LogoutBack", SdkResultEvent::LOGOUT_RESULT},
    {"ExitBack", SdkResultEvent::EXIT_RESULT},
    {"ExitInsideBack", SdkResultEvent::EXIT_INSIDE_RESULT},
    {"PayBack", SdkResultEvent::PAY_RESULT},
    {"MusicEnableBack", SdkResultEvent::MUSIC_ENABLE_RESULT},
};
}  // namespace

void AndroidPlatformSDK::initSDK(const SdkInitInfo& info) {
    // Ends the connection of an earlier call, so that a repeated initSDK() doesn't deliver events
    // twice. The new one is made before the SDK starts, so that events raised during its start are
    // received.
    eventScope_.end();
    ane_.events.on(SdkEvent::CALLBACKTYE_GAME_SDK).connect(eventScope_, [this](const SdkEvent& event) {
        onEvent(event);
    });
    ane_.initSDK(info);
}

void AndroidPlatformSDK::onEvent(const SdkEvent& event) {
    GameSDK& game = GameSDK::instance();
    // Only tells whether there is data, as a login's data contains the session.
    game.logTrace("type:" + event.type + " backType:" + event.backType +
                  " data:" + (event.data.is_null() ? "null" : "***"));
    const auto known = resultTypes.find(event.backType);
    // Unknown events are logged but still passed on, under their own name.
    if (known == resultTypes.end()) game.logTrace("未监听事件类型:" + event.backType);

    SdkResultEvent result;
    result.type = result.childType = known == resultTypes.end() ? event.backType : known->second;
    result.success = event.succeeded();
    result.data = event.data;
    // Filled in whether or not the login succeeded; listeners must look at success.
    if (result.type == SdkResultEvent::LOGIN_RESULT)
        result.login =
            SdkLoginResult(jsonText(jsonMember(event.data, "accid")), PlatformName(),
                           jsonText(jsonMember(event.data, "session")), toJsonString(event.data), game.getChannelId());
    // Each event is emitted twice: under its own type, then as CALLBACK_RESULT for listeners to
    // everything. childType keeps the specific type in the second one.
    results.emit(result);
    result.type = SdkResultEvent::CALLBACK_RESULT;
    results.emit(result);
}

std::string AndroidPlatformSDK::PlatformName() {
    return channel().channelId.empty() ? PlatformNames::DF : channel().channelId;
}

std::string AndroidPlatformSDK::getChannelId() {
    return ane_.hasFun("getChannelId") ? ane_.getChannelId() : channel().channelChildId;
}

std::string AndroidPlatformSDK::getChannelName() {
    return ane_.hasFun("getChannelName") ? ane_.getChannelName() : channel().channelChildName;
}

std::string AndroidPlatformSDK::getUserInfo() {
    if (!ane_.hasFun("getUserInfo")) return {};
    const auto info = parseJson(ane_.getUserInfo());
    // Anything other than a JSON object gives an empty string.
    return info.is_object() ? toJsonString(info) : "";
}

const ChannelConfig* AndroidPlatformSDK::variableParam() {
    // Points into the configuration manager; the caller doesn't own it.
    return &channel();
}

std::string AndroidPlatformSDK::requestServerURL() {
    return channel().serverListUrl;
}

}  // namespace korvale
