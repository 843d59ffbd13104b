/*
 * Describes, sells and pays out the fund. One message type serves two records: an account's holds
 * whether it has bought and the ids of the steps taken, the world's holds the number of buyers.
 * describeFund joins both into the list that a request gets as its answer and that a purchase or a
 * rise in level pushes unasked.
 */
#include "server/features/Feature.h"
#include "server/rules/Activities.h"

#include "kept/activity.pb.h"

#include <algorithm>
#include <array>

// The growth fund: bought once, it pays diamonds at certain manager levels.
namespace korvale::server {
namespace {

using Fund = wire::ActivityFundInfoRspMsg;

struct Step {
    std::int32_t level;
    ConfigPropVo gift;
};
// A step's id on the wire is its position here plus 1, and accounts store those ids; changing the
// order would change which steps count as taken.
constexpr std::array steps{Step{5, {goods::Diamonds, 200}}, Step{10, {goods::Diamonds, 300}},
                           Step{20, {goods::Diamonds, 500}}, Step{30, {goods::Diamonds, 800}},
                           Step{40, {goods::Diamonds, 1200}}};
constexpr std::int32_t boughtBefore = 127;  // added to the number of real buyers

// A template, because the answer and the push are different types with the same setters.
void describeFund(RequestContext& context, auto& answer) {
    const Fund& fund = context.part<Fund>();
    setCurrentWeek(context.game, answer);
    answer.set_buy_status(fund.buy_status());
    answer.set_bought(context.game.world<Fund>().bought() + boughtBefore);
    const std::int32_t level = Inventory(context).level();
    for (std::size_t i = 0; i < steps.size(); ++i) {
        wire::ActivityFundInfo& row = *answer.add_items();
        row.set_id(int(i) + 1);
        row.set_level(steps[i].level);
        const bool taken = std::ranges::count(fund.items(), row.id(), &wire::ActivityFundInfo::id) > 0;
        const bool ready = fund.buy_status() != 0 && level >= row.level();
        // Taken comes first. With the fund bought, level 12 and step 1 taken, the five rows read
        // Done, Ready, Missed, Missed, Missed; without a purchase, all five read Missed.
        row.set_state(taken ? ActivityRow::Done : ready ? ActivityRow::Ready : ActivityRow::Missed);
        addItem(*row.mutable_items(), steps[i].gift);
    }
}

// Pushes the fund when a new level unlocks a step.
void watchLevel(RequestContext& context, const google::protobuf::Message&, const google::protobuf::Message*) {
    auto& reported = context.part<kept::FundLevel>();
    const std::int32_t level = Inventory(context).level(), before = reported.level();
    if (level <= before) return;
    // Noted even if no step is reached, so the next call compares with this level.
    reported.set_level(level);
    // Going from 4 to 10 passes the steps at 5 and 10 and causes one push; going from 11 to 12
    // passes none.
    if (std::ranges::none_of(steps, [=](const Step& step) { return before < step.level && step.level <= level; }))
        return;
    wire::ActivityFundInfoPushMsg push;
    describeFund(context, push);
    context.push(std::move(push));
}

void sendFund(RequestContext& context, const wire::ActivityFundInfoReqMsg&, Fund& answer) {
    describeFund(context, answer);
}

void buyFund(RequestContext& context, const wire::ActivityFundBuyReqMsg&, wire::ActivityFundBuyRspMsg& answer) {
    Fund& fund = context.part<Fund>();
    Inventory own(context);
    if (fund.buy_status() != 0) throw Refusal{errors::TakenAlready};
    if (own.vipLevel() < OpenServiceFundInfo::vipNeeded) throw Refusal{errors::VipTooLow};
    own.pay(goods::Diamonds, OpenServiceFundInfo::price);
    addItem(*answer.mutable_cost(), {goods::Diamonds, OpenServiceFundInfo::price});
    fund.set_buy_status(1);
    Fund& all = context.game.world<Fund>();
    all.set_bought(all.bought() + 1);
    // Built after the status and the number of buyers are set, so that the push shows the
    // purchase.
    wire::ActivityFundInfoPushMsg push;
    describeFund(context, push);
    context.push(std::move(push));
}

void takeStep(RequestContext& context, const wire::ActivityFundTakeReqMsg& request,
              wire::ActivityFundTakeRspMsg& answer) {
    Fund& fund = context.part<Fund>();
    const std::int32_t id = request.id();
    // This range check must stand before the index id - 1 is used.
    if (id < 1 || id > std::ssize(steps)) throw Refusal{errors::NoSuchThing};
    const Step& step = steps[std::size_t(id) - 1];
    Inventory own(context);
    if (fund.buy_status() == 0 || own.level() < step.level) throw Refusal{errors::NotEarnedYet};
    if (std::ranges::count(fund.items(), id, &wire::ActivityFundInfo::id)) throw Refusal{errors::TakenAlready};
    fund.add_items()->set_id(id);
    answer.set_id(id);
    own.gain(step.gift.id, step.gift.count, ObtainSource::ACTIVITY_FUND);
}

const Feature fund([](HandlerRegistry& on) {
    on.request(sendFund);
    on.request(buyFund);
    on.request(takeStep);
    on.after(watchLevel);
});

}  // namespace
}  // namespace korvale::server
