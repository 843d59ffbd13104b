/*
 * Raises a player's level, stars, stage or evolution in exchange for money, cards and other
 * players. The handlers follow one path: pupilFor finds the player and checks the step, then pay
 * or spend takes the cost, and last the new value is written to the player. GrowthRules decides
 * what stands in the way, what a step needs and which material fits. Since material is removed
 * while it is being checked, the code relies on a Refusal undoing the removal.
 */
#include "data/squad/GrowthRules.h"
#include "server/features/Feature.h"

#include "team.pb.h"

#include <array>

// Growth of players: levels, stars, stages and evolution, paid with other players and cards.
namespace korvale::server {
namespace {

using Ids = google::protobuf::RepeatedPtrField<std::string>;

// Indexed by the stars before the attempt: 100 percent with none, 60 with four. There is no entry
// for five or more, so GrowthRules::obstacle has to refuse those before raiseStar gets here.
constexpr std::array starChance{100, 90, 80, 70, 60};  // percent, by current stars

// Converts a player for GrowthRules.
PlayerInfo infoOf(const wire::Player& player) {
    PlayerInfo info(player.srcid(), player.id());
    info.rawExp = player.exp();
    info.star = player.star();
    info.stage = player.stage();
    info.evolve = player.evolve();
    return info;
}

// `player` is the live entry in the account's state, `before` a copy from before the step. Needs
// and material are judged by the copy, so they don't shift while the step is being paid. The live
// entry must outlast the Pupil.
struct Pupil {
    wire::Player& player;
    const PlayerInfo before;
};

// Finds a player who can take the step; throws Refusal otherwise.
Pupil pupilFor(GrowthStep step, RequestContext& context, const std::string& id) {
    wire::Player* player = findPlayer(context.part<wire::EnterGameRspMsg>(), id);
    if (!player) throw Refusal{errors::NoSuchPlayer};
    const Pupil pupil{*player, infoOf(*player)};
    // Experience cards are kept among the players but can't be trained, so they are treated as if
    // the player didn't exist.
    if (pupil.before.isExpCard()) throw Refusal{errors::NoSuchPlayer};
    if (const auto obstacle = GrowthRules::obstacle(step, pupil.before)) throw Refusal{obstacle.code};
    return pupil;
}

// Removes the players and cards given as material; returns their experience.
std::int32_t spend(RequestContext& context, GrowthStep step, const Pupil& pupil, const Ids& ids) {
    Inventory own(context);
    // The sum matters to raiseLevel; pay ignores it.
    std::int32_t exp = 0;
    for (const std::string& id : ids) {
        const PlayerInfo card = infoOf(own.takePlayer(id));
        // The card has already left the squad here. One unsuitable card refuses the whole step.
        if (!GrowthRules::canBeGiven(step, card, pupil.before)) throw Refusal{errors::TooFewPieces};
        exp += PlayerConfig::instance().getCardExp(card.config.quality, card.lv());
    }
    return exp;
}

// Takes the fixed price of a step: money, both kinds of cards and players. The number of players
// must match exactly: if two are needed, one or three are refused. Without the last argument the
// step passes if it needs no players.
void pay(RequestContext& context, GrowthStep step, const Pupil& pupil, const Ids& players = {}) {
    const GrowthRules::Needs needs = GrowthRules::needs(step, pupil.before);
    if (players.size() != needs.players) throw Refusal{errors::TooFewPieces};
    Inventory own(context);
    own.pay(goods::Euro, needs.euro);
    own.pay(goods::StarCard, needs.starCards);
    own.pay(goods::StageCard, needs.stageCards);
    spend(context, step, pupil, players);
}

void raiseLevel(RequestContext& context, const wire::PlayerLevelReqMsg& request, wire::PlayerLevelRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Level, context, request.player_id());
    // Without cards the step would cost nothing and add nothing.
    if (request.exp_cards().empty()) throw Refusal{errors::TooFewPieces};
    const std::int32_t exp = spend(context, GrowthStep::Level, pupil, request.exp_cards());
    // Each point of experience costs one Euro: cards worth 300 add 300 experience for 300 Euro.
    Inventory(context).pay(goods::Euro, exp);
    pupil.player.set_exp(pupil.player.exp() + exp);
    answer.set_exp(pupil.player.exp());
}

// A failed attempt still costs the material, so it doesn't throw Refusal.
void raiseStar(RequestContext& context, const wire::PlayerStarReqMsg& request, wire::PlayerStarRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Star, context, request.player_id());
    pay(context, GrowthStep::Star, pupil, request.exp_cards());
    // A player with two stars reads entry 2, so the third star succeeds in 80 percent of attempts.
    if (context.game.succeeds(starChance.at(std::size_t(pupil.before.star))))
        pupil.player.set_star(pupil.before.star + 1);
    else
        answer.set_err_code(errors::StarFailed);
}

void raiseStage(RequestContext& context, const wire::PlayerStageReqMsg& request, wire::PlayerStageRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Stage, context, request.player_id());
    pay(context, GrowthStep::Stage, pupil, request.exp_cards());
    pupil.player.set_stage(pupil.before.stage + 1);
}

void evolve(RequestContext& context, const wire::PlayerEvolveReqMsg& request, wire::PlayerEvolveRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Evolve, context, request.player_id());
    // This request makes the single step from 0 to 1; surmount takes over from there.
    if (pupil.before.evolve > 0) throw Refusal{errors::AtTheTop};
    pay(context, GrowthStep::Evolve, pupil, request.accom_players());
    pupil.player.set_evolve(1);
}

void surmount(RequestContext& context, const wire::PlayerEvolveBreakReqMsg& request,
              wire::PlayerEvolveBreakRspMsg& answer) {
    answer.set_player_id(request.player_id());
    const Pupil pupil = pupilFor(GrowthStep::Surmount, context, request.player_id());
    if (pupil.before.evolve < 1) throw Refusal{errors::NotEarnedYet};
    // The request's material isn't read: this step is paid without players.
    pay(context, GrowthStep::Surmount, pupil);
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
