#pragma once

#include "data/bags/ShopInfo.h"
#include "server/world/Game.h"

#include <cstdint>
#include <vector>

namespace korvale::server {

struct Offer {
    std::int32_t item, count, currency, price;
    std::int32_t limit = 0;            // per day; 0: none
    std::int32_t rise = 0, rises = 0;  // price increase per purchase, and the maximum number of increases
    ShopGoodsInfo::Mark mark = ShopGoodsInfo::Unmarked;
};

// A shop. `draw` returns its offers until midnight.
struct Shop {
    std::vector<Offer> (*draw)(Game&);
    std::int32_t refresh;  // price of new offers in diamonds; 0: none before midnight
    std::int32_t source;   // an ObtainSource
};

const Shop& shopOf(std::int32_t type);  // a ShopType; throws Refusal for one that isn't open

}  // namespace korvale::server
