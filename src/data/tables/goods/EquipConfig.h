/*
 * Holds the equipment table and the mapping from its rows to members. EquipConfig owns the rows by
 * id. An EquipConfigInfo keeps the values of an unimproved piece, and its methods take the level
 * and refine level as arguments, so one row serves pieces of any level.
 */
#pragma once

#include "data/Attributes.h"
#include "data/tables/goods/EquipStrengthenConfig.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A piece of equipment: slots 1 to 4 are gloves, clothes, knee pads and shoes.
struct EquipConfigInfo {
    std::int32_t srcID = 0;
    std::string name;
    std::int32_t pos = 0;
    std::int32_t quality = 0;
    std::int32_t sellPrice = 0;
    std::int32_t type = 0;
    std::string level;
    std::string icon;
    // Values at level 1 and refine level 0, where both growth ratios are 0.
    AttrSet<std::int32_t> attributes;
    // Row ids in EquipExclusiveConfig, not the ids of the favoured player, position or club, which
    // those rows hold themselves. 0 means none.
    std::int32_t exclusivePlayer = 0, exclusivePlace = 0, exclusiveClub = 0;

    bool isExclusive() const { return exclusivePlayer != 0 || exclusivePlace != 0 || exclusiveClub != 0; }
    std::int32_t exclusiveId(ExclusiveKind kind) const;
    std::int32_t cost() const;  // sum of all attributes
    const char* qualityName() const { return gradeLetter(quality); }
    std::string iconUrl() const { return "imgAssets/equip/" + icon + ".png"; }

    // The power that the piece adds to this player. Only one exclusive bonus counts: for a player, a position or a
    // club, in this order.
    std::int32_t getPower(const PlayerConfigInfo& player, std::int32_t level, std::int32_t refineLevel) const;
    std::string getAttributeText(std::string_view separator = ",") const;
    std::string getExclusiveText(ExclusiveKind kind, std::string_view separator = ",") const;
    std::vector<AttributeGrowth> getGrowth(std::int32_t level, std::int32_t refineLevel) const;

    // Some names in the table differ from the members, such as place for pos and price for
    // sellPrice, so a renamed member must keep its text here.
    static void fields(auto field) {
        field("id", &EquipConfigInfo::srcID);
        field("name", &EquipConfigInfo::name);
        field("place", &EquipConfigInfo::pos);
        field("quality", &EquipConfigInfo::quality);
        field("price", &EquipConfigInfo::sellPrice);
        field("type", &EquipConfigInfo::type);
        field("level", &EquipConfigInfo::level);
        field("icon", &EquipConfigInfo::icon);
        field("", &EquipConfigInfo::attributes);
        field("exclusivePlayer", &EquipConfigInfo::exclusivePlayer);
        field("exclusivePlace", &EquipConfigInfo::exclusivePlace);
        field("exclusiveClub", &EquipConfigInfo::exclusiveClub);
    }
};

class EquipConfig : public TableManager<EquipConfig> {
public:
    void parseEquips(const XmlElement& root);

    const Table<std::int32_t, EquipConfigInfo>& equips() const { return equips_; }
    // Null for an unknown id. The pointer leads into the table, which parseEquips() replaces, so
    // do not keep it across a reload.
    const EquipConfigInfo* getConfig(std::int32_t id) const { return equips_.find(id); }

private:
    Table<std::int32_t, EquipConfigInfo> equips_;
};

}  // namespace korvale
