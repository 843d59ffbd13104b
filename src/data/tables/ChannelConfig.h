/*
 * Holds the settings of the publisher channel and the entries of the server list as plain structs.
 * Each has a static fields() that calls a visitor with a text name and a member pointer, and this
 * one list serves for reading, writing and printing. A member missing from its list is therefore
 * neither filled nor put out. ChannelConfig also keeps the settings it has no member for, so that
 * toJson() can return them.
 */
#pragma once

#include <nlohmann/json.hpp>

#include <cstdint>
#include <string>

namespace korvale {

// Settings of the publisher channel, passed by the host application that starts the game. Missing texts are empty.
// Contains the application's key and secret: never log it.
struct ChannelConfig {
    std::string channelId, channelName, channelChildId, channelChildName;
    std::string gameId, appKey, appSecret, cpId;
    bool debugMode = false;
    bool enablePayHistory = false;
    bool enableLogout = false;
    // The initial values count when no settings object was given; the constructor assigns each
    // listed member from an object.
    bool enableSwitchAccount = true;
    bool allowContinuousPay = false;
    std::int32_t loglevel = 0;
    std::int32_t orientation = 0;
    std::string serverListUrl, channelDiffRes;
    bool isQQLogin = false;
    bool isWXLogin = false;
    bool isManualLogin = false;
    // The key in fields() has the same spelling; with another key the host's value would end up in
    // `extra`.
    bool isInsdieNotify = false;
    bool isShowSplash = true;
    std::int32_t moneyRadio = 1;  // divides the amounts of the platform's pay call, in debug mode only
    std::string copyrightUrl;
    // The constructor erases the names listed in fields() from it, so a setting is held in one
    // place.
    nlohmann::json extra = nlohmann::json::object();  // all other settings of the host

    ChannelConfig() = default;
    // Settings that aren't a JSON object leave the defaults in place.
    explicit ChannelConfig(const nlohmann::json& settings);

    nlohmann::json toJson() const;  // including `extra`, for requests to the platform

    // The visitor gets pointers to members of different types, so it must be generic, such as a
    // lambda with an `auto` parameter.
    static void fields(auto field) {
        field("channelId", &ChannelConfig::channelId);
        field("channelName", &ChannelConfig::channelName);
        field("channelChildId", &ChannelConfig::channelChildId);
        field("channelChildName", &ChannelConfig::channelChildName);
        field("gameId", &ChannelConfig::gameId);
        field("appKey", &ChannelConfig::appKey);
        field("appSecret", &ChannelConfig::appSecret);
        field("cpId", &ChannelConfig::cpId);
        field("debugMode", &ChannelConfig::debugMode);
        field("enablePayHistory", &ChannelConfig::enablePayHistory);
        field("enableLogout", &ChannelConfig::enableLogout);
        field("enableSwitchAccount", &ChannelConfig::enableSwitchAccount);
        field("allowContinuousPay", &ChannelConfig::allowContinuousPay);
        field("loglevel", &ChannelConfig::loglevel);
        field("orientation", &ChannelConfig::orientation);
        field("serverListUrl", &ChannelConfig::serverListUrl);
        field("channelDiffRes", &ChannelConfig::channelDiffRes);
        field("isQQLogin", &ChannelConfig::isQQLogin);
        field("isWXLogin", &ChannelConfig::isWXLogin);
        field("isManualLogin", &ChannelConfig::isManualLogin);
        field("isInsdieNotify", &ChannelConfig::isInsdieNotify);
        field("isShowSplash", &ChannelConfig::isShowSplash);
        field("moneyRadio", &ChannelConfig::moneyRadio);
        field("copyrightUrl", &ChannelConfig::copyrightUrl);
    }
};

// An entry of the server list.
struct ServerZoneVo {
    std::int32_t zoneId = 0;
    std::string zoneName, address;
    std::int32_t port = 0;
    std::int32_t status = 0;
    // GameConfigManager::selectZone() replaces an empty configURL in its own copy of the zone.
    std::string resourceURL, gameNoticeURL, authURL, configURL, notifyURL;

    // Joins name and value pairs with spaces, as in "zoneId:3 zoneName:A", in the order of
    // fields().
    std::string toString() const;

    static void fields(auto field) {
        field("zoneId", &ServerZoneVo::zoneId);
        field("zoneName", &ServerZoneVo::zoneName);
        field("address", &ServerZoneVo::address);
        field("port", &ServerZoneVo::port);
        field("status", &ServerZoneVo::status);
        field("resourceURL", &ServerZoneVo::resourceURL);
        field("gameNoticeURL", &ServerZoneVo::gameNoticeURL);
        field("authURL", &ServerZoneVo::authURL);
        field("configURL", &ServerZoneVo::configURL);
        field("notifyURL", &ServerZoneVo::notifyURL);
    }
};

}  // namespace korvale
