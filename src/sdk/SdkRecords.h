/*
 * Defines the records that go to the platform SDK and their conversion to JSON text. Each record
 * lists its fields once, as pairs of JSON name and member pointer, and the toJsonString template
 * walks this list to build the object. Attached values go in first, then the fields. The finished
 * object passes through the plain toJsonString, so records and other values get the same text
 * format.
 */
#pragma once

#include <nlohmann/json.hpp>

#include <cstdint>
#include <optional>
#include <string>

// Records for the publisher's platform SDK. The names are those of the SDK.
namespace korvale {

using SdkText = std::optional<std::string>;  // the SDK distinguishes missing texts from empty ones

// Base class of the records. Additional values can be attached, and are sent with the record.
struct SdkInfoBase {
    // Has to stay a JSON object, because the fields are added to it by name; on an array or a
    // number that throws. A value with the name of a field is overwritten by the field.
    nlohmann::json attached = nlohmann::json::object();
};

struct SdkInitInfo : SdkInfoBase {
    bool debugMode = false;
    std::string gameId, appKey, cpId, serverId, serverName, channelID, channelName;
    std::int32_t orientation = 0;
    std::string version;
    bool enablePayHistory = false, enableLogout = false;
    std::int32_t loglevel = 0;
    // Null until it is set, and then written as null, not left out.
    nlohmann::json variableParam{};

    // Calls field with the JSON name and the member pointer of each entry. A member missing here
    // compiles but is never sent, so a new member needs a line here too. The order doesn't matter,
    // since nlohmann::json sorts the keys of an object.
    static void fields(auto field) {
        field("debugMode", &SdkInitInfo::debugMode);
        field("gameId", &SdkInitInfo::gameId);
        field("appKey", &SdkInitInfo::appKey);
        field("cpId", &SdkInitInfo::cpId);
        field("serverId", &SdkInitInfo::serverId);
        field("serverName", &SdkInitInfo::serverName);
        field("channelID", &SdkInitInfo::channelID);
        field("channelName", &SdkInitInfo::channelName);
        field("orientation", &SdkInitInfo::orientation);
        field("version", &SdkInitInfo::version);
        field("enablePayHistory", &SdkInitInfo::enablePayHistory);
        field("enableLogout", &SdkInitInfo::enableLogout);
        field("loglevel", &SdkInitInfo::loglevel);
        field("variableParam", &SdkInitInfo::variableParam);
    }
};

// Selects the login method; the base class and variableParam carry whatever else a channel needs.
struct SdkLoginInfo : SdkInfoBase {
    std::int32_t type = 0;  // 0: the channel's first login method, 1: its second
    nlohmann::json variableParam{};

    static void fields(auto field) {
        field("type", &SdkLoginInfo::type);
        field("variableParam", &SdkLoginInfo::variableParam);
    }
};

// Numbers such as the amount, the grade and the balance are texts here, so the caller formats
// them. RechargeManager::payInfo fills the record.
struct SdkPayInfo : SdkInfoBase {
    bool allowContinuousPay = false;
    std::string accountId;
    // In the platform's unit of money, as RechargeManager::amountOf returns it, such as "6" or
    // "0.06".
    std::string amount;  // a decimal text
    std::string serverId, roleId, roleName, grade;
    // Base64 of a JSON object with the zone, goods, player and channel.
    std::string customInfo;  // the game's own record of the purchase
    std::string notifyUrl;
    std::string transactionNumCP;  // the game's order number
    std::string apiKey;
    // payInfo doesn't set it, so the SDK receives null.
    SdkText signMd5{};
    std::string VIP, partyId, partyName, serverName, userBalance, shopId, shopName;
    SdkText shopDesc{};
    // payInfo leaves it at 1: each payment is for one piece of the goods.
    std::int32_t num = 1;
    nlohmann::json variableParam{};

    static void fields(auto field) {
        field("allowContinuousPay", &SdkPayInfo::allowContinuousPay);
        field("accountId", &SdkPayInfo::accountId);
        field("amount", &SdkPayInfo::amount);
        field("serverId", &SdkPayInfo::serverId);
        field("roleId", &SdkPayInfo::roleId);
        field("roleName", &SdkPayInfo::roleName);
        field("grade", &SdkPayInfo::grade);
        field("customInfo", &SdkPayInfo::customInfo);
        field("notifyUrl", &SdkPayInfo::notifyUrl);
        field("transactionNumCP", &SdkPayInfo::transactionNumCP);
        field("apiKey", &SdkPayInfo::apiKey);
        field("signMd5", &SdkPayInfo::signMd5);
        field("VIP", &SdkPayInfo::VIP);
        field("partyId", &SdkPayInfo::partyId);
        field("partyName", &SdkPayInfo::partyName);
        field("serverName", &SdkPayInfo::serverName);
        field("userBalance", &SdkPayInfo::userBalance);
        field("shopId", &SdkPayInfo::shopId);
        field("shopName", &SdkPayInfo::shopName);
        field("shopDesc", &SdkPayInfo::shopDesc);
        field("num", &SdkPayInfo::num);
        field("variableParam", &SdkPayInfo::variableParam);
    }
};

// Describes a zone and its channel, with the same JSON names as in SdkInitInfo.
struct SdkServerInfo : SdkInfoBase {
    std::string serverId, serverName, channelID, channelName;
    nlohmann::json variableParam{};

    static void fields(auto field) {
        field("serverId", &SdkServerInfo::serverId);
        field("serverName", &SdkServerInfo::serverName);
        field("channelID", &SdkServerInfo::channelID);
        field("channelName", &SdkServerInfo::channelName);
        field("variableParam", &SdkServerInfo::variableParam);
    }
};

struct SdkShareInfo : SdkInfoBase {
    std::int32_t snsId = 0;  // id of the social network
    std::string title, content, imageUrl, appUrl;
    // Without a value these are sent as null, while the four texts above are sent even when empty.
    SdkText activityLink{}, activityLinkIconUrl{};
    nlohmann::json variableParam{};

    static void fields(auto field) {
        field("snsId", &SdkShareInfo::snsId);
        field("title", &SdkShareInfo::title);
        field("content", &SdkShareInfo::content);
        field("imageUrl", &SdkShareInfo::imageUrl);
        field("appUrl", &SdkShareInfo::appUrl);
        field("activityLink", &SdkShareInfo::activityLink);
        field("activityLinkIconUrl", &SdkShareInfo::activityLinkIconUrl);
        field("variableParam", &SdkShareInfo::variableParam);
    }
};

// The player's state at one event. The fight power has no field here; SdkHelper adds it through
// attached.
struct SdkSubmitData : SdkInfoBase {
    std::string id;  // the event, one of SdkHelper's SUBMIT_EXTEND constants
    std::string userId, nickname;
    std::int32_t level = 0;
    std::string serverId, serverName;
    double roleCreateTime = 0;  // seconds
    // SdkHelper sends partyId "0" for a player without a club.
    std::string VIP, partyId, partyName;
    nlohmann::json variableParam{};

    static void fields(auto field) {
        field("id", &SdkSubmitData::id);
        field("userId", &SdkSubmitData::userId);
        field("nickname", &SdkSubmitData::nickname);
        field("level", &SdkSubmitData::level);
        field("serverId", &SdkSubmitData::serverId);
        field("serverName", &SdkSubmitData::serverName);
        field("roleCreateTime", &SdkSubmitData::roleCreateTime);
        field("VIP", &SdkSubmitData::VIP);
        field("partyId", &SdkSubmitData::partyId);
        field("partyName", &SdkSubmitData::partyName);
        field("variableParam", &SdkSubmitData::variableParam);
    }
};

// Converts a record, or any other value, to the JSON text that the SDK expects.
std::string toJsonString(const nlohmann::json& value);

// Taken for records only. Other values go to the overload above, and so does the finished object
// at the end, which is why the call there doesn't recurse.
template <class Record>
requires std::derived_from<Record, SdkInfoBase> std::string toJsonString(const Record& record) {
    // A copy, so the record itself stays unchanged and can be converted again.
    nlohmann::json all = record.attached;
    Record::fields([&](const char* name, auto member) {
        // Decided for each field at compile time. An SdkText without a value becomes null and one
        // with a value becomes a string, even an empty one: an unset signMd5 gives "signMd5":null.
        if constexpr (std::is_same_v<std::remove_cvref_t<decltype(record.*member)>, SdkText>)
            all[name] = record.*member ? nlohmann::json(*(record.*member)) : nlohmann::json();
        else
            all[name] = record.*member;
    });
    return toJsonString(all);
}

}  // namespace korvale
