#include "data/squad/GrowthRules.h"
#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>
#include <array>

// How players grow: levels, stars, stages and evolution, each paid with other players and cards.
namespace korvale::server {
namespace {

using Ids = google::protobuf::RepeatedPtrField<std::string>;

constexpr std::array starChance{100, 90, 80, 70, 60};  // percent, by the stars that he has

// A player as the rules of growth know him.
PlayerInfo infoOf(const wire::Player& player) {
    PlayerInfo info(player.srcid(), player.id());
    info.rawExp = player.exp();
    info.star = player.star();
    info.stage = player.stage();
    info.evolve = player.evolve();
    return info;
}

struct Pupil {
    wire::Player& player;
    const PlayerInfo before;
};

// He must be able to take the step.
Pupil pupilFor(GrowthStep step, RequestContext& visit, const std::string& id) {
    wire::Player* player = findPlayer(visit.part<wire::EnterGameRspMsg>(), id);
    if (!player) throw Refusal{errors::NoSuchPlayer};
    const Pupil pupil{*player, infoOf(*player)};
    if (pupil.before.isExpCard()) throw Refusal{errors::NoSuchPlayer};
    if (const auto obstacle = GrowthRules::obstacle(step, pupil.before)) throw Refusal{obstacle.code};
    return pupil;
}

// Takes away the players and cards that are given for the step; tells what experience was in them.
std::int32_t spend(RequestContext& visit, GrowthStep step, const Pupil& pupil, const Ids& ids) {
    Inventory own(visit);
    std::int32_t exp = 0;
    for (const std::string& id : ids) {
        const PlayerInfo card = infoOf(own.takePlayer(id));
        if (!GrowthRules::canBeGiven(step, card, pupil.before)) throw Refusal{errors::TooFewPieces};
        exp += PlayerConfig::instance().getCardExp(card.config.quality, card.lv());
    }
    return exp;
}

void pay(RequestContext& visit, GrowthStep step, const Pupil& pupil, const Ids& players = {}) {
    const GrowthRules::Needs needs = GrowthRules::needs(step, pupil.before);
    if (players.size() != needs.players) throw Refusal{errors::TooFewPieces};
    Inventory own(visit);
    own.pay(goods::Euro, needs.euro);
    own.pay(goods::StarCard, needs.starCards);
    own.pay(goods::StageCard, needs.stageCards);
    spend(visit, step, pupil, players);
}

void raiseLevel(RequestContext& visit, const wire::PlayerLevelReqMsg& request, wire::PlayerLevelRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Level, visit, request.player_id());
    if (request.exp_cards().empty()) throw Refusal{errors::TooFewPieces};
    const std::int32_t exp = spend(visit, GrowthStep::Level, pupil, request.exp_cards());
    Inventory(visit).pay(goods::Euro, exp);
    pupil.player.set_exp(pupil.player.exp() + exp);
    answer.set_exp(pupil.player.exp());
}

// An attempt that fails is no refusal: it has cost all the same.
void raiseStar(RequestContext& visit, const wire::PlayerStarReqMsg& request, wire::PlayerStarRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Star, visit, request.player_id());
    pay(visit, GrowthStep::Star, pupil, request.exp_cards());
    if (visit.game.succeeds(starChance.at(std::size_t(pupil.before.star))))
        pupil.player.set_star(pupil.before.star + 1);
    else
        answer.set_err_code(errors::StarFailed);
}

void raiseStage(RequestContext& visit, const wire::PlayerStageReqMsg& request, wire::PlayerStageRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Stage, visit, request.player_id());
    pay(visit, GrowthStep::Stage, pupil, request.exp_cards());
    pupil.player.set_stage(pupil.before.stage + 1);
}

void evolve(RequestContext& visit, const wire::PlayerEvolveReqMsg& request, wire::PlayerEvolveRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Evolve, visit, request.player_id());
    if (pupil.before.evolve > 0) throw Refusal{errors::AtTheTop};
    pay(visit, GrowthStep::Evolve, pupil, request.accom_players());
    pupil.player.set_evolve(1);
}

void surmount(RequestContext& visit, const wire::PlayerEvolveBreakReqMsg& request,
              wire::PlayerEvolveBreakRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Surmount, visit, request.player_id());
    if (pupil.before.evolve < 1) throw Refusal{errors::NotEarnedYet};
    pay(visit, GrowthStep::Surmount, pupil);
    pupil.player.set_evolve(pupil.before.evolve + 1);
}

const Feature training([](HandlerRegistry& on) {
    on.request(raiseLevel);
    on.request(raiseStar);
    on.request(raiseStage);
    on.request(evolve);
    on.request(surmount);
});

}  // namespace
}  // namespace korvale::server
