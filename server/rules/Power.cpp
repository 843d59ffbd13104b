/*
 * Turns an account's stored messages into the LineupInfo that the power rules work on.
 * readLineup() does this for both the main and the super league line-up, which differ in their
 * kind and Terms. Each calculation first creates a BagData from the same state and keeps it alive
 * until the power is known. The overloads that take a Game add caching by the account's revision.
 */
#include "server/rules/Power.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/PlayerMessages.h"
#include "server/rules/Inventory.h"

#include "team.pb.h"

namespace korvale::server {
namespace {

// Refers to the id lists inside a message, so it must not outlive that message.
struct Terms {
    std::int32_t formation, tactics;
    const google::protobuf::RepeatedPtrField<std::string>&field, &bench;
};

LineupInfo readLineup(const wire::EnterGameRspMsg& state, LineupInfo::Kind kind, const Terms& terms) {
    LineupInfo lineup(kind);
    lineup.formID = terms.formation;
    for (const wire::FormInfo& formation : state.format())
        if (formation.id() == lineup.formID) lineup.formLv = readLevel(formation.lv());
    lineup.tacticsId = terms.tactics;
    for (const wire::TacticsInfo& own : state.tactics_info())
        (*lineup.tactics)[own.id()] = {readLevel(own.lv()), own.mastery()};

    // Null for an id that the account has no player for. On the field the slot then stays empty,
    // so that the others keep their positions; the bench closes the gap.
    const auto player = [&](const std::string& id) -> PlayerPtr {
        const wire::Player* own = findPlayer(state, id);
        return own ? readPlayer<OwnGear>(*own) : nullptr;
    };
    // Ids beyond the slots of LineupInfo are ignored.
    for (int slot = 0; slot < std::min(terms.field.size(), int(lineup.players.size())); ++slot)
        lineup.players[std::size_t(slot)] = player(terms.field[slot]);
    for (const std::string& id : terms.bench)
        if (PlayerPtr substitute = player(id)) lineup.benchPlayers.push_back(std::move(substitute));
    return lineup;
}

LineupInfo mainLineup(const wire::EnterGameRspMsg& state) {
    const auto& own = state.lineup();
    return readLineup(state, LineupInfo::Kind::Main,
                      {own.form_id(), state.tactics_id(), own.players(), own.substitution_players()});
}

Account::BestPlayer bestPlayerOf(const wire::EnterGameRspMsg& state) {
    const BagData bags(state);
    const LineupInfo lineup = mainLineup(state);
    Account::BestPlayer best;
    for (int i = 0; i < state.players_size(); ++i) {
        // Players without a config entry are skipped before readPlayer() gets them.
        if (!PlayerConfig::instance().getPlayerConfig(state.players(i).srcid())) continue;
        const PlayerPtr player = readPlayer<OwnGear>(state.players(i));
        if (player->isExpCard()) continue;
        const std::int32_t power = FightCapacityUtil::playerFightPower(*player, lineup);
        // The index check lets the first eligible player in whatever its power; after that, a tie
        // keeps the earlier one.
        if (best.index < 0 || power > best.power) best = {i, power};
    }
    return best;
}

}  // namespace

std::int32_t powerOf(const wire::EnterGameRspMsg& state) {
    const BagData bags(state);  // the power rules read medals and gear from it
    return mainLineup(state).fightPower();
}

// A cache starts with revision ~0, so the first call computes. While the account is being changed,
// cached() computes afresh and stores nothing.
std::int32_t powerOf(Game& game, Account& account) {
    return cached(game, account, account.power, [&] { return powerOf(game.readPart<wire::EnterGameRspMsg>(account)); });
}

Account::BestPlayer bestPlayerOf(Game& game, Account& account) {
    return cached(game, account, account.bestPlayer,
                  [&] { return bestPlayerOf(game.readPart<wire::EnterGameRspMsg>(account)); });
}

std::int32_t leaguePowerOf(const wire::EnterGameRspMsg& state, const wire::GetSuperLeagueFormationInfoRspMsg& own,
                           bool withCondition) {
    const BagData bags(state);
    const LineupInfo lineup =
        readLineup(state, LineupInfo::Kind::SuperLeague,
                   {own.formation_id(), own.tactics_id(), own.online_player(), own.substitution_player()});
    // Replaces the vit read from the account, which must happen before the power is computed;
    // players without an entry keep theirs.
    for (const PlayerPtr& player : lineup.fieldAndBenchPlayers())
        for (const wire::PlayersVitInfo& info : own.player_vit_info())
            if (info.uid() == player->id) player->vit = info.vit();
    return FightCapacityUtil::leagueFightPower(lineup, withCondition);
}

}  // namespace korvale::server
