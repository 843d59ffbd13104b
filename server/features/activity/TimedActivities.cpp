/*
 * Runs five weekly activities per account: a shop, and four lists whose rows are unlocked by
 * payments or by diamonds spent. A row goes from Missed to Ready when enough is paid, and to Done
 * when getAward hands out its goods. On a new day a list whose week is over is replaced, after its
 * unclaimed rewards are mailed. Single charges can be claimed several times, so further payments
 * wait in kept::PaidSingly, which is tied to a week by the activity's start time.
 */
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rules/Activities.h"
#include "server/rules/Mail.h"

#include "kept/activity.pb.h"

#include <algorithm>
#include <array>
#include <type_traits>
#include <vector>

// Weekly activities with lists of rewards to claim.
namespace korvale::server {
namespace {

struct Row {
    std::int32_t money, limit;  // threshold or price; how often it can be claimed
    ConfigPropVo gift;
};
constexpr std::array shopRows{Row{40, 5, {goods::ChestKey, 1}},        Row{36, 5, {goods::StarCard, 10}},
                              Row{200, 3, {goods::SuperScoutCard, 1}}, Row{144, 2, {goods::UniversalChip, 30}},
                              Row{2000, 1, {goods::RichScoutCard, 1}}, Row{24, 10, {goods::LargeEnergyDrink, 1}}};
// Goes into radio only. buyOffer charges the row's money as it stands, without taking this off.
constexpr std::int32_t discount = 80;
// The position is the day: countToday picks the row by the days since the start, so a new order or
// length changes which day gives what.
constexpr std::array everyDayRows{Row{6, 1, {goods::StarCard, 10}},        Row{6, 1, {goods::Euro, 60000}},
                                  Row{6, 1, {goods::NormalScoutCard, 10}}, Row{6, 1, {goods::StageCard, 10}},
                                  Row{6, 1, {goods::UniversalChip, 20}},   Row{6, 1, {goods::SuperScoutCard, 1}},
                                  Row{6, 1, {goods::Diamonds, 300}}};
constexpr std::array consumptionRows{Row{300, 1, {goods::Euro, 50000}}, Row{1000, 1, {goods::StarCard, 30}},
                                     Row{3000, 1, {goods::SuperScoutCard, 3}}, Row{8000, 1, {goods::RichScoutCard, 1}}};
constexpr std::array feedBackRows{Row{30, 1, {goods::StageCard, 20}}, Row{100, 1, {goods::SuperScoutCard, 2}},
                                  Row{300, 1, {goods::SuperScoutCard, 5}}, Row{1000, 1, {goods::RichScoutCard, 3}}};
// One payment has to match the amount exactly, see countSingle.
constexpr std::array singleRows{Row{6, 3, {goods::Euro, 30000}}, Row{30, 3, {goods::SuperScoutCard, 1}},
                                Row{60, 2, {goods::SuperScoutCard, 2}}, Row{198, 1, {goods::RichScoutCard, 1}}};

template <class Message, std::size_t N, class Fill>
void fill(Game& game, Message& activity, const std::array<Row, N>& rows, Fill each) {
    // Drops the old rows and totals too, so rewards still owed have to be mailed before this.
    activity.Clear();
    setWeek(game.today(), activity);
    for (std::size_t i = 0; i < N; ++i) {
        auto& row = *activity.add_items();
        // Ids start at 1 again each week, which is why PaidSingly needs its week to tell old ids
        // from new ones.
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
        row.set_state(ActivityRow::Missed);
    });
}
constexpr auto threshold = [](wire::RechargeFeedBackInfo& row, const Row& r) {
    row.set_money(r.money);
    row.set_state(ActivityRow::Missed);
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
        row.set_state(ActivityRow::Missed);
    });
}

constexpr MailTemplate leftover{
    "活动奖励，替你收好了",
    {"活动结束了，你赢来的奖励还放在桌上。都附上了，一份不少。", "收摊的时候发现有你的一份。附上了，下期活动已经开始。",
     "灯关了，奖励没关。你没领的都在这里。"}};

// Mails rewards that were earned but not claimed.
template <class Activity>
void sendLeftover(Game& game, Account& account, const Activity& activity) {
    std::vector<GoodsInfo> goods;
    for (const auto& row : activity.items()) {
        // How often the gift is owed: once for a Ready row, plus its queued payments. The 6 yuan
        // row, paid three times and never claimed, is Ready with two queued, so the mail has 3
        // times 30000 Euro.
        std::ptrdiff_t times = row.state() == ActivityRow::Ready;
        // The queue is reset only by a payment, so without one this week it can still hold rows of
        // an older week.
        if constexpr (std::is_same_v<Activity, wire::SingleChargeFeedBackRspMsg>)
            if (const auto& paid = game.part<kept::PaidSingly>(account); paid.week() == activity.start_time())
                times += std::ranges::count(paid.rows(), row.id());
        if (times == 0) continue;
        for (const wire::ActivityItemInfo& item : row.items())
            goods.emplace_back(item.id(), std::uint32_t(item.count() * times));
    }
    if (!goods.empty()) sendMail(game, account, leftover, {}, mergeGoods({}, goods));
}
// Shop goods are handed over on purchase, so nothing is left to send. Being no template, this
// overload is preferred to the one above.
void sendLeftover(Game&, Account&, const wire::LimitTimeShopRspMsg&) {}

template <class Activity>
void runWeekly(HandlerRegistry& on) {
    on.start([](Game& game, Account&, Activity& activity) { begin(game, activity); });
    on.newDay([](Game& game, Account& account) {
        auto& activity = game.part<Activity>(account);
        if (activity.end_time() > game.now()) return;
        // Has to run before begin, which clears the rows that the mail is made from.
        sendLeftover(game, account, activity);
        begin(game, activity);
    });
}

// Adds money to a total, and unlocks the rows that it reaches.
template <class Total>
void add(RequestContext& context, std::int32_t money) {
    // Only Missed rows are changed, as a Done row set back to Ready could be claimed twice. One
    // payment can unlock several rows: 300 from zero reaches the rows for 30, 100 and 300.
    auto& total = context.part<Total>();
    total.set_money(total.money() + money);
    for (auto& row : *total.mutable_items())
        if (row.state() == ActivityRow::Missed && total.money() >= row.money()) row.set_state(ActivityRow::Ready);
    context.push(total);
}

// Finds the row to claim. An activity that has ended is refused even while its old rows are still
// there; what is Ready in them goes out by mail on the next new day. The result refers to the
// stored message, so changes to it are kept.
template <class Activity>
auto& rowOf(RequestContext& context, std::int32_t id) {
    auto& activity = context.part<Activity>();
    if (activity.end_time() <= context.game.now()) throw Refusal{errors::ActivityOver};
    auto& rows = *activity.mutable_items();
    const auto row = std::ranges::find_if(rows, [id](const auto& entry) { return entry.id() == id; });
    if (row == rows.end()) throw Refusal{errors::NoSuchThing};
    return *row;
}

// Marks a Ready row as Done before the caller gives its goods, and returns the same stored row.
template <class Entry>
const Entry& take(Entry& row) {
    if (row.state() != ActivityRow::Ready)
        throw Refusal{row.state() == ActivityRow::Done ? errors::TakenAlready : errors::NotEarnedYet};
    row.set_state(ActivityRow::Done);
    return row;
}

template <class Entry>
void give(RequestContext& context, const Entry& row, std::int32_t count, std::int32_t source) {
    std::vector<ConfigPropVo> goods;
    for (const auto& item : row.items()) goods.push_back({item.id(), item.count() * count});
    Inventory(context).gain(goods, source);
}

void buyOffer(RequestContext& context, std::int32_t id, std::int32_t count) {
    wire::LimitTimeShopInfo& row = rowOf<wire::LimitTimeShopRspMsg>(context, id);
    // This bound on count also limits the price below: a row at 40 with 5 left costs at most 200.
    if (count < 1 || count > row.max_num() - row.cur_num()) throw Refusal{errors::SoldOut};
    // Paid before cur_num changes, so if pay throws, the purchase isn't counted.
    Inventory(context).pay(goods::Diamonds, row.money() * count);
    row.set_cur_num(row.cur_num() + count);
    give(context, row, count, ObtainSource::LIMIT_SHOP_EXCHANGE);
}

// take leaves the row Done, then its next state is chosen. A queued payment makes it Ready again.
// Without one it goes back to Missed while claims are left, so that a new payment can unlock it.
// Otherwise it stays Done, which therefore means that cur_num has reached max_num.
void takeSingle(RequestContext& context, std::int32_t id) {
    wire::SingleChargeFeedBackInfo& row = rowOf<wire::SingleChargeFeedBackRspMsg>(context, id);
    take(row);
    row.set_cur_num(row.cur_num() + 1);
    // The week needs no check here: a row gets Ready only after a payment in its week, and
    // countSingle has then dropped any older queue.
    auto& waiting = *context.part<kept::PaidSingly>().mutable_rows();
    if (const auto paid = std::ranges::find(waiting, id); paid != waiting.end()) {
        // Removes a single entry, since each one stands for one payment.
        waiting.erase(paid);
        row.set_state(ActivityRow::Ready);
    } else if (row.cur_num() < row.max_num()) {
        row.set_state(ActivityRow::Missed);
    }
    give(context, row, 1, ObtainSource::SINGLE_CHARGE_FEEDBACK);
    // The client expects that each reward needs a new payment, and doesn't know of those already made.
    context.push(context.part<wire::SingleChargeFeedBackRspMsg>());
}

template <class Activity>
void takeRow(RequestContext& context, std::int32_t id, std::int32_t source) {
    give(context, take(rowOf<Activity>(context, id)), 1, source);
}

void getAward(RequestContext& context, const wire::ActivityGetAwardReqMsg& request) {
    const std::int32_t id = request.id();
    // Only the shop uses the request's count; the other types give one reward per claim.
    switch (ActivityType(request.type())) {
        case ActivityType::LIMIT_TIME_SHOP:
            return buyOffer(context, id, request.count());
        case ActivityType::EVERYDAY_RECHARGE:
            return takeRow<wire::EveryDayRechargeRspMsg>(context, id, ObtainSource::DAILY_CHARGE);
        case ActivityType::TOTAL_CONSUMPTION:
            return takeRow<wire::TotalConsumptionRspMsg>(context, id, ObtainSource::ACCUMULATE_CONSUME);
        case ActivityType::RECHARGE_FEEDBACK:
            return takeRow<wire::RechargeFeedBackRspMsg>(context, id, ObtainSource::CHARGE_FEEDBACK);
        case ActivityType::SINGLE_CHARGE_FEEDBACK:
            return takeSingle(context, id);
        default:
            throw Refusal{errors::NoSuchThing};
    }
}

void countToday(RequestContext& context, std::int32_t yuan) {
    auto& days = context.part<wire::EveryDayRechargeRspMsg>();
    // Whole days since the start serve as the row index: two and a half days in gives 2, the third
    // row. A row whose day has passed gets no more money, so it can't be unlocked later.
    const std::int64_t day = (context.game.now() - days.start_time()) / ServerClock::day;
    if (day < 0 || day >= days.items_size()) return;
    wire::EveryDayRechargeInfo& today = *days.mutable_items(int(day));
    today.set_cur_money(today.cur_money() + yuan);
    if (today.state() == ActivityRow::Missed && today.cur_money() >= today.max_money())
        today.set_state(ActivityRow::Ready);
    context.push(days);
}

void countSingle(RequestContext& context, std::int32_t yuan) {
    auto& single = context.part<wire::SingleChargeFeedBackRspMsg>();
    auto& paid = context.part<kept::PaidSingly>();
    // The ids left from another week would otherwise count as payments for this week's rows.
    if (paid.week() != single.start_time()) paid.clear_rows();
    paid.set_week(single.start_time());
    for (auto& row : *single.mutable_items()) {
        if (row.money() != yuan) continue;
        // A row shows one Ready reward at a time, and further payments are queued up to the limit.
        // The sum is the claims made, 1 for the reward now Ready, and the queue. With a limit of 3
        // and no claims, the second and third payments are queued (1 and 2 are below 3), and the
        // fourth adds nothing.
        if (row.state() == ActivityRow::Missed)
            row.set_state(ActivityRow::Ready);
        else if (row.cur_num() + 1 + std::ranges::count(paid.rows(), row.id()) < row.max_num())
            paid.add_rows(row.id());
    }
    context.push(single);
}

void countSpending(RequestContext& context, const google::protobuf::Message&, const google::protobuf::Message*) {
    // Without spending there is nothing to add, and no unchanged list is pushed.
    if (context.diamondsSpent > 0) add<wire::TotalConsumptionRspMsg>(context, context.diamondsSpent);
}

// Makes the shop's limits count per day, while its rows last the whole week.
void restock(Game& game, Account& account) {
    for (auto& row : *game.part<wire::LimitTimeShopRspMsg>(account).mutable_items()) row.set_cur_num(0);
}

const Feature timedActivities([](HandlerRegistry& on) {
    runWeekly<wire::LimitTimeShopRspMsg>(on);
    runWeekly<wire::EveryDayRechargeRspMsg>(on);
    runWeekly<wire::TotalConsumptionRspMsg>(on);
    runWeekly<wire::RechargeFeedBackRspMsg>(on);
    runWeekly<wire::SingleChargeFeedBackRspMsg>(on);
    on.newDay(restock);
    on.after(countSpending);
    on.recharge(add<wire::RechargeFeedBackRspMsg>);
    on.recharge(countToday);
    on.recharge(countSingle);
    on.request(getAward);
});

}  // namespace
}  // namespace korvale::server
