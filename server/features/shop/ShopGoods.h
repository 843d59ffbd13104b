#pragma once

#include "data/bags/ShopInfo.h"
#include "server/world/Game.h"

#include <cstdint>
#include <vector>

namespace korvale::server {

// An offer of a shop.
struct Offer {
    std::int32_t item, count, currency, price;
    std::int32_t limit = 0;            // a day; 0: none
    std::int32_t rise = 0, rises = 0;  // of the price, with each purchase, and how often
    ShopGoodsInfo::Mark mark = ShopGoodsInfo::Unmarked;
};

// The terms of a shop, and what it offers until midnight.
struct Shop {
    std::vector<Offer> (*draw)(Game&);
    std::int32_t refresh;  // diamonds for other offers; 0: they stay
    std::int32_t source;   // an ObtainSource
};

const Shop& shopOf(std::int32_t type);  // a ShopType; throws Refusal for one that isn't open

}  // namespace korvale::server
