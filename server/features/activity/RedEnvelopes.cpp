/*
 * Lets accounts open a limited number of envelopes a day and shows everyone the latest finds. One
 * message type serves two stores: the world's copy holds the shared list, and each account's copy
 * holds the number opened today. Opening adds to the list, and requesting it removes old finds and
 * fills it up with bots.
 */
#include "data/user/ServerClock.h"
#include "runtime/base/Contains.h"
#include "server/features/Feature.h"

#include "activity.pb.h"

#include <algorithm>

// Red envelopes with a few diamonds each, and the list of the latest finds.
namespace korvale::server {
namespace {

using Finds = wire::RedEnvelopesHistoryRspMsg;

constexpr int maxFindsShown = 30, minFindsShown = 8, maxDiamonds = 88;

void addFind(Game& game, const std::string& finder, std::int32_t money, std::int64_t time) {
    auto& finds = *game.world<Finds>().mutable_ranks();
    wire::RedEnvelopesRankMsg& entry = *finds.Add();
    entry.set_user_name(finder);
    entry.set_money(money);
    entry.set_create_time(time);
    // One entry is added per call, so removing the first one is enough to keep the list at 30.
    if (finds.size() > maxFindsShown) finds.erase(finds.begin());
}

// Lists the finds of the last 24 hours. If there are too few, bots are added, one every half hour.
void sendFinds(RequestContext& context, const wire::RedEnvelopesHistoryReqMsg&, Finds& answer) {
    Game& game = context.game;
    auto& finds = *game.world<Finds>().mutable_ranks();
    const std::int64_t yesterday = game.now() - ServerClock::day;
    finds.erase(std::remove_if(finds.begin(), finds.end(),
                               [=](const wire::RedEnvelopesRankMsg& find) { return find.create_time() < yesterday; }),
                finds.end());
    constexpr std::int64_t pause = 30 * ServerClock::minute;
    // Counts half hours back from the latest full one. addFind grows the same list, which ends the
    // loop: with 3 finds left, 5 bots are added.
    for (std::int64_t turn = game.now() / pause; finds.size() < minFindsShown; --turn) {
        // A half hour that already has a find is passed over, so repeated requests do not add the
        // same bot find twice.
        if (rt::contains(finds, turn * pause, &wire::RedEnvelopesRankMsg::create_time)) continue;
        // The remainder plus one gives ids from 1 to botCount, and neighbouring half hours get
        // different bots as long as there is more than one.
        const auto id = std::int32_t(turn % botCount) + 1;
        // The amount depends on the id alone and lies between 5 and 64: bot 1 finds 42 diamonds
        // and bot 2 finds 19.
        addFind(game, game.accounts.byId(id)->name, 5 + id * 37 % 60, turn * pause);
    }
    *answer.mutable_ranks() = finds;
    answer.set_rob_count(context.part<Finds>().rob_count());
}

void openEnvelope(RequestContext& context, const wire::RobRedEnvelopesReqMsg&) {
    Inventory own(context);
    auto& opened = context.part<Finds>();
    // The daily limit depends on the VIP level at this moment, so a rise in level during the day
    // allows more envelopes at once.
    if (opened.rob_count() >= VipConfig::instance().getVip(own.vipLevel())->robRedEnvelopesCount)
        throw Refusal{errors::NoEnvelopeLeft};
    opened.set_rob_count(opened.rob_count() + 1);
    // The remainder is 0 to 87, so a find is worth 1 to 88 diamonds.
    const auto money = std::int32_t(1 + context.game.random() % maxDiamonds);
    addFind(context.game, context.part<wire::EnterGameRspMsg>().user().nickname(), money, context.game.now());
    own.gain(goods::Diamonds, money, ObtainSource::GRAB_RED_PACKETS);
}

const Feature redEnvelopes([](HandlerRegistry& on) {
    on.newDay([](Game& game, Account& account) { game.part<Finds>(account).set_rob_count(0); });
    on.request(sendFinds);
    on.request(openEnvelope);
});

}  // namespace
}  // namespace korvale::server
