/*
 * Keeps two records per account: the state of the first-payment gift, and the sum paid together
 * with the ids of the awards already taken. countPaid updates both after a payment. The handlers
 * that give out gifts check these records and mark the gift as taken, while listTotals sends the
 * client the same thresholds that takeTotal checks.
 */
#include "data/activity/SignData.h"
#include "server/features/Feature.h"

#include "activity.pb.h"

#include <algorithm>
#include <array>

// Gifts for payments: one for the first payment, others for the total.
namespace korvale::server {
namespace {

// One award: `money` is the sum in yuan that must have been paid in total, and both gifts are
// given together.
struct Total {
    std::int32_t id, money;
    std::array<ConfigPropVo, 2> gifts;
};
constexpr std::array totals{Total{1, 6, {{{goods::Euro, 50000}, {goods::StarCard, 10}}}},
                            Total{2, 30, {{{goods::SuperScoutCard, 1}, {goods::StageCard, 10}}}},
                            Total{3, 100, {{{goods::SuperScoutCard, 3}, {goods::StarCard, 50}}}},
                            Total{4, 500, {{{goods::RichScoutCard, 1}, {goods::StageCard, 100}}}}};
// This id must differ from those in `totals`, because takeTotal recognises the choice of a star by
// the id alone.
constexpr std::int32_t starChoice = 5, starMoney = 1000;  // the highest total brings one of `stars`
// The request's type is an index into this list, so type 2 brings 5030. Another order would change
// what a client's choice means.
constexpr std::array stars{5010, 5024, 5030, 5037};

void countPaid(RequestContext& context, std::int32_t yuan) {
    auto& first = context.part<wire::ActivityFPStatusRspMsg>();
    // Only the first payment moves the state on. Later ones leave it alone, so a gift already
    // taken doesn't become available again.
    if (first.take_status() == FirstPayData::STATUS_NONE) first.set_take_status(FirstPayData::STATUS_CAN_TAKE);
    auto& total = context.part<wire::TakePayTotalAwardHistoryRspMsg>();
    total.set_total_money(total.total_money() + yuan);
}

void takeFirst(RequestContext& context, const wire::ActivityTakeFPReqMsg&) {
    auto& gift = context.part<wire::ActivityFPStatusRspMsg>();
    if (gift.take_status() == FirstPayData::STATUS_TAKED) throw Refusal{errors::TakenAlready};
    if (gift.take_status() == FirstPayData::STATUS_NONE) throw Refusal{errors::NotEarnedYet};
    gift.set_take_status(FirstPayData::STATUS_TAKED);
    Inventory(context).gain(GiftConfig::instance().firstPayGoods(), ObtainSource::FIRST_CHARGE);
}

void listTotals(RequestContext&, const wire::PayTotalAwardConfigReqMsg&, wire::PayTotalAwardConfigRspMsg& answer) {
    const auto add = [&](std::int32_t id, std::int32_t money, std::span<const ConfigPropVo> gifts) {
        wire::AwardConfigMsg& award = *answer.add_award_configs();
        award.set_id(id);
        award.set_money(money);
        award.set_obtains(writeGoods(gifts));
    };
    for (const Total& total : totals) add(total.id, total.money, total.gifts);
    // The list shows just the first star, though takeTotal lets the player pick among all four.
    add(starChoice, starMoney, std::array{ConfigPropVo{stars[0], 1}});
}

void takeTotal(RequestContext& context, const wire::TakePayTotalAwardReqMsg& request) {
    const auto total = std::ranges::find(totals, request.total_id(), &Total::id);
    const bool star = request.total_id() == starChoice;
    if (total == totals.end() && !star) throw Refusal{errors::NoSuchThing};
    auto& paid = context.part<wire::TakePayTotalAwardHistoryRspMsg>();
    // For the star choice `total` is the end iterator, so it may be read only when `star` is
    // false.
    if (paid.total_money() < (star ? starMoney : total->money)) throw Refusal{errors::NotEarnedYet};
    // Awards don't use up the paid sum: 100 yuan cover ids 1, 2 and 3, each of them once.
    if (std::ranges::count(paid.award_ids(), request.total_id())) throw Refusal{errors::TakenAlready};
    paid.add_award_ids(request.total_id());
    Inventory own(context);
    if (!star) return own.gain(total->gifts, ObtainSource::CHARGE_GIFT);
    if (request.type() < 0 || request.type() >= int(stars.size())) throw Refusal{errors::NoSuchPlayer};
    own.gain(stars[std::size_t(request.type())], 1, ObtainSource::CHARGE_GIFT);
}

const Feature paidGifts([](HandlerRegistry& on) {
    on.start(
        [](Game&, Account&, wire::ActivityFPStatusRspMsg& gift) { gift.set_take_status(FirstPayData::STATUS_NONE); });
    on.start([](Game&, Account&, wire::TakePayTotalAwardHistoryRspMsg&) {});
    on.recharge(countPaid);
    on.request(takeFirst);
    on.request(listTotals);
    on.request(takeTotal);
});

}  // namespace
}  // namespace korvale::server
