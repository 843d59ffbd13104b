#pragma once

#include "data/squad/PlayerInfo.h"
#include "data/tables/squad/FormationLayout.h"

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace korvale {

struct FetterVo;

struct TacticsInfo {
    std::int32_t lv = 1, mastery = 0;
};

// The tactics that a club has unlocked, by id.
using TacticsTable = std::map<std::int32_t, TacticsInfo>;

// Eleven players in the slot order of their formation, the bench, and the tactics.
class LineupInfo {
public:
    enum class Kind { Main, SuperLeague, OtherClub };
    explicit LineupInfo(Kind kind, std::shared_ptr<TacticsTable> tactics = std::make_shared<TacticsTable>())
        : kind(kind), tactics(std::move(tactics)) {}

    const Kind kind;
    std::int32_t formID = 0, formLv = 1;
    std::int32_t tacticsId = 1;
    std::shared_ptr<TacticsTable> tactics;      // shared by both line-ups of a club
    FormationLayout::Slots<PlayerPtr> players;  // a slot may be empty
    std::vector<PlayerPtr> benchPlayers;

    bool isSuperLeague() const { return kind == Kind::SuperLeague; }
    std::vector<PlayerPtr> fieldAndBenchPlayers() const;
    std::vector<std::int32_t> fieldPlayerSrcID() const;
    std::vector<std::int32_t> fieldAndBenchPlayerSrcID() const;

    bool containsPlayer(const PlayerInfo& player) const;  // the card itself, not a copy
    bool isFieldSrcID(std::int32_t srcID) const;          // any copy of the player
    bool containsSrcID(std::int32_t srcID) const;
    std::string posName(const PlayerInfo& player) const;  // the player's position: "CFL"

    const TacticsInfo* getTactics(std::int32_t id) const;
    std::int32_t tacticsLv() const;

    // The bonds of field players whose whole group is in the line-up.
    std::vector<const FetterVo*> activeFetters() const;

    // The player's own attributes. The club's medals only count for field players and their copies.
    PlayerProperty ownProp(const PlayerInfo& player) const;
    // The line-up's bonuses on the player's attributes, as fractions.
    PlayerProperty bonusProp(const PlayerInfo& player) const;
    PlayerProperty fetterRatios(const PlayerInfo& player, std::span<const std::int32_t> present) const;
    PlayerProperty formationRatios() const;
    double tacticsRatio(std::size_t slot) const;  // the bonus on all attributes

    std::int32_t fightPower() const;
};

}  // namespace korvale
