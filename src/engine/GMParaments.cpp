#include "engine/GMParaments.h"

#include "engine/Director.h"
#include "runtime/base/Numbers.h"

#include <algorithm>

namespace korvale {

void GMParaments::addParamentToDic(std::string_view text) {
    if (std::ranges::count(text, '=') != 1)
        return LogManager::instance().writeLog(LogManager::Level::Warning, "GMParaments",
                                               " 属性设置格式出错，示例 abc=123");
    const auto split = text.find('=');
    const std::string_view key = text.substr(0, split), value = text.substr(split + 1);
    if (value.empty()) return;
    if (key == "debug") return resetDebugStatus(rt::parseIntPrefix(value).value_or(0));
    if (key == "isPerfectAnimation")
        Director::instance().isPerfectAnimation = value == "true";
    else if (key == "isPerfectFilter")
        Director::instance().isPerfectFilter = value == "true";
    else
        paraments_.insert_or_assign(std::string(key), value);
}

std::string GMParaments::getParamentValue(std::string_view key) const {
    if (const auto at = paraments_.find(key); at != paraments_.end()) return at->second;
    LogManager::instance().writeLog(LogManager::Level::Warning, "GMParaments",
                                    "没有设置属性[" + std::string(key) + "]的值");
    return "";
}

void GMParaments::resetDebugStatus(int bits) {
    setDebug(bits);
    Director::instance().resetDebugValue();
}

void GMParaments::setDebug(int bits) {
    const auto set = [&](const char* key, int bit) { paraments_[key] = bits & bit ? "true" : "false"; };
    set("isTrace", IS_TRACE);
    set("isWebTrace", IS_WEB_TRACE);
    set("isDebugConsoleTrace", IS_DEBUG_CONSOLE_TRACE);
    set("canOpenDebugConsole", CAN_OPEN_DEBUG_CONSOLE);
    paraments_["debug"] = std::to_string(bits);
}

}  // namespace korvale
