#include "data/shop/ScoutData.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/user/ServerClock.h"
#include "server/features/Feature.h"
#include "server/rules/Notify.h"

#include "activity.pb.h"

#include <algorithm>
#include <array>

// Scouts, who find players or pieces of them.
namespace korvale::server {
namespace {

using Scout = ScoutData::Scout;

constexpr int piecesFound = 5;           // instead of a player
constexpr std::int32_t starFound = 101;  // id of the notice

// A scout's search: its results, and the time until it is free again.
struct Search {
    std::int32_t score;  // points for the scouts' shop
    int players, piecesPercent;
    std::int64_t freeAfter;           // 0: never
    std::array<double, 6> qualities;  // weights
};
constexpr std::array searches{Search{10, 1, 40, 10 * ServerClock::minute, {0, 0, 28, 60, 12, 0}},
                              Search{80, 1, 20, 24 * ServerClock::hour, {0, 0, 10, 55, 32, 3}},
                              Search{280, 1, 0, 48 * ServerClock::hour, {0, 0, 0, 55, 37, 8}},
                              Search{2800, 10, 0, 0, {0, 0, 0, 0, 85, 15}}};

std::int32_t findOne(Game& game, const Search& search, bool best) {
    std::discrete_distribution<std::int32_t> qualities(search.qualities.begin(), search.qualities.end());
    const std::int32_t quality = best ? quality::golden : qualities(game.random);
    std::vector<const PlayerConfigInfo*> found;
    for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
        if (player.open && player.quality == quality) found.push_back(&player);
    if (found.empty()) throw Refusal{errors::NoSuchPlayer};
    const PlayerConfigInfo& player = *found[game.random() % found.size()];
    const ChipConfigInfo* pieces = ChipConfig::instance().getChipByPlayer(player.configId);
    return !best && pieces && int(game.random() % 100) < search.piecesPercent ? pieces->srcID : player.configId;
}

// The state of a scout with free searches.
wire::ScoutTime& timeOf(wire::EnterGameRspMsg& state, Scout scout) {
    return *std::ranges::find(*state.mutable_scout_times(), scout, &wire::ScoutTime::type_id);
}

// Deducts the price unless the search is free; returns whether it was free.
bool payScout(RequestContext& context, Scout scout, bool withDiamonds) {
    Inventory own(context);
    const auto& [ticket, diamonds] = ScoutData::prices[scout];
    if (withDiamonds) {
        if (diamonds == 0) throw Refusal{errors::TooFew};
        return own.pay(goods::Diamonds, diamonds), false;
    }
    if (const std::int64_t freeAfter = searches[scout].freeAfter) {
        wire::ScoutTime& time = timeOf(context.part<wire::EnterGameRspMsg>(), scout);
        const std::int64_t now = context.game.now();
        if (ScoutData::isFree(scout, time.next_time(), time.count(), now)) {
            time.set_next_time(now + freeAfter);
            if (scout == ScoutData::SCOUT_TYPE_1) time.set_count(time.count() + 1);
            return true;
        }
    }
    return own.pay(ticket, 1), false;
}

// Whether the third scout is due to bring the master of the week; advances the pity counter.
bool bringsStar(RequestContext& context, Scout scout) {
    if (scout != ScoutData::SCOUT_TYPE_3) return false;
    wire::ScoutTime& time = timeOf(context.part<wire::EnterGameRspMsg>(), scout);
    const std::int32_t count = time.count();
    time.set_count(ScoutData::nextPityCount(count));
    return count == 1;
}

void sendScout(RequestContext& context, const wire::ScoutReqMsg& request, wire::ScoutRspMsg& answer) {
    const auto scout = Scout(request.type_id());
    if (!std::ranges::count(ScoutData::scouts, scout)) throw Refusal{errors::NoSuchThing};
    const Search& search = searches[scout];
    Inventory own(context);
    own.requireRoom(GoodsKind::Player);
    auto& state = context.part<wire::EnterGameRspMsg>();
    if (payScout(context, scout, request.is_gold())) answer.set_next_time(timeOf(state, scout).next_time());

    const std::int32_t master =
        bringsStar(context, scout) ? context.game.world<wire::LimitTimeMasterRspMsg>().player_id() : 0;
    bool isStarDue = search.players > 1;  // the last of several players is a star if none came before
    std::vector<ConfigPropVo> goods{{goods::ScoutScore, search.score}};
    for (int i = 1; i <= search.players; ++i) {
        const std::int32_t found = master ? master : findOne(context.game, search, isStarDue && i == search.players);
        const bool whole = kindOf(found) == GoodsKind::Player;
        answer.add_player_ids(found);
        goods.push_back({found, whole ? 1 : piecesFound});
        if (!whole || PropConfigUtil::getQuality(found) != quality::golden) continue;
        isStarDue = false;
        announce(context.game, starFound, {state.user().nickname(), PropConfigUtil::getName(found)});
    }
    own.gain(goods, ObtainSource::SCOUT_FREE_CA);  // for this source, the client's scout screen shows the goods itself
}

void resetFreeScouts(Game& game, Account& account) {
    auto& state = game.part<wire::EnterGameRspMsg>(account);
    if (!state.scout_times().empty()) timeOf(state, ScoutData::SCOUT_TYPE_1).set_count(0);
}

const Feature scouting([](HandlerRegistry& on) {
    on.newDay(resetFreeScouts);
    on.request(sendScout);
});

}  // namespace
}  // namespace korvale::server
