#pragma once

#include "data/bags/Gear.h"
#include "data/tables/squad/PlayerConfig.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>

namespace korvale {

// A footballer with his progress: of the own club, of another one, or as a preview made from his id alone.
struct PlayerInfo : GoodsInfo {
    // Throws BadEntry for one whom the catalogue doesn't know.
    explicit PlayerInfo(std::int32_t srcID, std::string uniqueId = {});

    const PlayerConfigInfo& config;
    std::int32_t star = 0, stage = 0, evolve = 0;
    std::int32_t rawExp = 0;      // as received: what exceeds the highest level doesn't count
    std::int32_t fixedLevel = 0;  // 0: the level follows the experience
    std::int32_t status = 0;      // his form: 1, 0 or -1
    std::int32_t vit = 150;       // his freshness in the super league

    // What he wears: gloves, clothes, knee pads and shoes at the places 1 to 4, endorsement cards at 0 and 1.
    static constexpr std::int32_t equipPlaces = 4, cardPlaces = 2;
    std::array<std::shared_ptr<PlayerEquipInfo>, equipPlaces> equips;
    std::array<std::shared_ptr<AdCardItemInfo>, cardPlaces> cards;

    bool isExpCard() const { return config.pos == 0; }  // feeds others, plays never
    bool isUniversal() const;                           // such a card that stands in for any player of its title
    std::int32_t maxLv() const;
    std::int32_t exp() const;
    std::int32_t lv() const;

    std::shared_ptr<PlayerEquipInfo> getEquipAt(std::int32_t place) const;
    std::int32_t getEquipSlot(const PlayerEquipInfo& equip) const;  // -1 when he doesn't wear it
    std::int32_t getCardSlot(const AdCardItemInfo& card) const;
    bool wears(const GearInfo& gear) const;
    // Puts a piece on, or takes off what is there. Tells when it is made for this very player, club or place.
    void setEquip(std::int32_t place, std::shared_ptr<PlayerEquipInfo> equip);

    // What his attributes are made of.
    PlayerProperty levelProp() const;
    PlayerProperty starProp() const;
    PlayerProperty evolveProp() const;
    PlayerProperty stageProp() const;  // counts in the fighting power alone
    PlayerProperty equipProp() const;
    PlayerProperty cardBaseProp() const;
    PlayerProperty cardRatioProp() const;  // shares
    static PlayerProperty medalProp();     // of the club's medals, the same for everybody

    PlayerProperty noMedalBaseProp() const;
    PlayerProperty totalProp() const { return noMedalBaseProp() + medalProp(); }
};

using PlayerPtr = std::shared_ptr<PlayerInfo>;

}  // namespace korvale
