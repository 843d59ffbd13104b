#pragma once

#include "data/tables/ChannelConfig.h"
#include "data/tables/reading/Table.h"
#include "runtime/base/Current.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A screen of the game.
struct ModuleConfigInfo {
    std::string id, name;
    std::string enterClass;  // class name of the control
    std::string skinPath;    // class name of the skin
    std::string sourceSwf;   // the skin's bundle; empty if it is loaded at start-up

    static void fields(auto field) {
        field("id", &ModuleConfigInfo::id);
        field("name", &ModuleConfigInfo::name);
        field("enter", &ModuleConfigInfo::enterClass);
        field("skin", &ModuleConfigInfo::skinPath);
        field("assetsSwf", &ModuleConfigInfo::sourceSwf);
    }
};

// The program's configuration: modules, game servers, the selected server and the publisher channel.
class GameConfigManager : public rt::Current<GameConfigManager> {
public:
    explicit GameConfigManager(std::string_view applicationVersion);
    static GameConfigManager& instance() { return current(); }

    const ModuleConfigInfo* module(std::string_view id) const { return modules_.find(id); }
    const Table<std::string, ModuleConfigInfo>& modules() const { return modules_; }

    // Parses the server list and selects the zone returned by chooseZone(). Throws if the list is invalid or empty.
    void readServerList(std::string_view xml);
    const std::vector<ServerZoneVo>& zoneList() const { return zones_; }
    // The zone last used on this device, or else the last one in the list.
    const ServerZoneVo& chooseZone() const;
    void selectZone(const ServerZoneVo& zone);
    const ServerZoneVo& currentZone() const { return currentZone_; }

    // The folder of the package's game tables: the `configURL` of zones that have none of their own.
    const std::string& configFolder() const { return configFolder_; }

    const std::string& version() const { return version_; }

    ChannelConfig channelConfig;  // set by the host application, if there is one

private:
    Table<std::string, ModuleConfigInfo> modules_;
    std::string configFolder_;
    std::vector<ServerZoneVo> zones_;
    ServerZoneVo currentZone_;
    std::string version_;
};

}  // namespace korvale
