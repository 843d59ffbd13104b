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

// A bond between players: while the whole group is in the line-up, the hit players get attribute bonuses.
struct FetterVo {
    std::int32_t id = 0;
    std::string name, describe;
    AttrSet<double> ratios;
    std::vector<std::int32_t> groups;  // hit players first
    std::vector<std::int32_t> hitPlayers;

    bool isHitPlayer(std::int32_t playerId) const;
    bool isGroupPlayer(std::int32_t playerId) const;
    // Whether `playerIds` contains the whole group. Adds the absent players to `missing`.
    bool isComplete(std::span<const std::int32_t> playerIds, std::vector<std::int32_t>* missing = nullptr) const;
    std::vector<std::string> getBonusTexts(std::uint32_t colour) const;  // "传球+50%", with a coloured attribute name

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
    // The bonds whose group contains the player, in file order. `hitOnly`: only those that give the player a bonus.
    std::vector<const FetterVo*> getPlayerFetters(std::int32_t playerId, bool hitOnly = false) const;
    // The bonds that give a bonus to any of the players, without duplicates.
    std::vector<const FetterVo*> getFettersOf(std::span<const std::int32_t> playerIds) const;

    // Bench slots are unlocked by the manager's level.
    std::int32_t getBenchOpenCount(std::int32_t managerLevel) const;
    std::int32_t getBenchOpenLevel(std::int32_t slotIndex) const;

private:
    Table<std::int32_t, FetterVo> fetters_;
    std::unordered_map<std::int32_t, std::vector<std::int32_t>> byPlayer_;
    std::vector<std::int32_t> openLevels_;  // by slot
};

}  // namespace korvale
