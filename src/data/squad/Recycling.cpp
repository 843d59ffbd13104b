/*
 * Sends requests to recycle players or gear, or to retrain a player, and changes the local squad
 * and bag in the handler of the matching response. The methods fill a message, capture by value
 * what the handler needs later, and pass both to ask() together with `done`.
 */
#include "data/squad/Recycling.h"

#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/squad/RecycleRules.h"

#include "shop.pb.h"

namespace korvale {

void Recycling::recycle(const std::vector<PlayerPtr>& players, Done done) {
    wire::RecycleCardReqMsg request;
    for (const PlayerPtr& player : players) request.add_uuids(player->id);
    ask(
        request, [players](const wire::RecycleCardRspMsg&) { FormationData::instance().removePlayers(players); },
        std::move(done));
}

void Recycling::recycle(const std::vector<GearPiece>& pieces, Done done) {
    wire::RecycleGoodsReqMsg request;
    // Equips and the other pieces travel in separate id lists of one message.
    for (const GearPiece& piece : pieces)
        piece.equip() ? request.add_equips(piece.id()) : request.add_daiyans(piece.id());
    const auto apply = [pieces](const wire::RecycleGoodsRspMsg&) {
        for (const GearPiece& piece : pieces) BagData::instance().spendGear(piece.id());
    };
    ask(request, apply, std::move(done));
}

void Recycling::retrain(const PlayerPtr& player, Done done) {
    wire::RebornCardReqMsg request;
    request.set_uuid(player->id);
    // The price is taken before asking, because the handler sets stage and star, its inputs, to 0.
    const std::int32_t price =
        RecycleRules::retrainPrice(player->config, {.stage = player->stage, .star = player->star});
    const auto apply = [player, price](const wire::RebornCardRspMsg&) {
        player->rawExp = player->stage = player->star = 0;
        FormationData::instance().playerChanged(player);
        // A price of 0 leaves the diamonds untouched.
        if (price > 0) BagData::instance().spend(goods::Diamonds, price);
    };
    ask(request, apply, std::move(done));
}

}  // namespace korvale
