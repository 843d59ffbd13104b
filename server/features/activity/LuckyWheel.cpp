/*
 * Shows the eight prizes of a wheel and draws one of them for each key paid. Both handlers read
 * the same table, and a prize's id is its index plus one, so the order of the table links the list
 * that the client gets to the result of a turn.
 */
#include "server/features/Feature.h"
#include "server/rules/Activities.h"

#include <array>

// The lucky wheel; each turn costs a key.
namespace korvale::server {
namespace {

constexpr std::array<ConfigPropVo, 8> prizes{{{goods::Euro, 20000},
                                              {goods::StarCard, 5},
                                              {goods::Diamonds, 88},
                                              {goods::NormalScoutCard, 3},
                                              {goods::UniversalChip, 10},
                                              {goods::StageCard, 5},
                                              {goods::SuperScoutCard, 1},
                                              {9010, 1}}};

void sendPrizes(RequestContext& context, const wire::ActivityDialInfoReqMsg&, wire::ActivityDialInfoRspMsg& answer) {
    setCurrentWeek(context.game, answer);
    answer.set_consume_id(goods::ChestKey);
    for (std::size_t i = 0; i < prizes.size(); ++i) {
        wire::ActivityDialInfo& prize = *answer.add_items();
        prize.set_id(int(i) + 1);
        prize.add_award(writeGoods(std::span(prizes).subspan(i, 1)));
    }
}

void turn(RequestContext& context, const wire::ActivityDialBuyReqMsg&, wire::ActivityDialBuyRspMsg& answer) {
    Inventory own(context);
    own.pay(goods::ChestKey, 1);
    // No prize has a weight of its own; the remainder alone picks an index from 0 to 7. A random
    // value of 21 gives index 5, so the client gets id 6 and the account gains 5 StageCard.
    const std::size_t prize = context.game.random() % prizes.size();
    answer.set_id(int(prize) + 1);
    own.gain(std::span(prizes).subspan(prize, 1), ObtainSource::ACTIVITY_DIAL);
}

const Feature luckyWheel([](HandlerRegistry& on) {
    on.request(sendPrizes);
    on.request(turn);
});

}  // namespace
}  // namespace korvale::server
