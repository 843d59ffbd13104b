/*
 * Credits payments and runs the month card. recharge checks the entry, starts the account's day if
 * needed and then, within one act, reports the result, extends a bought card, calls the recharge
 * hooks and gives diamonds and VIP experience. The card is an entry in the account's buffs:
 * prolongCard moves its timeout, and takeDaily pays out once a day until then.
 */
#include "server/features/shop/Recharge.h"

#include "data/activity/ActivityData.h"
#include "server/features/Feature.h"

#include "activity.pb.h"
#include "shop.pb.h"

#include <algorithm>
#include <stdexcept>

// Payments: diamonds, and the month card, which brings diamonds every day.
namespace korvale::server {
namespace {

constexpr std::int32_t monthCardEntry = 1, oneYuanEntry = 7;  // ids in the recharge list
constexpr std::int32_t cardDays = 30, diamondsForYuan = 10;

// Adds the card if the account has none. Its zero times count as expired and never claimed, so
// callers need no special case for a missing card.
wire::BuffMsg& monthCard(RequestContext& context) {
    auto& buffs = *context.part<wire::ContinueBuffRspMsg>().mutable_buffs();
    const auto card = std::ranges::find(buffs, goods::MonthCard, &wire::BuffMsg::buff_id);
    if (card != buffs.end()) return *card;
    wire::BuffMsg& added = *buffs.Add();
    added.set_buff_id(goods::MonthCard);
    added.set_timeout(0);
    added.set_take_time(0);
    return added;
}

// The card lasts whole days, including the day of the purchase.
void prolongCard(RequestContext& context) {
    wire::BuffMsg& card = monthCard(context);
    // A running card is extended from the day after its last one, so no paid days are lost. Bought
    // on day 100, a new card lasts through day 129; one that runs through day 110 then lasts
    // through day 140.
    const std::int64_t firstDay = std::max(dayOf(card.timeout()) + 1, context.game.today());
    card.set_timeout(startOfDay(firstDay + cardDays) - 1);
    wire::NewBuffPushMsg push;
    *push.mutable_buff() = card;
    context.push(std::move(push));
}

void takeDaily(RequestContext& context, const wire::ActivityTakeMonthCardReqMsg&) {
    wire::BuffMsg& card = monthCard(context);
    const std::int64_t now = context.game.now();
    if (card.timeout() <= now) throw Refusal{errors::NotEarnedYet};
    // Calendar days are compared, not 24 hours, so claims shortly before and shortly after the
    // change of day both count.
    if (dayOf(card.take_time()) == dayOf(now)) throw Refusal{errors::TakenAlready};
    card.set_take_time(now);
    Inventory(context).gain(goods::Diamonds, ActivityData::monthCardDailyDiamonds, ObtainSource::ACTIVITY_MONTH_CARD);
}

// Returns whether this is the account's first purchase of the entry.
bool noteBought(RequestContext& context, std::int32_t shopId) {
    auto& bought = *context.part<wire::ShopRMBHistoryRspMsg>().mutable_shop_ids();
    if (std::ranges::count(bought, shopId)) return false;
    bought.Add(shopId);
    return true;
}

const Feature recharges([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::ShopRMBHistoryRspMsg&) {});
    on.start([](Game&, Account&, wire::ContinueBuffRspMsg&) {});
    on.request(takeDaily);
});

}  // namespace

void recharge(Game& game, Account& account, std::int32_t shopId) {
    const auto& entries = ShopRmbConfig::instance().entries();
    const auto entry = std::ranges::find(entries, shopId, &ShopRmbVo::id);
    // Thrown before anything has changed for the account.
    if (entry == entries.end()) throw std::invalid_argument("no entry of the recharge list: " + std::to_string(shopId));
    game.beginDay(account);  // the player may have been offline since yesterday
    game.act(account, [&](RequestContext& context) {
        wire::PayRMBResultRspMsg paid;
        paid.set_shop_id(shopId);
        context.push(std::move(paid));

        const bool card = shopId == monthCardEntry;
        if (card) prolongCard(context);
        // Hooks receive the price in yuan, not the diamonds it is worth.
        for (const auto& hook : HandlerRegistry::instance().recharges()) hook(context, entry->price);
        const std::int32_t worth = card ? ActivityData::monthCardDiamonds : entry->price * diamondsForYuan;
        // noteBought stands first so that it records each purchase, even those that are never
        // doubled. A first purchase for 30 yuan is worth 300: it brings 600 diamonds but only 300
        // VIP experience.
        const bool doubled = noteBought(context, shopId) && !card && shopId != oneYuanEntry;
        Inventory(context).gain(
            std::vector<ConfigPropVo>{{goods::Diamonds, doubled ? 2 * worth : worth}, {goods::VipExp, worth}},
            ObtainSource::CHARGE);
    });
}

}  // namespace korvale::server
