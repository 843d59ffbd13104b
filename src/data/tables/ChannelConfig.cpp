/*
 * Converts channel settings from and to JSON and prints server zones by walking the structs'
 * fields() lists. The constructor splits its input into members and `extra`, and toJson() joins
 * them again.
 */
#include "data/tables/ChannelConfig.h"

#include "data/Json.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

void take(const nlohmann::json& value, std::string& out) {
    out = jsonText(value);
}
void take(const nlohmann::json& value, std::int32_t& out) {
    out = jsonInt(value);
}
// The number 1 and the text "1" give true, everything else false.
void take(const nlohmann::json& value, bool& out) {
    out = value == 1 || value == "1";
}

}  // namespace

ChannelConfig::ChannelConfig(const nlohmann::json& settings) {
    if (!settings.is_object()) return;
    extra = settings;
    fields([&](const char* name, auto member) {
        take(jsonMember(settings, name), this->*member);
        extra.erase(name);
    });
    // Needs both members read: in debug mode 0 becomes 1 and 100 stays.
    moneyRadio = debugMode ? std::max(moneyRadio, 1) : 1;
}

nlohmann::json ChannelConfig::toJson() const {
    nlohmann::json all = extra;
    fields([&](const char* name, auto member) { all[name] = this->*member; });
    return all;
}

std::string ServerZoneVo::toString() const {
    std::string text;
    fields([&](const char* name, auto member) {
        text += fmt::format("{}{}:{}", text.empty() ? "" : " ", name, this->*member);
    });
    return text;
}

}  // namespace korvale
