/*
 * Sends one request per growth step and, once the answer is there, first pays the costs and then
 * changes the player. take() fixes the costs and the new star, stage or evolve value before it
 * sends; its handlers keep copies of them, so later changes to the player object don't alter them.
 * The change goes through FormationData by the player's id, while pay() removes the materials from
 * the squad and spends the goods from the bag.
 */
#include "data/squad/PlayerGrowth.h"

#include "data/ErrorCodes.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"

#include "team.pb.h"

#include <utility>

namespace korvale {
namespace {

// Costs of zero are skipped, so one function serves steps that need only some of the goods.
void pay(const GrowthRules::Needs& needs, const std::vector<PlayerPtr>& materials) {
    if (!materials.empty()) FormationData::instance().removePlayers(materials);
    BagData& bags = BagData::instance();
    if (needs.euro > 0) bags.spend(goods::Euro, needs.euro);
    if (needs.starCards > 0) bags.spend(goods::StarCard, needs.starCards);
    if (needs.stageCards > 0) bags.spend(goods::StageCard, needs.stageCards);
}

template <class Request>
Request requestFor(const PlayerInfo& player) {
    Request request;
    request.set_player_id(player.id);
    return request;
}

// `auto` lets the same code fill exp_cards and accom_players, which are fields of different
// messages.
void addIds(auto& list, const std::vector<PlayerPtr>& materials) {
    for (const PlayerPtr& material : materials) list.Add(std::string(material->id));
}

}  // namespace

void PlayerGrowth::take(GrowthStep step, const PlayerPtr& player, const std::vector<PlayerPtr>& materials, Done done) {
    GrowthRules::Needs needs = GrowthRules::needs(step, *player);
    // Levels cost one euro per point of experience: materials worth 500 cost 500 euro, in place of
    // the euro from needs().
    if (step == GrowthStep::Level) needs.euro = GrowthRules::expOf(materials);
    FormationData& squad = FormationData::instance();
    const std::string id = player->id;
    // The copied list shares ownership of the materials, so they still exist when the answer
    // comes.
    const auto paid = [needs, materials] { pay(needs, materials); };

    switch (step) {
        case GrowthStep::Level: {
            auto request = requestFor<wire::PlayerLevelReqMsg>(*player);
            addIds(*request.mutable_exp_cards(), materials);
            // The experience is taken from the answer; nothing is added up here.
            const auto apply = [&squad, id, paid](const wire::PlayerLevelRspMsg& answer) {
                paid();
                squad.setExp(id, answer.exp());
            };
            return ask(request, apply, std::move(done));
        }
        case GrowthStep::Star: {
            auto request = requestFor<wire::PlayerStarReqMsg>(*player);
            addIds(*request.mutable_exp_cards(), materials);
            // The target is worked out now: a player with 2 stars gets 3, whatever happens to
            // `player` until the answer.
            const auto apply = [&squad, id, paid, star = player->star + 1](const wire::PlayerStarRspMsg& answer) {
                paid();
                // A failed attempt has been paid for by now, but leaves the stars alone.
                if (answer.err_code() == 0) squad.setStar(id, star);
            };
            // Without this code a failed attempt would count as an error, and its costs wouldn't
            // be applied.
            return ask(request, apply, std::move(done), {.acceptedErrCode = errors::StarFailed});
        }
        case GrowthStep::Stage: {
            auto request = requestFor<wire::PlayerStageReqMsg>(*player);
            addIds(*request.mutable_exp_cards(), materials);
            const auto apply = [&squad, id, paid, stage = player->stage + 1](const wire::PlayerStageRspMsg&) {
                paid();
                squad.setStage(id, stage);
            };
            return ask(request, apply, std::move(done));
        }
        case GrowthStep::Evolve: {
            auto request = requestFor<wire::PlayerEvolveReqMsg>(*player);
            addIds(*request.mutable_accom_players(), materials);
            const auto apply = [&squad, id, paid](const wire::PlayerEvolveRspMsg&) {
                paid();
                // Evolving sets level 1. Higher levels come from Surmount, which adds one to the
                // current level.
                squad.setEvolve(id, 1);
            };
            return ask(request, apply, std::move(done));
        }
        case GrowthStep::Surmount: {
            // The request names no materials, but paid() would still remove them from the squad,
            // so the list has to be empty for this step.
            const auto apply = [&squad, id, paid, evolve = player->evolve + 1](const wire::PlayerEvolveBreakRspMsg&) {
                paid();
                squad.setEvolve(id, evolve);
            };
            return ask(requestFor<wire::PlayerEvolveBreakReqMsg>(*player), apply, std::move(done));
        }
    }
}

}  // namespace korvale
