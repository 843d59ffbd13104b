/*
 * Serves shop lists, purchases and refreshes from a list stored per account and shop type. Opening
 * a shop draws new offers once the stored list has expired; buying works on that stored list, so
 * it needs an earlier opening or refresh. Purchases are noted both in the list entry and in a
 * daily counter, which lets limits outlast a redrawn list.
 */
#include "data/shop/ShopData.h"
#include "server/features/Feature.h"
#include "server/features/shop/ShopGoods.h"
#include "server/rivals/Clubs.h"
#include "server/rules/Limits.h"

#include "shop.pb.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>

// The shops. Their offers change at midnight, in some shops also for diamonds.
namespace korvale::server {
namespace {

// Counts today's purchases of an offer, also across refreshed lists.
DailyLimit boughtOf(const RequestContext& context, std::int32_t type, std::int32_t item, std::int32_t count) {
    // The key holds no price or position, so two offers with the same item and count in one shop
    // share a counter.
    return {context, fmt::format("shop {}: {} x {}", type, item, count)};
}

void restock(RequestContext& context, wire::ShopListRspMsg& list, std::int32_t type) {
    Game& game = context.game;
    const Shop& shop = shopOf(type);
    list.Clear();
    list.set_shop_type(type);
    list.set_refresh_gold(shop.refresh);
    list.set_next_time(startOfDay(game.today() + 1));
    for (const Offer& offer : shop.draw(game)) {
        wire::ShopMsg& entry = *list.add_shops();
        // The entry is already added here, so ids run from 1.
        entry.set_shop_id(list.shops_size());
        entry.set_item_id(offer.item);
        entry.set_item_count(offer.count);
        entry.set_sell_type(offer.currency);
        entry.set_price(offer.price);
        entry.set_price_inc(offer.rise);
        // The price after all increases: 100 with a rise of 20 and 3 rises gives 160.
        entry.set_price_max(offer.price + offer.rise * offer.rises);
        entry.set_max_buy_count(offer.limit);
        // Carries today's purchases over; otherwise a refresh would restore a limit that is used
        // up.
        entry.set_now_buy_count(boughtOf(context, type, offer.item, offer.count).used());
        entry.set_shop_status(offer.mark);
    }
}

// The list of a shop as last sent to the account. Throws Refusal for unknown shops.
wire::ShopListRspMsg& listOf(RequestContext& context, std::int32_t type) {
    shopOf(type);
    if (ShopType(type) == ShopType::UNION) Clubs(context).own();  // members only
    return context.part<wire::ShopListRspMsg>(type);
}

void openShop(RequestContext& context, const wire::GetShopReqMsg& request, wire::ShopListRspMsg& answer) {
    auto& list = listOf(context, request.shop_type());
    // A list that was never filled has a next_time of 0, so the first opening fills it too.
    if (list.next_time() <= context.game.now()) restock(context, list, request.shop_type());
    answer = list;
}

// Refuses purchases from an expired list, so that the client reloads it.
void buyGoods(RequestContext& context, const wire::BuyShopReqMsg& request) {
    auto& list = listOf(context, request.shop_type());
    const auto entry = std::ranges::find(*list.mutable_shops(), request.shop_id(), &wire::ShopMsg::shop_id);
    if (list.next_time() <= context.game.now() || entry == list.mutable_shops()->end())
        throw Refusal{errors::ShopHasMoved};
    const ShopGoodsInfo offer(*entry);
    const std::int32_t count = request.item_count();
    if (count < 1 || count > offer.left()) throw Refusal{errors::SoldOut};
    Inventory own(context);
    own.requireRoom(kindOf(offer.propID));
    own.pay(offer.payType, offer.getTotalPrice(count));
    entry->set_now_buy_count(offer.buyTimes + count);
    // The check against left() has already applied the limit, so the counter gets the largest
    // possible maximum and only records the purchase.
    boughtOf(context, request.shop_type(), offer.propID, offer.propNum)
        .use(std::numeric_limits<std::int32_t>::max(), count);
    own.gain(offer.propID, offer.propNum * count, shopOf(request.shop_type()).source);
}

// Uses up a refresh of the player market, a free one first; returns whether it was free.
bool useAllowance(RequestContext& context) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    const auto kind = state.limits(ShopData::FreeRefreshes) > 0 ? ShopData::FreeRefreshes : ShopData::GoldRefreshes;
    if (state.limits(kind) <= 0) throw Refusal{errors::BoughtAllToday};
    state.set_limits(kind, state.limits(kind) - 1);
    return kind == ShopData::FreeRefreshes;
}

// A shop with a refresh price of 0 can't be refreshed. Only C_CONTRACT uses the allowance: a free
// refresh sets the price to 0, later ones cost diamonds until their number is used up. The answer
// holds just the type and the price charged, so the new list is pushed separately.
void refreshShop(RequestContext& context, const wire::RefreshShopReqMsg& request, wire::RefreshShopRspMsg& answer) {
    std::int32_t price = shopOf(request.shop_type()).refresh;
    if (price == 0) throw Refusal{errors::Fault};
    if (ShopType(request.shop_type()) == ShopType::C_CONTRACT && useAllowance(context)) price = 0;
    Inventory(context).pay(goods::Diamonds, price);
    answer.set_type(request.shop_type());
    answer.set_refresh_gold(price);
    auto& list = listOf(context, request.shop_type());
    restock(context, list, request.shop_type());
    context.push(list);
}

// Renews the paid refreshes only. Accounts whose limits don't reach that index are skipped, since
// a missing element of a repeated field can't be set.
void renewAllowance(Game& game, Account& account) {
    auto& state = game.part<wire::EnterGameRspMsg>(account);
    if (state.limits_size() > ShopData::GoldRefreshes)
        state.set_limits(ShopData::GoldRefreshes, ShopData::goldRefreshesADay);
}

const Feature shops([](HandlerRegistry& on) {
    on.newDay(renewAllowance);
    on.request(openShop);
    on.request(buyGoods);
    on.request(refreshShop);
});

}  // namespace
}  // namespace korvale::server
