/*
 * Holds the item table that parseList fills from XML through the column mapping in fields. Lookups
 * by id then hand out pointers to rows, or null for an unknown id. parseList has to run first; a
 * second run replaces the rows, so don't keep pointers across it.
 */
#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

struct ItemConfigInfo {
    std::int32_t srcID = 0;
    std::string icon;
    std::string name;
    std::string desc;
    std::int32_t price = 0;   // selling price; 0: can't be sold
    std::int32_t sortId = 0;  // sort order in the bag
    std::string sonType;
    std::vector<GoodsInfo> costs;

    // The column is compared as text: only the exact "0" gives false, while "00" or "3" gives
    // true.
    bool itemSonType() const { return sonType != "0"; }  // a kit: worn, not consumed
    std::string iconUrl() const { return "imgAssets/items/" + icon + ".png"; }

    // Ties column names to members, which often differ: "consume" fills costs and "itemSonType"
    // fills sonType.
    static void fields(auto field) {
        field("id", &ItemConfigInfo::srcID);
        field("iconId", &ItemConfigInfo::icon);
        field("name", &ItemConfigInfo::name);
        field("describe", &ItemConfigInfo::desc);
        field("price", &ItemConfigInfo::price);
        field("sortId", &ItemConfigInfo::sortId);
        field("itemSonType", &ItemConfigInfo::sonType);
        field("consume", &ItemConfigInfo::costs);
    }
};

class ItemConfig : public TableManager<ItemConfig> {
public:
    void parseList(const XmlElement& root);

    const Table<std::int32_t, ItemConfigInfo>& items() const { return items_; }
    const ItemConfigInfo* getItemConfig(std::int32_t id) const { return items_.find(id); }
    std::string getItemName(std::int32_t id) const;
    std::string getConsumeText(std::span<const ConsumeVo> consumes) const;  // "name" x count, without separators

private:
    Table<std::int32_t, ItemConfigInfo> items_;
};

}  // namespace korvale
