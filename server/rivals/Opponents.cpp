/*
 * Turns accounts and computer-run clubs into sides for matches, and settles challenges against
 * them. sideOf() reads an account's main line-up, while clubSide() builds a side from plain values
 * and hires players if none are given. challenge() pays the energy, plays the match and then
 * either grants the drops or returns energy; sweep() takes the same payment and grants drops
 * without a match.
 */
#include "server/rivals/Opponents.h"

#include "data/league/ChallengeRules.h"
#include "data/tables/GameTables.h"
#include "data/tables/squad/FormationLayout.h"
#include "data/tables/squad/TacticsConfig.h"
#include "runtime/base/Numbers.h"
#include "server/rules/Inventory.h"
#include "server/rules/Power.h"
#include "server/world/Kits.h"

#include <algorithm>

namespace korvale::server {
namespace {

// Picks players by the club's power, which is also the random seed, so that a club always has the same ones.
void hire(Side& side) {
    const auto* positions = FormationLayout::getPositions(side.formation);
    // A formation without known positions leaves the side without players.
    if (!positions) return;
    // A strength of 3999 asks for quality 2, 4000 for 3 and 12000 for 4.
    const std::int32_t quality = side.strength < 4000 ? 2 : side.strength < 12000 ? 3 : 4;
    std::mt19937 random(std::uint32_t(side.strength));
    std::vector<const PlayerConfigInfo*> catalogue;
    for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
        if (player.configId < firstOfGuide) catalogue.push_back(&player);
    std::ranges::shuffle(catalogue, random);
    // A stable sort after the shuffle keeps the random order among equally close players. For
    // quality 3, the 3s come first, then 2s and 4s mixed.
    std::ranges::stable_sort(catalogue, {}, [=](const auto* player) { return std::abs(player->quality - quality); });
    for (const std::int32_t pos : *positions) {
        const auto player = std::ranges::find(catalogue, pos, &PlayerConfigInfo::pos);
        // A position that no remaining player fills is skipped, so the team can be smaller than
        // the formation.
        if (player == catalogue.end()) continue;
        side.players.emplace_back().set_player_id((*player)->configId);
        // Taken out of the catalogue, so that a formation with the same position twice doesn't get
        // the same player twice.
        catalogue.erase(player);
    }
}

}  // namespace

std::int32_t formationLevelOf(const wire::EnterGameRspMsg& state, std::int32_t formation) {
    // A formation without an entry counts as level 1.
    const auto own = std::ranges::find(state.format(), formation, &wire::FormInfo::id);
    return own == state.format().end() ? 1 : own->lv();
}

match::Attitude attitudeOf(std::int32_t tactics) {
    // Unknown tactics and other types count as balanced.
    const TacticsUnlockVo* vo = TacticsConfig::instance().getUnlock(tactics);
    return vo && vo->type == 1   ? match::Attitude::Attacking
           : vo && vo->type == 2 ? match::Attitude::Defending
                                 : match::Attitude::Balanced;
}

Side clubSide(std::string name, std::string icon, const std::string& formation, std::int32_t power,
              std::span<const std::int32_t> players) {
    Side side{.name = std::move(name), .icon = std::move(icon)};
    // Reads the number at the start of the text; text without one gives the default formation.
    side.formation = rt::parseIntPrefix(formation).value_or(FormationLayout::defaultFormation);
    side.strength = power;
    // Uses side.name, because `name` has been moved from.
    side.kit = kitOfClub(side.name);
    for (const std::int32_t id : players) side.players.emplace_back().set_player_id(id);
    // Has to come after formation and strength are set, as hire() picks by both.
    if (players.empty()) hire(side);
    return side;
}

std::vector<wire::PlayerIdInfo> playersOf(const wire::EnterGameRspMsg& state,
                                          const google::protobuf::RepeatedPtrField<std::string>& ids) {
    std::vector<wire::PlayerIdInfo> players;
    // Keeps the order of the ids and drops those the account no longer owns. The ids name owned
    // players, while the result carries their catalogue ids.
    for (const std::string& id : ids)
        if (const wire::Player* player = findPlayer(state, id)) {
            wire::PlayerIdInfo& info = players.emplace_back();
            info.set_player_id(player->srcid());
            info.set_evolve(player->evolve());
        }
    return players;
}

Side sideOf(Game& game, Account& account) {
    const auto& state = game.readPart<wire::EnterGameRspMsg>(account);
    Side side{.userId = account.id, .name = state.user().nickname(), .icon = state.user().icon()};
    side.level = levelOf(state);
    side.vipLevel = vipLevelOf(state);
    side.formation = state.lineup().form_id();
    side.formationLevel = formationLevelOf(state, side.formation);
    side.tactics = state.tactics_id();
    side.attitude = attitudeOf(side.tactics);
    side.strength = powerOf(game, account);
    side.kit = state.user().current_skin_id();
    side.players = playersOf(state, state.lineup().players());
    return side;
}

Side offlineSideOf(Game& game, Account& account) {
    Side side = sideOf(game, account);
    // Only the strength drops to 1; the line-up and the other data stay the same.
    if (!game.succeeds(100)) side.strength = 1;
    return side;
}

wire::ManySweepMsg sweep(RequestContext& context, const Opponent& opponent) {
    Inventory own(context);
    own.pay(goods::Energy, opponent.energy);
    // Rolled once, so that the goods granted and the goods reported are the same.
    const std::vector<GoodsInfo> won = rollEach(opponent.drops, context.game.random);
    own.gain(won, opponent.source);
    wire::ManySweepMsg result;
    result.set_is_succeed(true);
    for (const GoodsInfo& award : won) {
        wire::SweepObtainMsg& obtain = *result.add_obtains();
        obtain.set_src_id(award.srcID);
        obtain.set_count(std::int32_t(award.num));
    }
    return result;
}

Result challenge(RequestContext& context, const Opponent& opponent) {
    constexpr int tries = 5;
    Inventory own(context);
    // Paid once, before the first match; repeated matches cost nothing more.
    own.pay(goods::Energy, opponent.energy);
    const Side side = sideOf(context.game, context.account);
    Result result = context.game.battles.play(side, opponent.side);
    // The tutorial says that the match was won, so matches that aren't are repeated, up to `tries` times.
    const bool led = context.part<wire::EnterGameRspMsg>().user().newbie_step() != NewbieStepEnum::Done;
    // Starts at 1 because one match has been played already, so there are at most 5 in all. The
    // last result counts, even if it isn't a win.
    for (int i = 1; led && !result.won() && i < tries; ++i) result = context.game.battles.play(side, opponent.side);
    if (result.won()) {
        own.gain(rollEach(opponent.drops, context.game.random), opponent.source);
    } else {
        own.put(goods::Energy, energyBack(opponent.energy));  // the client adds it itself
    }
    return result;
}

}  // namespace korvale::server
