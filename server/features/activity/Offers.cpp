/*
 * Serves three offers: a fund that pays diamonds back at certain levels, a wheel that costs a key
 * per turn, and a daily gift for a payment of one yuan. Tables hold the goods, while each account
 * stores just its purchase state and the ids of the fund rows it has taken. Answers are built from
 * both on demand. The number of funds sold is shared by everyone and kept with the world account.
 */
#include "server/features/Feature.h"
#include "server/rules/Activities.h"

#include <algorithm>
#include <array>

// Offers of the week: the fund, the lucky wheel and the gift for one yuan.
namespace korvale::server {
namespace {

// One row of the fund: the level that unlocks it and the goods it pays once.
struct Step {
    std::int32_t level;
    ConfigPropVo gift;
};
constexpr std::int32_t fundPrice = 1000, fundVip = 2;
// The rows add up to 3000 diamonds for a price of 1000. A row's id is its index plus one and is
// stored in accounts, so moving or inserting rows would change what has been taken.
constexpr std::array fundRows{Step{5, {goods::Diamonds, 200}}, Step{10, {goods::Diamonds, 300}},
                              Step{20, {goods::Diamonds, 500}}, Step{30, {goods::Diamonds, 800}},
                              Step{40, {goods::Diamonds, 1200}}};

constexpr std::int32_t turn = 2000017;  // the wheel takes keys
constexpr std::array<ConfigPropVo, 8> prizes{{{goods::Euro, 20000},
                                              {goods::StarCard, 5},
                                              {goods::Diamonds, 88},
                                              {2000006, 3},
                                              {2000054, 10},
                                              {goods::StageCard, 5},
                                              {2000008, 1},
                                              {9010, 1}}};
constexpr std::array<ConfigPropVo, 3> oneYuan{{{goods::Diamonds, 60}, {goods::Euro, 30000}, {2000007, 1}}};

void tellWeek(Game& game, auto& activity) {
    // The integer division drops the part of the week that has passed. With a week of 7 units, a
    // time of 17 gives a start of 14 and an end of 21.
    const std::int64_t start = game.now() / week * week;
    activity.set_start_time(start);
    activity.set_end_time(start + week);
}

// Fills both the answer to an info request and the push after a purchase, which are different
// message types with the same fields.
void tellFund(Visit& visit, auto& answer) {
    const auto& fund = visit.part<wire::ActivityFundInfoRspMsg>();
    tellWeek(visit.game, answer);
    answer.set_buy_status(fund.buy_status());
    // The number shown is 127 higher than the stored one, so 3 sales appear as 130.
    answer.set_bought(int(visit.game.part<wire::ActivityFundInfoRspMsg>(visit.game.accounts.world).bought()) + 127);
    const std::int32_t level = Belongings(visit).level();
    for (std::size_t i = 0; i < fundRows.size(); ++i) {
        wire::ActivityFundInfo& row = *answer.add_items();
        row.set_id(int(i) + 1);
        row.set_level(fundRows[i].level);
        // The stored items carry only an id, and its presence alone marks the row as taken.
        const bool taken = std::ranges::count(fund.items(), row.id(), &wire::ActivityFundInfo::id) > 0;
        // Having been taken outweighs the level. At level 12 with row 1 taken, row 2 can be taken
        // and rows 3 to 5 are still below. The purchase state plays no part here, as the client
        // gets it separately.
        row.set_state(taken ? hasBeenTaken : level >= row.level() ? canBeTaken : isBelow);
        addItem(*row.mutable_items(), fundRows[i].gift);
    }
}

const Feature offers([](Replies& on) {
    on.request([](Visit& visit, const wire::ActivityFundInfoReqMsg&, wire::ActivityFundInfoRspMsg& answer) {
        tellFund(visit, answer);
    });
    on.request([](Visit& visit, const wire::ActivityFundBuyReqMsg&, wire::ActivityFundBuyRspMsg& answer) {
        auto& fund = visit.part<wire::ActivityFundInfoRspMsg>();
        Belongings own(visit);
        // The fund can be bought once per account, since nothing here sets the status back to 0.
        if (fund.buy_status() != 0) throw Refusal{errors::TakenAlready};
        if (own.vipLevel() < fundVip) throw Refusal{errors::VipTooLow};
        own.pay(goods::Diamonds, fundPrice);
        addItem(*answer.mutable_cost(), {goods::Diamonds, fundPrice});
        // The status and the shared total are updated before tellFund runs, so that the push shows
        // the fund as bought and includes this sale.
        fund.set_buy_status(1);
        auto& all = visit.game.part<wire::ActivityFundInfoRspMsg>(visit.game.accounts.world);
        all.set_bought(all.bought() + 1);
        wire::ActivityFundInfoPushMsg news;
        tellFund(visit, news);
        visit.push(std::move(news));
    });
    on.request([](Visit& visit, const wire::ActivityFundTakeReqMsg& request, wire::ActivityFundTakeRspMsg& answer) {
        auto& fund = visit.part<wire::ActivityFundInfoRspMsg>();
        const std::int32_t id = request.id();
        // Ids run from 1 to 5, so this check must come before the id is used as an index.
        if (id < 1 || id > int(fundRows.size())) throw Refusal{errors::NoSuchThing};
        const Step& row = fundRows[std::size_t(id) - 1];
        Belongings own(visit);
        // One refusal covers two cases: the fund was not bought, or the level is too low. Id 2
        // needs level 10 and pays 300 diamonds.
        if (fund.buy_status() == 0 || own.level() < row.level) throw Refusal{errors::NotEarnedYet};
        if (std::ranges::count(fund.items(), id, &wire::ActivityFundInfo::id)) throw Refusal{errors::TakenAlready};
        fund.add_items()->set_id(id);
        answer.set_id(id);
        own.gain(row.gift.id, row.gift.count, ObtainSource::ACTIVITY_FUND);
    });

    on.request([](Visit& visit, const wire::ActivityDialInfoReqMsg&, wire::ActivityDialInfoRspMsg& answer) {
        tellWeek(visit.game, answer);
        answer.set_consume_id(turn);
        for (std::size_t i = 0; i < prizes.size(); ++i) {
            wire::ActivityDialInfo& prize = *answer.add_items();
            prize.set_id(int(i) + 1);
            prize.add_award(writeGoods(std::span(prizes).subspan(i, 1)));
        }
    });
    on.request([](Visit& visit, const wire::ActivityDialBuyReqMsg&, wire::ActivityDialBuyRspMsg& answer) {
        Belongings own(visit);
        own.pay(turn, 1);
        // Yields an index from 0 to 7 with no weights. A random value of 10 gives index 2, which
        // is id 3 and 88 diamonds.
        const std::size_t prize = visit.game.random() % prizes.size();
        answer.set_id(int(prize) + 1);
        own.gain(std::span(prizes).subspan(prize, 1), ObtainSource::ACTIVITY_DIAL);
    });

    // Clearing the status makes the gift available again each day.
    on.newDay(
        [](Game& game, Account& account) { game.part<wire::ActivityOneYuanInfoRspMsg>(account).set_buy_status(0); });
    on.recharge([](Visit& visit, std::int32_t yuan) {
        auto& gift = visit.part<wire::ActivityOneYuanInfoRspMsg>();
        // Only a payment of exactly one yuan counts, and only the first one of the day. Others
        // leave here without any effect on this offer.
        if (yuan != 1 || gift.buy_status() != 0) return;
        gift.set_buy_status(1);
        visit.push(wire::ActivityOneYuanBuyRspMsg());
        Belongings(visit).gain(oneYuan, ObtainSource::CHARGE);
    });
    on.request([](Visit& visit, const wire::ActivityOneYuanInfoReqMsg&, wire::ActivityOneYuanInfoRspMsg& answer) {
        tellWeek(visit.game, answer);
        // The status comes from the account, while the award is written from the table for each
        // answer.
        answer.set_buy_status(visit.part<wire::ActivityOneYuanInfoRspMsg>().buy_status());
        answer.set_award(writeGoods(oneYuan));
    });
});

}  // namespace
}  // namespace korvale::server
