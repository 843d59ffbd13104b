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

constexpr std::int32_t monthCardGoods = 1, oneYuanGift = 7;
constexpr std::int32_t nothingPaid = 0, canTake = 1, taken = 2;
constexpr std::int64_t month = 30 * std::int64_t(86'400'000);
constexpr std::int32_t cardDiamonds = 300, cardDaily = 100;

struct Total {
    std::int32_t id, money;
    std::array<ConfigPropVo, 2> gifts;
};
constexpr std::array totals{Total{1, 6, {{{goods::Euro, 50000}, {goods::StarCard, 10}}}},
                            Total{2, 30, {{{goods::SeniorScoutCard, 3}, {goods::StageCard, 10}}}},
                            Total{3, 100, {{{goods::SuperScoutCard, 3}, {goods::StarCard, 50}}}},
                            Total{4, 500, {{{goods::RichScoutCard, 1}, {goods::StageCard, 100}}}}};
constexpr std::int32_t starChoice = 5, starMoney = 1000;  // the dearest total brings one of these
constexpr std::array stars{5010, 5024, 5030, 5037};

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
    on.start([](Game&, Account&, wire::ActivityFPStatusRspMsg& gift) { gift.set_take_status(nothingPaid); });
    on.start([](Game&, Account&, wire::TakePayTotalAwardHistoryRspMsg&) {});

    on.request([](Visit& visit, const wire::ActivityTakeFPReqMsg&, wire::ActivityTakeFPRspMsg&) {
        auto& gift = visit.part<wire::ActivityFPStatusRspMsg>();
        if (gift.take_status() != canTake)
            throw Refusal{gift.take_status() == taken ? errors::TakenAlready : errors::NotEarnedYet};
        gift.set_take_status(taken);
        Belongings(visit).gain(GiftConfig::instance().firstPayGoods(), ObtainSource::FIRST_CHARGE);
    });

    on.request([](Visit& visit, const wire::ActivityTakeMonthCardReqMsg&, wire::ActivityTakeMonthCardRspMsg&) {
        wire::BuffMsg& card = monthCard(visit);
        const std::int64_t now = visit.game.now();
        if (card.timeout() <= now) throw Refusal{errors::NotEarnedYet};
        if (dayOf(card.take_time()) == dayOf(now)) throw Refusal{errors::TakenAlready};
        card.set_take_time(now);
        Belongings(visit).gain(goods::Diamonds, cardDaily, ObtainSource::ACTIVITY_MONTH_CARD);
    });

    on.request([](Visit&, const wire::PayTotalAwardConfigReqMsg&, wire::PayTotalAwardConfigRspMsg& answer) {
        const auto add = [&](std::int32_t id, std::int32_t money, std::span<const ConfigPropVo> gifts) {
            wire::AwardConfigMsg& award = *answer.add_award_configs();
            award.set_id(id);
            award.set_money(money);
            award.set_obtains(writeGoods(gifts));
        };
        for (const Total& total : totals) add(total.id, total.money, total.gifts);
        add(starChoice, starMoney, std::array{ConfigPropVo{stars[0], 1}});
    });
    on.request([](Visit& visit, const wire::TakePayTotalAwardReqMsg& request, wire::TakePayTotalAwardRspMsg&) {
        const auto total = std::ranges::find(totals, request.total_id(), &Total::id);
        const bool star = request.total_id() == starChoice;
        if (total == totals.end() && !star) throw Refusal{errors::NoSuchThing};
        auto& paid = visit.part<wire::TakePayTotalAwardHistoryRspMsg>();
        if (paid.total_money() < (star ? starMoney : total->money)) throw Refusal{errors::NotEarnedYet};
        if (std::ranges::count(paid.award_ids(), request.total_id())) throw Refusal{errors::TakenAlready};
        paid.add_award_ids(request.total_id());
        Belongings own(visit);
        if (!star) return own.gain(total->gifts, ObtainSource::CHARGE_GIFT);
        if (request.type() < 0 || request.type() >= int(stars.size())) throw Refusal{errors::NoSuchPlayer};
        own.gain(stars[std::size_t(request.type())], 1, ObtainSource::CHARGE_GIFT);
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
        if (firstGift.take_status() == nothingPaid) firstGift.set_take_status(canTake);
        auto& total = visit.part<wire::TakePayTotalAwardHistoryRspMsg>();
        total.set_total_money(total.total_money() + entry->price);

        std::int32_t diamonds = entry->price * 10;
        const std::int32_t vipExp = shopId == monthCardGoods ? cardDiamonds : diamonds;
        if (shopId == monthCardGoods) {
            diamonds = cardDiamonds;
            wire::BuffMsg& card = monthCard(visit);
            card.set_timeout(std::max(card.timeout(), game.now()) + month);
            wire::NewBuffPushMsg news;
            *news.mutable_buff() = card;
            visit.push(std::move(news));
        } else if (shopId != oneYuanGift && first) {
            diamonds *= 2;
        }
        for (const auto& hook : Replies::instance().recharges()) hook(visit, entry->price);
        Belongings(visit).gain(std::vector<ConfigPropVo>{{goods::Diamonds, diamonds}, {goods::VipExp, vipExp}},
                               ObtainSource::CHARGE);
    });
}

}  // namespace korvale::server
