#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>

namespace korvale {

// An amount of goods: the refund for recycling, or the price for resetting an upgraded player or gear.
struct RecyclePrice {
    std::int32_t goodsId = 0, count = 0;
};

class RecycleConfig : public TableManager<RecycleConfig> {
public:
    void loadTable(const XmlElement& root);
    void loadRebornStages(const XmlElement& root);
    void loadRebornStars(const XmlElement& root);
    void loadRebornEquips(const XmlElement& root);

    // `subtype` is a player's star title, else 0. All return null if the tables have no price.
    const RecyclePrice* getRecycle(GoodsKind type, std::int32_t quality, std::int32_t subtype = 0) const;
    const RecyclePrice* getRebornStage(std::int32_t quality, std::int32_t subtype, std::int32_t stage) const;
    const RecyclePrice* getRebornStar(std::int32_t quality, std::int32_t subtype, std::int32_t star) const;
    const RecyclePrice* getRebornEquip(GoodsKind type, std::int32_t quality, std::int32_t refineLevel = 0) const;

private:
    using Prices = Table<std::array<std::int32_t, 3>, RecyclePrice>;
    Prices recycles_;  // by type, quality, subtype
    Prices stages_;    // by quality, subtype, stage
    Prices stars_;     // by quality, subtype, star
    Prices equips_;    // by type, quality, refine level
};

}  // namespace korvale
