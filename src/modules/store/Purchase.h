#pragma once

#include "data/bags/ShopInfo.h"
#include "data/shop/ShopData.h"
#include "runtime/base/Scope.h"

#include <functional>

namespace korvale {

// The one way in which screens buy from the shops. Nothing is asked for that the player can't pay; he is offered the
// currency that he lacks. `bought` comes after a purchase only.
using Bought = std::function<void()>;

// Buys at once. False: it can't be paid, or the shop has other goods by now.
bool buyOffer(ShopType shop, const ShopGoodsInfo& offer, std::int32_t count, Bought bought = {});

// Asks how many; what is sold out doesn't ask.
void askToBuy(rt::Scope& scope, ShopType shop, const ShopGoodsInfo& offer, Bought bought = {});

// Whether that much is there; if not, the player reads so.
bool canPay(std::int32_t currency, std::int64_t price);

}  // namespace korvale
