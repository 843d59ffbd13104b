/*
 * Gives energy once in each of the time spans that ActivityData lists for the current time. The
 * account stores only the time of its last meal, and eat compares it with the start of the running
 * span.
 */
#include "data/activity/ActivityData.h"
#include "server/features/Feature.h"

#include <algorithm>

// Free energy at noon and in the evening.
namespace korvale::server {
namespace {

void eat(RequestContext& context, const wire::TakeActivityEnergyReqMsg&) {
    auto& last = context.part<wire::ActivityEnergyHistoryRspMsg>();
    const std::int64_t now = context.game.now();
    const auto spans = ActivityData::drawTimeIntervals(now);
    const auto span = std::ranges::find_if(spans, [now](const auto& each) { return each.has(now); });
    if (span == spans.end()) throw Refusal{errors::NotEarnedYet};
    // A meal at 12:05 in a span that starts at 12:00 blocks that span only. The next span starts
    // later than the stored time, so no daily reset is needed.
    if (last.last_take_time() >= span->from) throw Refusal{errors::TakenAlready};
    last.set_last_take_time(now);
    Inventory(context).gain(goods::Energy, ActivityData::energyGift, ObtainSource::TAKE_ENERGY);
}

const Feature mealtimes([](HandlerRegistry& on) {
    on.start([](Game&, Account&, wire::ActivityEnergyHistoryRspMsg& last) { last.set_last_take_time(0); });
    on.request(eat);
});

}  // namespace
}  // namespace korvale::server
