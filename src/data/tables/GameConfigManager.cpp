/*
 * Reads the embedded program configuration, settles which version counts, and picks the game
 * server. The constructor must run first, as it fills the module table and the folder that
 * selectZone() uses for zones without a configURL. readServerList() then parses the list, lets
 * chooseZone() look up the stored zone id and passes the result to selectZone(), which stores the
 * id for the next start.
 */
#include "data/tables/GameConfigManager.h"

#include "data/device/FileCacheUtils.h"
#include "data/device/ResPathUtil.h"
#include "data/tables/reading/RowReader.h"
#include "runtime/base/Log.h"
#include "runtime/base/Numbers.h"

#include <algorithm>
#include <stdexcept>

namespace korvale {

extern const std::string_view gameconfigText;  // data/tables/gameconfig.xml, embedded by the build

namespace {
constexpr std::string_view lastZoneKey = "lastZoneId", versionKey = "version";

// Compares numbers, not characters: "1.10.0" is newer than "1.9.2".
bool newer(std::string_view a, std::string_view b) {
    // A part that doesn't start with a number counts as 0.
    const auto numbers = [](std::string_view version) {
        std::vector<std::int32_t> all;
        for (const std::string_view part : rows::parts(version, '.'))
            all.push_back(rt::parseIntPrefix(part).value_or(0));
        return all;
    };
    // Vectors compare part by part, and a longer one wins if the rest is equal: "1.2.0" is newer
    // than "1.2".
    return numbers(a) > numbers(b);
}
}  // namespace

GameConfigManager::GameConfigManager(std::string_view applicationVersion) : version_(applicationVersion) {
    readTable("gameconfig.xml", gameconfigText, [this](const XmlElement& root) {
        configFolder_ = root.child("config").attribute("value").value();
        fillMap(modules_, &ModuleConfigInfo::id, root, "modules");
    });
    // A downloaded update may have stored a newer version than the installed application's.
    FileCacheUtils& files = FileCacheUtils::instance();
    if (const auto stored = files.getValue(versionKey); stored && newer(*stored, version_)) {
        version_ = *stored;
    } else if (stored != version_) {
        // Reached if no version or an older one is stored; an equal one changes nothing.
        ResPathUtil::instance().evictPackageFiles();
        files.setValue(versionKey, version_);
    }
}

void GameConfigManager::readServerList(std::string_view xml) {
    // Filled apart from zones_, so an invalid or empty list leaves the previous one in place.
    std::vector<ServerZoneVo> zones;
    readTable("服务器列表", xml, [&](const XmlElement& root) { zones = fillList<ServerZoneVo>(root); });
    if (zones.empty()) throw std::runtime_error("no server in the list");
    zones_ = std::move(zones);
    selectZone(chooseZone());
}

// Needs a filled zones_, because without a match it returns the last element.
const ServerZoneVo& GameConfigManager::chooseZone() const {
    const auto id = FileCacheUtils::instance().getValue(lastZoneKey, true);
    const auto last = std::find_if(zones_.begin(), zones_.end(), [&](const ServerZoneVo& zone) {
        return id && zone.zoneId == rt::parseIntPrefix(*id);
    });
    return last == zones_.end() ? zones_.back() : *last;
}

void GameConfigManager::selectZone(const ServerZoneVo& zone) {
    currentZone_ = zone;
    // Changes the copy only; the entry in zones_ keeps its empty configURL.
    if (currentZone_.configURL.empty()) currentZone_.configURL = configFolder_;
    ResPathUtil::instance().resourceBase = currentZone_.resourceURL;
    rt::logInfo("{}", currentZone_.toString());
    FileCacheUtils::instance().setValue(lastZoneKey, std::to_string(currentZone_.zoneId), true);
}

}  // namespace korvale
