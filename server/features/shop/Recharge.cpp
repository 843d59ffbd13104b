#include "server/features/shop/Recharge.h"

#include "server/features/Feature.h"

#include "activity.pb.h"
#include "shop.pb.h"

#include <algorithm>
#include <array>
#include <stdexcept>

// What money buys, and the gifts that follow it: first recharge, month card, totals.
namespace korvale::server {
namespace {

constexpr std::int32_t kMonthCard = 1, kOneYuanGift = 7;
constexpr std::int32_t kNothingPaid = 0, kCanTake = 1, kTaken = 2;
constexpr std::int64_t kMonth = 30 * std::int64_t(86'400'000);
constexpr std::int32_t kCardDiamonds = 300, kCardDaily = 100;

struct Total {
    std::int32_t id, money;
    std::array<ConfigPropVo, 2> gifts;
};
constexpr std::array kTotals{Total{1, 6, {{{goods::Euro, 50000}, {goods::StarCard, 10}}}},
                             Total{2, 30, {{{2000007, 3}, {goods::StageCard, 10}}}},
                             Total{3, 100, {{{2000008, 3}, {goods::StarCard, 50}}}},
                             Total{4, 500, {{{2000009, 1}, {goods::StageCard, 100}}}}};
constexpr std::int32_t kStarChoice = 5, kStarMoney = 1000;  // the dearest total brings one of these
constexpr std::array kStars{5010, 5024, 5030, 5037};

wire::BuffMsg& monthCard(Visit& visit) {
    auto& buffs = *visit.part<wire::ContinueBuffRspMsg>().mutable_buffs();
    const auto card = std::ranges::find(buffs, goods::MonthCard, &wire::BuffMsg::buff_id);
    if (card != buffs.end()) return *card;
    wire::BuffMsg& added = *buffs.Add();
    added.set_buff_id(goods::MonthCard);
    added.set_timeout(0);
    added.set_take_time(0);
    return added;
}

const Feature recharges([](Replies& on) {
    on.start([](Game&, Account&, wire::ShopRMBHistoryRspMsg&) {});
    on.start([](Game&, Account&, wire::ContinueBuffRspMsg&) {});
    on.start([](Game&, Account&, wire::ActivityFPStatusRspMsg& gift) { gift.set_take_status(kNothingPaid); });
    on.start([](Game&, Account&, wire::TakePayTotalAwardHistoryRspMsg&) {});

    on.request([](Visit& visit, const wire::ActivityTakeFPReqMsg&, wire::ActivityTakeFPRspMsg&) {
        auto& gift = visit.part<wire::ActivityFPStatusRspMsg>();
        if (gift.take_status() != kCanTake) throw Refusal{gift.take_status() == kTaken ? kTakenAlready : kNotEarnedYet};
        gift.set_take_status(kTaken);
        Belongings(visit).gain(GiftConfig::instance().firstPayGoods(), ObtainSource::FIRST_CHARGE);
    });

    on.request([](Visit& visit, const wire::ActivityTakeMonthCardReqMsg&, wire::ActivityTakeMonthCardRspMsg&) {
        wire::BuffMsg& card = monthCard(visit);
        const std::int64_t now = visit.game.now();
        if (card.timeout() <= now) throw Refusal{kNotEarnedYet};
        if (dayOf(card.take_time()) == dayOf(now)) throw Refusal{kTakenAlready};
        card.set_take_time(now);
        Belongings(visit).gain(goods::Diamonds, kCardDaily, ObtainSource::ACTIVITY_MONTH_CARD);
    });

    on.request([](Visit&, const wire::PayTotalAwardConfigReqMsg&, wire::PayTotalAwardConfigRspMsg& answer) {
        const auto add = [&](std::int32_t id, std::int32_t money, std::span<const ConfigPropVo> gifts) {
            wire::AwardConfigMsg& award = *answer.add_award_configs();
            award.set_id(id);
            award.set_money(money);
            award.set_obtains(writeGoods(gifts));
        };
        for (const Total& total : kTotals) add(total.id, total.money, total.gifts);
        add(kStarChoice, kStarMoney, std::array{ConfigPropVo{kStars[0], 1}});
    });
    on.request([](Visit& visit, const wire::TakePayTotalAwardReqMsg& request, wire::TakePayTotalAwardRspMsg&) {
        const auto total = std::ranges::find(kTotals, request.total_id(), &Total::id);
        const bool star = request.total_id() == kStarChoice;
        if (total == kTotals.end() && !star) throw Refusal{kNoSuchThing};
        auto& paid = visit.part<wire::TakePayTotalAwardHistoryRspMsg>();
        if (paid.total_money() < (star ? kStarMoney : total->money)) throw Refusal{kNotEarnedYet};
        if (std::ranges::count(paid.award_ids(), request.total_id())) throw Refusal{kTakenAlready};
        paid.add_award_ids(request.total_id());
        Belongings own(visit);
        if (!star) return own.gain(total->gifts, ObtainSource::CHARGE_GIFT);
        if (request.type() < 0 || request.type() >= int(kStars.size())) throw Refusal{kNoSuchPlayer};
        own.gain(kStars[std::size_t(request.type())], 1, ObtainSource::CHARGE_GIFT);
    });
});

}  // namespace

void recharge(Game& game, Account& account, std::int32_t shopId) {
    const auto& entries = ShopRmbConfig::instance().entries();
    const auto entry = std::ranges::find(entries, shopId, &ShopRmbVo::id);
    if (entry == entries.end()) throw std::invalid_argument("no entry of the recharge list: " + std::to_string(shopId));
    game.act(account, [&](Visit& visit) {
        wire::PayRMBResultRspMsg paid;
        paid.set_shop_id(shopId);
        visit.push(std::move(paid));

        auto& bought = *visit.part<wire::ShopRMBHistoryRspMsg>().mutable_shop_ids();
        const bool first = !std::ranges::count(bought, shopId);
        if (first) bought.Add(shopId);
        auto& firstGift = visit.part<wire::ActivityFPStatusRspMsg>();
        if (firstGift.take_status() == kNothingPaid) firstGift.set_take_status(kCanTake);
        auto& total = visit.part<wire::TakePayTotalAwardHistoryRspMsg>();
        total.set_total_money(total.total_money() + entry->price);

        std::int32_t diamonds = entry->price * 10;
        const std::int32_t vipExp = shopId == kMonthCard ? kCardDiamonds : diamonds;
        if (shopId == kMonthCard) {
            diamonds = kCardDiamonds;
            wire::BuffMsg& card = monthCard(visit);
            card.set_timeout(std::max(card.timeout(), game.now()) + kMonth);
            wire::NewBuffPushMsg news;
            *news.mutable_buff() = card;
            visit.push(std::move(news));
        } else if (shopId != kOneYuanGift && first) {
            diamonds *= 2;
        }
        for (const auto& hook : Replies::instance().recharges()) hook(visit, entry->price);
        Belongings(visit).gain(std::vector<ConfigPropVo>{{goods::Diamonds, diamonds}, {goods::VipExp, vipExp}},
                               ObtainSource::CHARGE);
    });
}

}  // namespace korvale::server
