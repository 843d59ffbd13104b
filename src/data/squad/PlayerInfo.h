#pragma once

#include "data/bags/Gear.h"
#include "data/tables/squad/PlayerConfig.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace korvale {

// A player with his progress: of the own club, of another club, or a preview created from the id.
struct PlayerInfo : GoodsInfo {
    // Throws BadEntry if the tables don't have the player.
    explicit PlayerInfo(std::int32_t srcID, std::string uniqueId = {});

    const PlayerConfigInfo& config;
    std::int32_t star = 0, stage = 0, evolve = 0;
    std::int32_t rawExp = 0;            // as received; may exceed the maximum level
    std::int32_t fixedLevel = 0;        // 0: the level follows the experience
    std::int32_t status = 0;            // form: 1, 0 or -1
    std::int32_t vit = 150;             // condition in the super league
    std::optional<std::int32_t> fight;  // his power as the server has sent it; cards then show it

    // Gloves, clothes, knee pads and shoes are in slots 1 to 4, endorsement cards in slots 0 and 1.
    static constexpr std::int32_t equipPlaces = 4, cardPlaces = 2;
    std::array<std::shared_ptr<PlayerEquipInfo>, equipPlaces> equips;
    std::array<std::shared_ptr<AdCardItemInfo>, cardPlaces> cards;

    bool isExpCard() const { return config.pos == 0; }  // gives experience to players, can't play
    bool isUniversal() const;                           // an experience card that replaces any player of its title
    std::int32_t maxLv() const;
    std::int32_t exp() const;
    std::int32_t lv() const;

    std::shared_ptr<PlayerEquipInfo> getEquipAt(std::int32_t place) const;
    std::int32_t getEquipSlot(const PlayerEquipInfo& equip) const;  // -1 if the player doesn't wear it
    std::int32_t getCardSlot(const AdCardItemInfo& card) const;
    bool wears(const GearInfo& gear) const;
    // Puts a piece on, or takes it off if `equip` is null. Shows a tip if the piece has an exclusive bonus for the
    // player.
    void setEquip(std::int32_t place, std::shared_ptr<PlayerEquipInfo> equip);

    // The parts of the attributes.
    PlayerProperty levelProp() const;
    PlayerProperty starProp() const;
    PlayerProperty evolveProp() const;
    PlayerProperty stageProp() const;  // only used for the fighting power
    PlayerProperty equipProp() const;
    PlayerProperty cardBaseProp() const;
    PlayerProperty cardRatioProp() const;  // as fractions
    static PlayerProperty medalProp();     // of the club's medals, the same for all players

    PlayerProperty noMedalBaseProp() const;
    PlayerProperty totalProp() const { return noMedalBaseProp() + medalProp(); }
};

using PlayerPtr = std::shared_ptr<PlayerInfo>;

}  // namespace korvale
