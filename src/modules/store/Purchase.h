#pragma once

#include "data/bags/ShopInfo.h"
#include "data/shop/ShopData.h"
#include "runtime/base/Scope.h"

#include <cstdint>
#include <functional>
#include <string_view>

namespace korvale {

// Purchases in the shops, for all screens. They aren't sent if the player can't pay; he is then offered to buy the
// missing currency. `bought` is only called after a successful purchase.
using Bought = std::function<void()>;

// Buys without asking. Returns false if the player can't pay or the shop no longer has this offer.
bool buyOffer(ShopType shop, const ShopGoodsInfo& offer, std::int32_t count, Bought bought = {});

// Asks for the quantity, then buys. Does nothing if the goods are sold out.
void askToBuy(rt::Scope& scope, ShopType shop, const ShopGoodsInfo& offer, Bought bought = {});

// Returns whether the player can pay this price, and shows an error if not.
bool canPay(std::int32_t currency, std::int64_t price);

// Asks whether to spend diamonds on `purpose`, for example "购买开服基金". Calls `agreed` if the player agrees and can
// pay. Prices up to `maxUnasked` need no question.
void askToPay(rt::Scope& scope, std::int32_t diamonds, std::string_view purpose, std::function<void()> agreed,
              std::int32_t maxUnasked = 100);

}  // namespace korvale
