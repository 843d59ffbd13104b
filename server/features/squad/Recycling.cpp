/*
 * Turns players and gear into a refund, and resets a grown player to zero experience, stars and
 * stages. The two recycling handlers share one path: take each item out of the Inventory, check
 * it, add its worth to a Yield, and hand out the goods in one gain after the loop. The checks come
 * after the taking, so the code relies on a Refusal undoing what was taken. The reset instead
 * changes the player in place, so its id stays the same.
 */
#include "data/squad/RecycleRules.h"
#include "server/features/Feature.h"

#include "shop.pb.h"

#include <algorithm>

// Recycling players and gear for a refund, and resetting players.
namespace korvale::server {
namespace {

// Players with stars or stages must be reset first; evolved ones can't be recycled at all.
void recyclePlayers(RequestContext& context, const wire::RecycleCardReqMsg& request) {
    Inventory own(context);
    RecycleRules::Yield yield;
    std::int32_t exp = 0;
    for (const std::string& id : request.uuids()) {
        const wire::Player player = own.takePlayer(id);
        // One such player refuses the whole request, as nothing is gained before the loop ends.
        if (player.star() > 0 || player.stage() > 0 || player.evolve() > 0) throw Refusal{errors::Fault};
        RecycleRules::addRecycledPlayer(yield, *PlayerConfig::instance().getPlayerConfig(player.srcid()));
        exp += player.exp();
    }
    yield.addExp(exp);
    own.gain(yield.goods(), ObtainSource::PLAYER_RECOVERY);
}

// Refined gear must be reset first.
void recycleGear(RequestContext& context, const wire::RecycleGoodsReqMsg& request) {
    Inventory own(context);
    RecycleRules::Yield yield;
    const auto recycle = [&](GoodsKind kind, const std::string& id) {
        const wire::AdditionInfo piece = own.takePiece(kind, id);
        // A raised level is no obstacle, unlike refinement: it goes into the yield.
        if (piece.refine_level() > 0) throw Refusal{errors::Fault};
        RecycleRules::addRecycledPiece(yield, kind, piece.srcid(), piece.level());
    };
    for (const std::string& id : request.equips()) recycle(GoodsKind::Equip, id);
    for (const std::string& id : request.daiyans()) recycle(GoodsKind::AdCard, id);
    own.gain(yield.goods(), ObtainSource::EQUIP_RECOVERY);
}

bool plays(const wire::Result_Lineup& lineup, const std::string& id) {
    return std::ranges::count(lineup.players(), id) || std::ranges::count(lineup.substitution_players(), id);
}

void retrain(RequestContext& context, const wire::RebornCardReqMsg& request) {
    auto& state = context.part<wire::EnterGameRspMsg>();
    wire::Player* player = findPlayer(state, request.uuid());
    if (!player) throw Refusal{errors::NoSuchPlayer};
    if (plays(state.lineup(), player->id())) throw Refusal{errors::InUse};
    // A copy, because the setters below clear the values from which the refund is worked out.
    const RecycleRules::Growth growth{player->exp(), player->stage(), player->star()};
    // Experience alone isn't enough: a player with 500 experience but no star or stage is refused,
    // one with a single star passes.
    if (player->evolve() > 0 || (growth.star == 0 && growth.stage == 0)) throw Refusal{errors::Fault};
    const PlayerConfigInfo& info = *PlayerConfig::instance().getPlayerConfig(player->srcid());
    Inventory own(context);
    own.pay(goods::Diamonds, RecycleRules::retrainPrice(info, growth));
    player->set_exp(0);
    player->set_star(0);
    player->set_stage(0);
    own.gain(RecycleRules::retrained(info, growth).goods(), ObtainSource::PLAYER_REBORN);
}

const Feature recycling([](HandlerRegistry& on) {
    on.request(recyclePlayers);
    on.request(recycleGear);
    on.request(retrain);
});

}  // namespace
}  // namespace korvale::server
