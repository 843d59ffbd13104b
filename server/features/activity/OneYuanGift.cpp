#include "server/features/Feature.h"
#include "server/rules/Activities.h"

#include <array>

// A gift for who pays one yuan, each day anew.
namespace korvale::server {
namespace {

using Gift = wire::ActivityOneYuanInfoRspMsg;

constexpr std::array<ConfigPropVo, 3> forOneYuan{
    {{goods::Diamonds, 60}, {goods::Euro, 30000}, {goods::SuperScoutCard, 1}}};

void tellGift(RequestContext& visit, const wire::ActivityOneYuanInfoReqMsg&, Gift& answer) {
    tellWeek(visit.game, answer);
    answer.set_buy_status(visit.part<Gift>().buy_status());
    answer.set_award(writeGoods(forOneYuan));
}

void giveForOneYuan(RequestContext& visit, std::int32_t yuan) {
    Gift& gift = visit.part<Gift>();
    if (yuan != 1 || gift.buy_status() != 0) return;
    gift.set_buy_status(1);
    visit.push(wire::ActivityOneYuanBuyRspMsg());
    Inventory(visit).gain(forOneYuan, ObtainSource::CHARGE);
}

const Feature oneYuanGift([](HandlerRegistry& on) {
    on.newDay([](Game& game, Account& account) { game.part<Gift>(account).set_buy_status(0); });
    on.request(tellGift);
    on.recharge(giveForOneYuan);
});

}  // namespace
}  // namespace korvale::server
