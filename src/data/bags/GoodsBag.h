#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"

#include <cstdint>
#include <vector>

namespace korvale {

// Goods of which only the number matters.
class GoodsBag {
public:
    using Order = bool (*)(const GoodsInfo&, const GoodsInfo&);  // how lists show them
    explicit GoodsBag(Order order) : order_(order) {}

    bool hasItem(std::int32_t id) const { return getItem(id) != nullptr; }
    std::uint32_t getItemNum(std::int32_t id) const;
    const GoodsInfo* getItem(std::int32_t id) const;  // valid until the bag changes, as what follows
    const std::vector<GoodsInfo>& items() const { return goods_; }

    void setItemNum(std::int32_t id, std::uint32_t count);
    void addItem(std::int32_t id, std::uint32_t count = 1) { setItemNum(id, getItemNum(id) + count); }
    void delPropByID(std::int32_t id, std::uint32_t count = 1);  // as many as there are

private:
    Order order_;
    std::vector<GoodsInfo> goods_;  // in that order, none without a count
};

bool itemsFirst(const GoodsInfo& a, const GoodsInfo& b);  // by the items' places in the bag
bool chipsFirst(const GoodsInfo& a, const GoodsInfo& b);  // what recruits somebody first, then better players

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

// Pieces of players' cards.
class PlayerChipBag : public GoodsBag {
public:
    PlayerChipBag() : GoodsBag(chipsFirst) {}

    const GoodsInfo* getChipByPlayer(std::int32_t playerId) const;
    const GoodsInfo* getBestCompoundChip() const;  // the one closest to a whole card
};

// Medals raise every player of the club; a full set of a kind raises him further.
class MedalBag : public GoodsBag {
public:
    enum class Kind { Silver, Gold, All };
    MedalBag() : GoodsBag(itemsFirst) {}

    std::vector<GoodsInfo> getMedals(Kind kind = Kind::All) const;
    PlayerProperty property() const;
};

}  // namespace korvale
