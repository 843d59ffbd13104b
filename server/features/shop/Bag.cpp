/*
 * Turns goods into Euro, and diamonds into bag space. A sale takes each listed thing out of the
 * inventory, adds up the prices returned by the two takeSold overloads and pays the sum out in a
 * single gain. An enlargement finds the next step for the requested bag, charges for it and stores
 * the new limit in the account's EnterGameRspMsg.
 */
#include "data/tables/goods/PropConfigUtil.h"
#include "server/features/Feature.h"

#include <algorithm>
#include <array>

// Selling goods, and buying bag capacity.
namespace korvale::server {
namespace {

// The price depends on the srcid of the removed object, since the request names only its own id
// and kind. Kinds other than Player go to takePiece.
std::int32_t takeSold(Inventory& own, const wire::UnIdGoodsMsg& sold) {
    const auto kind = GoodsKind(sold.type());
    return PropConfigUtil::getSellPrice(kind == GoodsKind::Player ? own.takePlayer(sold.id()).srcid()
                                                                  : own.takePiece(kind, sold.id()).srcid());
}

// Counts below one are refused first, as a negative count would turn both the payment and the
// proceeds around. A price of 50 and a count of 3 bring 150.
std::int32_t takeSold(Inventory& own, const wire::ItemMsg& sold) {
    if (sold.count() <= 0) throw Refusal{errors::TooFew};
    own.pay(sold.src_id(), sold.count());
    const std::int32_t price = PropConfigUtil::getSellPrice(sold.src_id());
    if (price <= 0) throw Refusal{errors::NoSuchThing};
    return price * sold.count();
}

void sell(RequestContext& context, const wire::SellReqMsg& request) {
    Inventory own(context);
    std::int32_t price = 0;
    for (const auto& sold : request.player_and_equips()) price += takeSold(own, sold);
    for (const auto& sold : request.items()) price += takeSold(own, sold);
    if (price > 0) own.gain(goods::Euro, price, ObtainSource::SELL);
}

struct Capacity {
    std::int32_t (wire::BagLimited::*get)() const;
    void (wire::BagLimited::*set)(std::int32_t);
};
// The position found in bagGoods serves as index here and as BagKind, so all three must keep the
// same order.
constexpr std::array capacities{Capacity{&wire::BagLimited::player, &wire::BagLimited::set_player},  // by BagKind
                                Capacity{&wire::BagLimited::equip, &wire::BagLimited::set_equip},
                                Capacity{&wire::BagLimited::item, &wire::BagLimited::set_item},
                                Capacity{&wire::BagLimited::chip, &wire::BagLimited::set_chip}};

void enlarge(RequestContext& context, const wire::BuyBagCapacityReqMsg& request) {
    const auto bag = std::ranges::find(bagGoods, GoodsKind(request.type())) - bagGoods.begin();
    // The distance from begin equals the size when find has reached the end, so this is the case
    // of an unknown kind.
    if (bag == std::ssize(bagGoods)) throw Refusal{errors::NoSuchThing};
    const Capacity& capacity = capacities[std::size_t(bag)];
    wire::BagLimited& limits = *context.part<wire::EnterGameRspMsg>().mutable_bag_limits();
    const BagCapacityVo* next = BagCapacityConfig::instance().getNextCapacity((limits.*capacity.get)(), BagKind(bag));
    if (!next) throw Refusal{errors::Fault};
    // If pay throws, the old limit stays, because the new one is written afterwards.
    Inventory(context).pay(goods::Diamonds, next->consume);
    (limits.*capacity.set)(next->of(BagKind(bag)));
}

const Feature bag([](HandlerRegistry& on) {
    on.request(sell);
    on.request(enlarge);
});

}  // namespace
}  // namespace korvale::server
