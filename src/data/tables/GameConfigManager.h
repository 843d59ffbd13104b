#pragma once

#include "data/tables/ChannelConfig.h"
#include "data/tables/reading/Table.h"
#include "runtime/base/Current.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A screen of the game: what it is made of and where its art lies.
struct ModuleConfigInfo {
    std::string id, name;
    std::string enterClass;  // its control, by class name
    std::string skinPath;    // its skin, by class name
    std::string sourceSwf;   // the bundle that holds the skin; empty for one that start-up has loaded

    static void fields(auto field) {
        field("id", &ModuleConfigInfo::id);
        field("name", &ModuleConfigInfo::name);
        field("enter", &ModuleConfigInfo::enterClass);
        field("skin", &ModuleConfigInfo::skinPath);
        field("assetsSwf", &ModuleConfigInfo::sourceSwf);
    }
};

// The configuration of the program: its modules, the game servers and the one that was chosen, the publisher's channel.
class GameConfigManager : public rt::Current<GameConfigManager> {
public:
    explicit GameConfigManager(std::string_view applicationVersion);
    static GameConfigManager& instance() { return current(); }

    const ModuleConfigInfo* module(std::string_view id) const { return modules_.find(id); }
    const Table<std::string, ModuleConfigInfo>& modules() const { return modules_; }

    // Takes the server list and selects the zone that chooseZone() gives. Throws what is wrong with the list.
    void readServerList(std::string_view xml);
    const std::vector<ServerZoneVo>& zoneList() const { return zones_; }
    // The zone that was played last on this device, else the newest.
    const ServerZoneVo& chooseZone() const;
    void selectZone(const ServerZoneVo& zone);
    const ServerZoneVo& currentZone() const { return currentZone_; }

    const std::string& version() const { return version_; }

    ChannelConfig channelConfig;  // set by the host that starts the game, if one does

private:
    Table<std::string, ModuleConfigInfo> modules_;
    std::string configFolder_;
    std::vector<ServerZoneVo> zones_;
    ServerZoneVo currentZone_;
    std::string version_;
};

}  // namespace korvale
