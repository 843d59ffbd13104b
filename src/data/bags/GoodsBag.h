#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"

#include <cstdint>
#include <vector>

namespace korvale {

// Stackable goods: only their count is stored.
class GoodsBag {
public:
    using Order = bool (*)(const GoodsInfo&, const GoodsInfo&);  // the order on screens
    explicit GoodsBag(Order order) : order_(order) {}

    bool hasItem(std::int32_t id) const { return getItem(id) != nullptr; }
    std::uint32_t getItemNum(std::int32_t id) const;
    const GoodsInfo* getItem(std::int32_t id) const;  // valid until the bag changes, like items()
    const std::vector<GoodsInfo>& items() const { return goods_; }

    void setItemNum(std::int32_t id, std::uint32_t count);
    void addItem(std::int32_t id, std::uint32_t count = 1) { setItemNum(id, getItemNum(id) + count); }
    void delPropByID(std::int32_t id, std::uint32_t count = 1);  // `count` may exceed the stored count

private:
    Order order_;
    std::vector<GoodsInfo> goods_;  // sorted by order_; counts are never 0
};

bool byItemOrder(const GoodsInfo& a, const GoodsInfo& b);  // by the sort order of the item table
bool byChipOrder(const GoodsInfo& a, const GoodsInfo& b);  // pieces that suffice for a card first, then by quality

// Currencies and other values of the account.
class PropBag : public GoodsBag {
public:
    PropBag();

    std::int32_t gold() const { return count(goods::Diamonds); }
    std::int32_t euro() const { return count(goods::Euro); }
    std::int32_t energy() const { return count(goods::Energy); }
    std::int32_t stamina() const { return count(goods::Stamina); }

private:
    std::int32_t count(std::int32_t id) const { return std::int32_t(getItemNum(id)); }
};

class PlayerChipBag : public GoodsBag {
public:
    PlayerChipBag() : GoodsBag(byChipOrder) {}

    const GoodsInfo* getChipByPlayer(std::int32_t playerId) const;
    const GoodsInfo* getBestCompoundChip() const;  // the piece closest to completing a card
};

// Medals raise the attributes of all players of the club. A full set of a kind gives an extra bonus.
class MedalBag : public GoodsBag {
public:
    enum class Kind { Silver, Gold, All };
    MedalBag() : GoodsBag(byItemOrder) {}

    std::vector<GoodsInfo> getMedals(Kind kind = Kind::All) const;
    PlayerProperty property() const;
};

}  // namespace korvale
