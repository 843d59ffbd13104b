/*
 * Hands out a fixed set of goods for the first payment of exactly one yuan each day. The stored
 * status links the three handlers: the payment sets it, the info request reports it, and the new
 * day clears it.
 */
#include "server/features/Feature.h"
#include "server/rules/Activities.h"

#include <array>

// A daily gift for a payment of one yuan.
namespace korvale::server {
namespace {

using Gift = wire::ActivityOneYuanInfoRspMsg;

constexpr std::array<ConfigPropVo, 3> forOneYuan{
    {{goods::Diamonds, 60}, {goods::Euro, 30000}, {goods::SuperScoutCard, 1}}};

void sendGift(RequestContext& context, const wire::ActivityOneYuanInfoReqMsg&, Gift& answer) {
    setCurrentWeek(context.game, answer);
    // Only the status is read from the account; the times and the award are filled in anew for
    // each answer.
    answer.set_buy_status(context.part<Gift>().buy_status());
    answer.set_award(writeGoods(forOneYuan));
}

void giveForOneYuan(RequestContext& context, std::int32_t yuan) {
    Gift& gift = context.part<Gift>();
    // A payment of 6 yuan, or a second payment of 1 yuan on the same day, gives nothing here.
    if (yuan != 1 || gift.buy_status() != 0) return;
    gift.set_buy_status(1);
    context.push(wire::ActivityOneYuanBuyRspMsg());
    Inventory(context).gain(forOneYuan, ObtainSource::CHARGE);
}

const Feature oneYuanGift([](HandlerRegistry& on) {
    on.newDay([](Game& game, Account& account) { game.part<Gift>(account).set_buy_status(0); });
    on.request(sendGift);
    on.recharge(giveForOneYuan);
});

}  // namespace
}  // namespace korvale::server
