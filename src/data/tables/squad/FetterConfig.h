#pragma once

#include "data/Attributes.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

namespace korvale {

// A bond between players: with all of its group in the line-up, its hit players gain in some attributes.
struct FetterVo {
    std::int32_t id = 0;
    std::string name, describe;
    AttrSet<double> ratios;
    std::vector<std::int32_t> groups;  // hit players first
    std::vector<std::int32_t> hitPlayers;

    bool isHitPlayer(std::int32_t playerId) const;
    bool isGroupPlayer(std::int32_t playerId) const;
    // Whether the whole group is among the players; those who are not are added to `missing`.
    bool isComplete(std::span<const std::int32_t> playerIds, std::vector<std::int32_t>* missing = nullptr) const;
    std::vector<std::string> getBonusTexts(std::uint32_t colour) const;  // "传球+50%", the name coloured

    static void fields(auto field) {
        field("id", &FetterVo::id);
        field("name", &FetterVo::name);
        field("describe", &FetterVo::describe);
        field("", &FetterVo::ratios);
    }
};

class FetterConfig : public TableManager<FetterConfig> {
public:
    void loadFetters(const XmlElement& root);
    void loadOpenConditions(const XmlElement& root);

    const Table<std::int32_t, FetterVo>& fetters() const { return fetters_; }
    const FetterVo* getFetter(std::int32_t id) const { return fetters_.find(id); }
    // The bonds that name a player, in file order.
    std::vector<const FetterVo*> getPlayerFetters(std::int32_t playerId, bool hitOnly = false) const;
    // The bonds that any of the players gains by, each once.
    std::vector<const FetterVo*> getFettersOf(std::span<const std::int32_t> playerIds) const;

    // Bench slots open with the manager's level.
    std::int32_t getBenchOpenCount(std::int32_t managerLevel) const;
    std::int32_t getBenchOpenLevel(std::int32_t slotIndex) const;

private:
    Table<std::int32_t, FetterVo> fetters_;
    std::unordered_map<std::int32_t, std::vector<std::int32_t>> byPlayer_;
    std::vector<std::int32_t> openLevels_;  // by slot
};

}  // namespace korvale
