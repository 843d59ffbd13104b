#include "data/squad/RecycleRules.h"
#include "server/features/Feature.h"

#include "shop.pb.h"

#include <algorithm>

// Players and pieces that nobody needs any more give back what went into them.
namespace korvale::server {
namespace {

const Feature recycling([](Replies& on) {
    on.request([](Visit& visit, const wire::RecycleCardReqMsg& request, wire::RecycleCardRspMsg&) {
        Belongings own(visit);
        RecycleRules::Yield yield;
        std::int32_t exp = 0;
        for (const std::string& id : request.uuids()) {
            const wire::Player player = own.takePlayer(id);
            const PlayerConfigInfo& info = *PlayerConfig::instance().getPlayerConfig(player.srcid());
            RecycleRules::addRecycledPlayer(yield, info);
            exp += player.exp();
        }
        yield.addExp(exp);
        own.gain(yield.goods(), ObtainSource::PLAYER_RECOVERY);
    });

    on.request([](Visit& visit, const wire::RecycleGoodsReqMsg& request, wire::RecycleGoodsRspMsg&) {
        Belongings own(visit);
        RecycleRules::Yield yield;
        const auto recycle = [&](GoodsKind kind, const std::string& id) {
            const wire::AdditionInfo piece = own.takePiece(kind, id);
            if (piece.refine_level() > 0 && kind == GoodsKind::Equip) throw Refusal{errors::Fault};
            RecycleRules::addRecycledPiece(yield, kind, piece.srcid(), piece.level());
        };
        for (const std::string& id : request.equips()) recycle(GoodsKind::Equip, id);
        for (const std::string& id : request.daiyans()) recycle(GoodsKind::AdCard, id);
        own.gain(yield.goods(), ObtainSource::EQUIP_RECOVERY);
    });

    on.request([](Visit& visit, const wire::RebornCardReqMsg& request, wire::RebornCardRspMsg&) {
        const PlayerConfig& rules = PlayerConfig::instance();
        Belongings own(visit);
        auto& state = visit.part<wire::EnterGameRspMsg>();
        wire::Player* player = findPlayer(state, request.uuid());
        if (!player) throw Refusal{errors::NoSuchPlayer};
        for (const auto* playing : {&state.lineup().players(), &state.lineup().substitution_players()})
            if (std::ranges::count(*playing, player->id())) throw Refusal{errors::InUse};
        if (player->evolve() > 0 || (player->star() == 0 && player->stage() == 0)) throw Refusal{errors::Fault};
        const PlayerConfigInfo& info = *rules.getPlayerConfig(player->srcid());
        const RecycleRules::Growth growth{player->exp(), player->stage(), player->star()};
        own.pay(goods::Diamonds, RecycleRules::retrainPrice(info, growth));
        player->set_exp(0);
        player->set_star(0);
        player->set_stage(0);
        own.gain(RecycleRules::retrained(info, growth).goods(), ObtainSource::PLAYER_REBORN);
    });
});

}  // namespace
}  // namespace korvale::server
