#include "server/features/Feature.h"
#include "server/rules/Activities.h"

#include <algorithm>
#include <array>

// The activities with rows to take: each lasts a week and then begins anew.
namespace korvale::server {
namespace {

// Kinds as the client numbers them.
constexpr std::int32_t shopType = 9, everyDay = 10, consumption = 11, feedBack = 12, singleCharge = 13;

struct Row {
    std::int32_t money, limit;  // the threshold or price, and how many times
    ConfigPropVo gift;
};
constexpr std::array shopRows{Row{40, 5, {2000007, 1}},   Row{80, 5, {goods::StarCard, 10}}, Row{160, 3, {2000008, 1}},
                              Row{200, 2, {2000054, 30}}, Row{400, 1, {2000009, 1}},         Row{30, 10, {2000001, 1}}};
constexpr std::int32_t discount = 80;
constexpr std::array everyDayRows{Row{6, 1, {goods::StarCard, 10}}, Row{6, 1, {goods::Euro, 60000}},
                                  Row{6, 1, {2000007, 2}},          Row{6, 1, {goods::StageCard, 10}},
                                  Row{6, 1, {2000054, 20}},         Row{6, 1, {2000008, 1}},
                                  Row{6, 1, {goods::Diamonds, 300}}};
constexpr std::array consumptionRows{Row{300, 1, {goods::Euro, 50000}}, Row{1000, 1, {goods::StarCard, 30}},
                                     Row{3000, 1, {2000008, 3}}, Row{8000, 1, {2000009, 1}}};
constexpr std::array feedBackRows{Row{30, 1, {goods::StageCard, 20}}, Row{100, 1, {2000007, 5}},
                                  Row{300, 1, {2000008, 5}}, Row{1000, 1, {2000009, 3}}};
constexpr std::array singleRows{Row{6, 3, {goods::Euro, 30000}}, Row{30, 3, {2000007, 2}}, Row{60, 2, {2000008, 1}},
                                Row{198, 1, {2000009, 1}}};

template <class Message, std::size_t N, class Fill>
void fill(Game& game, Message& activity, const std::array<Row, N>& rows, Fill each) {
    activity.Clear();
    activity.set_start_time(game.now());
    activity.set_end_time(game.now() + week);
    for (std::size_t i = 0; i < N; ++i) {
        auto& row = *activity.add_items();
        row.set_id(int(i) + 1);
        each(row, rows[i]);
        addItem(*row.mutable_items(), rows[i].gift);
    }
}

void begin(Game& game, wire::LimitTimeShopRspMsg& shop) {
    fill(game, shop, shopRows, [](wire::LimitTimeShopInfo& row, const Row& r) {
        row.set_money(r.money);
        row.set_max_num(r.limit);
        row.set_cur_num(0);
        row.set_radio(discount);
    });
}
void begin(Game& game, wire::EveryDayRechargeRspMsg& days) {
    fill(game, days, everyDayRows, [](wire::EveryDayRechargeInfo& row, const Row& r) {
        row.set_max_money(r.money);
        row.set_cur_money(0);
        row.set_state(isBelow);
    });
}
constexpr auto threshold = [](wire::RechargeFeedBackInfo& row, const Row& r) {
    row.set_money(r.money);
    row.set_state(isBelow);
};
void begin(Game& game, wire::TotalConsumptionRspMsg& total) {
    fill(game, total, consumptionRows, threshold);
}
void begin(Game& game, wire::RechargeFeedBackRspMsg& total) {
    fill(game, total, feedBackRows, threshold);
}
void begin(Game& game, wire::SingleChargeFeedBackRspMsg& charges) {
    fill(game, charges, singleRows, [](wire::SingleChargeFeedBackInfo& row, const Row& r) {
        row.set_money(r.money);
        row.set_max_num(r.limit);
        row.set_cur_num(0);
        row.set_state(isBelow);
    });
}

template <class Activity>
void play(Replies& on) {
    on.start([](Game& game, Account&, Activity& activity) { begin(game, activity); });
    on.newDay([](Game& game, Account& account) {
        if (auto& activity = game.part<Activity>(account); activity.end_time() <= game.now()) begin(game, activity);
    });
}

// Adds money to a total and opens the rows that it reaches.
template <class Total>
void add(Visit& visit, std::int32_t money) {
    auto& total = visit.part<Total>();
    total.set_money(total.money() + money);
    for (auto& row : *total.mutable_items())
        if (row.state() == isBelow && total.money() >= row.money()) row.set_state(canBeTaken);
    visit.push(total);
}

template <class Activity>
auto& rowOf(Visit& visit, std::int32_t id) {
    auto& activity = visit.part<Activity>();
    if (activity.end_time() <= visit.game.now()) throw Refusal{errors::ActivityOver};
    auto& rows = *activity.mutable_items();
    const auto row = std::ranges::find_if(rows, [id](const auto& entry) { return entry.id() == id; });
    if (row == rows.end()) throw Refusal{errors::NoSuchThing};
    return *row;
}

template <class Entry>
const Entry& take(Entry& row) {
    if (row.state() != canBeTaken)
        throw Refusal{row.state() == hasBeenTaken ? errors::TakenAlready : errors::NotEarnedYet};
    row.set_state(hasBeenTaken);
    return row;
}

template <class Entry>
void give(Visit& visit, const Entry& row, std::int32_t count, std::int32_t source) {
    std::vector<ConfigPropVo> goods;
    for (const auto& item : row.items()) goods.push_back({item.id(), item.count() * count});
    Belongings(visit).gain(goods, source);
}

void buy(Visit& visit, std::int32_t id, std::int32_t count) {
    wire::LimitTimeShopInfo& row = rowOf<wire::LimitTimeShopRspMsg>(visit, id);
    if (count < 1 || count > row.max_num() - row.cur_num()) throw Refusal{errors::SoldOut};
    Belongings(visit).pay(goods::Diamonds, row.money() * count);
    row.set_cur_num(row.cur_num() + count);
    give(visit, row, count, ObtainSource::LIMIT_SHOP_EXCHANGE);
}

void takeSingle(Visit& visit, std::int32_t id) {
    wire::SingleChargeFeedBackInfo& row = rowOf<wire::SingleChargeFeedBackRspMsg>(visit, id);
    take(row);
    row.set_cur_num(row.cur_num() + 1);
    if (row.cur_num() < row.max_num()) row.set_state(isBelow);
    give(visit, row, 1, ObtainSource::SINGLE_CHARGE_FEEDBACK);
}

const Feature timedActivities([](Replies& on) {
    play<wire::LimitTimeShopRspMsg>(on);
    play<wire::EveryDayRechargeRspMsg>(on);
    play<wire::TotalConsumptionRspMsg>(on);
    play<wire::RechargeFeedBackRspMsg>(on);
    play<wire::SingleChargeFeedBackRspMsg>(on);
    on.newDay([](Game& game, Account& account) {
        for (auto& row : *game.part<wire::LimitTimeShopRspMsg>(account).mutable_items()) row.set_cur_num(0);
    });

    on.after([](Visit& visit, const google::protobuf::Message&, const google::protobuf::Message*) {
        if (visit.diamondsSpent > 0) add<wire::TotalConsumptionRspMsg>(visit, visit.diamondsSpent);
    });
    on.recharge([](Visit& visit, std::int32_t yuan) {
        add<wire::RechargeFeedBackRspMsg>(visit, yuan);
        auto& days = visit.part<wire::EveryDayRechargeRspMsg>();
        const std::int64_t day = (visit.game.now() - days.start_time()) / oneDay;
        if (day >= 0 && day < days.items_size()) {
            wire::EveryDayRechargeInfo& today = *days.mutable_items(int(day));
            today.set_cur_money(today.cur_money() + yuan);
            if (today.state() == isBelow && today.cur_money() >= today.max_money()) today.set_state(canBeTaken);
            visit.push(days);
        }
        auto& single = visit.part<wire::SingleChargeFeedBackRspMsg>();
        for (auto& row : *single.mutable_items())
            if (row.money() == yuan && row.state() == isBelow) row.set_state(canBeTaken);
        visit.push(single);
    });

    on.request([](Visit& visit, const wire::ActivityGetAwardReqMsg& request, wire::ActivityGetAwardRspMsg&) {
        const std::int32_t id = request.id();
        switch (request.type()) {
            case shopType:
                return buy(visit, id, request.count());
            case everyDay:
                return give(visit, take(rowOf<wire::EveryDayRechargeRspMsg>(visit, id)), 1, ObtainSource::DAILY_CHARGE);
            case consumption:
                return give(visit, take(rowOf<wire::TotalConsumptionRspMsg>(visit, id)), 1,
                            ObtainSource::ACCUMULATE_CONSUME);
            case feedBack:
                return give(visit, take(rowOf<wire::RechargeFeedBackRspMsg>(visit, id)), 1,
                            ObtainSource::CHARGE_FEEDBACK);
            case singleCharge:
                return takeSingle(visit, id);
            default:
                throw Refusal{errors::NoSuchThing};
        }
    });
});

}  // namespace
}  // namespace korvale::server
