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

// The tactics that a club has unlocked, by id; a tactics without an entry is locked.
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
    std::shared_ptr<TacticsTable> tactics;      // both line-ups of a club read the same one
    FormationLayout::Slots<PlayerPtr> players;  // a slot may be empty
    std::vector<PlayerPtr> benchPlayers;

    bool isSuperLeague() const { return kind == Kind::SuperLeague; }
    std::vector<PlayerPtr> fieldAndBenchPlayers() const;
    std::vector<std::int32_t> fieldPlayerSrcID() const;
    std::vector<std::int32_t> fieldAndBenchPlayerSrcID() const;

    bool containsPlayer(const PlayerInfo& player) const;  // this very card
    bool isFieldSrcID(std::int32_t srcID) const;          // a copy of the footballer
    bool containsSrcID(std::int32_t srcID) const;
    std::string posName(const PlayerInfo& player) const;  // of his place on the field: "CFL"

    const TacticsInfo* getTactics(std::int32_t id) const;
    std::int32_t tacticsLv() const;

    // The bonds of the field players whose whole group is in the line-up.
    std::vector<const FetterVo*> activeFetters() const;

    // What a player can by himself. The club's medals count for whoever is in the line-up, not for a copy of him.
    PlayerProperty ownProp(const PlayerInfo& player) const;
    // By how much the line-up raises the attributes of a player, as shares.
    PlayerProperty bonusProp(const PlayerInfo& player) const;
    PlayerProperty fetterRatios(const PlayerInfo& player, std::span<const std::int32_t> present) const;
    PlayerProperty formationRatios() const;
    double tacticsRatio(std::size_t slot) const;  // of every attribute

    std::int32_t fightPower() const;
};

}  // namespace korvale
