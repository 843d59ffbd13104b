#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>
#include <array>

// How players grow: levels, stars, stages and evolution, each paid with other players and cards.
namespace korvale::server {
namespace {

constexpr std::int32_t firstCardQuality = 6, gold = 5, mostEvolved = 6;
constexpr int starFailed = 103;                                // no refusal: it has cost all the same
constexpr std::array<int, 5> starChance{100, 90, 80, 70, 60};  // percent, by the stars that he has
using Ids = google::protobuf::RepeatedPtrField<std::string>;

struct Pupil {
    wire::Player& player;
    const PlayerConfigInfo& info;
};

Pupil pupil(Visit& visit, const std::string& id) {
    wire::Player* player = findPlayer(visit.part<wire::EnterGameRspMsg>(), id);
    const PlayerConfigInfo* info = player ? PlayerConfig::instance().getPlayerConfig(player->srcid()) : nullptr;
    if (!info || info->pos == 0) throw Refusal{errors::NoSuchPlayer};
    return {*player, *info};
}

// Takes players away who pay for another one's growth. Each must fit and must have grown nowhere himself.
template <class Fits>
void spend(Visit& visit, const Pupil& pupil, const Ids& ids, Fits fits) {
    Belongings own(visit);
    auto& players = *visit.part<wire::EnterGameRspMsg>().mutable_players();
    for (const std::string& id : ids) {
        const Pupil paid = [&] {
            wire::Player* player = findPlayer(visit.part<wire::EnterGameRspMsg>(), id);
            if (!player || player == &pupil.player) throw Refusal{errors::NoSuchPlayer};
            return Pupil{*player, *PlayerConfig::instance().getPlayerConfig(player->srcid())};
        }();
        if (own.isUsed(id)) throw Refusal{errors::InUse};
        if (paid.player.star() > 0 || paid.player.stage() > 0 || !fits(paid)) throw Refusal{errors::TooFewPieces};
        players.erase(std::ranges::find(players, id, &wire::Player::id));
    }
}

void requireCount(const Ids& ids, std::int32_t count) {
    if (ids.size() != count) throw Refusal{errors::TooFewPieces};
}

const Feature training([](Replies& on) {
    on.request([](Visit& visit, const wire::PlayerLevelReqMsg& request, wire::PlayerLevelRspMsg& answer) {
        const PlayerConfig& rules = PlayerConfig::instance();
        const Pupil target = pupil(visit, request.player_id());
        answer.set_player_id(request.player_id());
        const std::int32_t level = rules.getLevelByExp(target.player.exp(), target.info.quality);
        if (level >= rules.getMaxLevel(target.info.quality, target.player.stage())) throw Refusal{errors::AtTheTop};
        if (request.exp_cards().empty()) throw Refusal{errors::TooFewPieces};
        std::int32_t exp = 0;
        spend(visit, target, request.exp_cards(), [&](const Pupil& card) {
            exp += rules.getCardExp(card.info.quality, rules.getLevelByExp(card.player.exp(), card.info.quality));
            return card.info.quality >= firstCardQuality;
        });
        Belongings(visit).pay(goods::Euro, exp);
        target.player.set_exp(target.player.exp() + exp);
        answer.set_exp(target.player.exp());
    });

    on.request([](Visit& visit, const wire::PlayerStarReqMsg& request, wire::PlayerStarRspMsg& answer) {
        const Pupil target = pupil(visit, request.player_id());
        answer.set_player_id(request.player_id());
        if (target.player.star() >= PlayerConfig::getMaxStar()) throw Refusal{errors::AtTheTop};
        const StepCost cost = PlayerConfig::instance().getStarCost(target.info.quality, target.player.star());
        requireCount(request.exp_cards(), cost.cards);
        Belongings(visit).pay(goods::StarCard, cost.items);
        spend(visit, target, request.exp_cards(),
              [&](const Pupil& card) { return card.player.srcid() == target.player.srcid(); });
        if (visit.game.succeeds(starChance.at(std::size_t(target.player.star()))))
            target.player.set_star(target.player.star() + 1);
        else
            answer.set_err_code(starFailed);
    });

    on.request([](Visit& visit, const wire::PlayerStageReqMsg& request, wire::PlayerStageRspMsg& answer) {
        const PlayerConfig& rules = PlayerConfig::instance();
        const Pupil target = pupil(visit, request.player_id());
        answer.set_player_id(request.player_id());
        const std::int32_t quality = target.info.quality, stage = target.player.stage();
        const std::int32_t cap = rules.getMaxLevel(quality, stage);
        if (cap >= rules.getMaxLevel(quality, -1)) throw Refusal{errors::AtTheTop};
        if (rules.getLevelByExp(target.player.exp(), quality) < cap) throw Refusal{errors::NotEarnedYet};
        const StepCost cost = rules.getStageCost(quality, stage);
        requireCount(request.exp_cards(), cost.cards);
        Belongings(visit).pay(goods::StageCard, cost.items);
        spend(visit, target, request.exp_cards(), [&](const Pupil& card) {
            return card.info.quality == quality && card.info.famous == target.info.famous;
        });
        target.player.set_stage(stage + 1);
    });

    on.request([](Visit& visit, const wire::PlayerEvolveReqMsg& request, wire::PlayerEvolveRspMsg& answer) {
        const PlayerConfig& rules = PlayerConfig::instance();
        const Pupil target = pupil(visit, request.player_id());
        answer.set_player_id(request.player_id());
        const EvolveCost cost = rules.getEvolveCost(target.info.quality, target.info.famous);
        if (target.player.evolve() > 0) throw Refusal{errors::AtTheTop};
        if (target.info.quality < gold || target.player.star() < PlayerConfig::getMaxStar() ||
            rules.getLevelByExp(target.player.exp(), target.info.quality) < cost.level)
            throw Refusal{errors::NotEarnedYet};
        if (request.accom_players_size() < cost.playerCount) throw Refusal{errors::TooFewPieces};
        Belongings own(visit);
        own.pay(goods::Euro, cost.euro);
        own.pay(goods::StageCard, cost.stageCount);
        spend(visit, target, request.accom_players(), [&](const Pupil& card) {
            return card.info.quality == target.info.quality && card.info.famous == target.info.famous;
        });
        target.player.set_evolve(1);
    });
    on.request([](Visit& visit, const wire::PlayerEvolveBreakReqMsg& request, wire::PlayerEvolveBreakRspMsg& answer) {
        const Pupil target = pupil(visit, request.player_id());
        answer.set_player_id(request.player_id());
        const std::int32_t evolve = target.player.evolve();
        if (evolve < 1) throw Refusal{errors::NotEarnedYet};
        if (evolve >= mostEvolved) throw Refusal{errors::AtTheTop};
        const SurmountCost cost =
            PlayerConfig::instance().getSurmountCost(target.info.quality, evolve, target.info.famous);
        Belongings own(visit);
        own.pay(goods::Euro, cost.euro);
        own.pay(goods::StarCard, cost.starCount);
        own.pay(goods::StageCard, cost.stageCount);
        target.player.set_evolve(evolve + 1);
    });
});

}  // namespace
}  // namespace korvale::server
