/*
 * Provides the line-up for the super league and the freshness of its players. leagueLineupOf() is
 * the common source: it copies the stored line-up, falls back to the main one, and brings the
 * levels up to date. The request handler, the side for a match and the manager's power all build
 * on that copy. Only tire() and the daily reset change the stored freshness.
 */
#include "server/rivals/LeagueLineup.h"

#include "data/squad/FightCapacityUtil.h"
#include "server/rivals/Opponents.h"
#include "server/rules/Inventory.h"
#include "server/rules/Power.h"
#include "server/world/HandlerRegistry.h"
#include "server/world/RequestContext.h"

#include <algorithm>

namespace korvale::server {
namespace {

using LeagueLineup = wire::GetSuperLeagueFormationInfoRspMsg;

// Players without an entry are fully rested.
wire::PlayersVitInfo& freshnessOf(LeagueLineup& lineup, const std::string& player) {
    // Adds the missing entry to the given line-up, so calling this on stored data changes it,
    // while calling it on a copy doesn't.
    auto& all = *lineup.mutable_player_vit_info();
    const auto own = std::ranges::find(all, player, &wire::PlayersVitInfo::uid);
    if (own != all.end()) return *own;
    wire::PlayersVitInfo& info = *all.Add();
    info.set_uid(player);
    info.set_vit(FightCapacityUtil::fresh);
    return info;
}

// Sets no players; the empty team is what makes leagueLineupOf() use the main line-up.
void beginLineup(Game&, Account&, LeagueLineup& lineup) {
    lineup.set_formation_id(FormationLayout::defaultFormation);
    lineup.set_tactics_id(1);
    lineup.set_tactics_level(1);
}

// Lists all players, because the client keeps the old values of missing ones.
void sendLineup(RequestContext& context, const wire::GetSuperLeagueFormationInfoReqMsg&, LeagueLineup& answer) {
    answer = leagueLineupOf(context.game, context.account);
    for (const wire::Player& player : context.part<wire::EnterGameRspMsg>().players()) freshnessOf(answer, player.id());
}

const Feature leagueLineup([](HandlerRegistry& on) {
    on.start(beginLineup);
    on.newDay([](Game& game, Account& account) { game.part<LeagueLineup>(account).clear_player_vit_info(); });
    on.request(sendLineup);
});

}  // namespace

LeagueLineup leagueLineupOf(Game& game, Account& account) {
    LeagueLineup lineup = game.readPart<LeagueLineup>(account);
    const auto& state = game.readPart<wire::EnterGameRspMsg>(account);
    // Without a saved team, formation, tactics, team and bench are taken from the main line-up
    // together. The stored part isn't touched, so later changes to the main line-up still come
    // through.
    if (lineup.online_player().empty()) {
        lineup.set_formation_id(state.lineup().form_id());
        lineup.set_tactics_id(state.tactics_id());
        lineup.mutable_online_player()->CopyFrom(state.lineup().players());
        lineup.mutable_substitution_player()->CopyFrom(state.lineup().substitution_players());
    }
    // Looked up after the formation is settled, since the main line-up may have replaced it. The
    // stored level could be outdated.
    lineup.set_formation_level(formationLevelOf(state, lineup.formation_id()));
    const auto tactics = std::ranges::find(state.tactics_info(), lineup.tactics_id(), &wire::TacticsInfo::id);
    // Tactics that the account has no entry for keep the level already in the line-up.
    if (tactics != state.tactics_info().end()) lineup.set_tactics_level(tactics->lv());
    // The players recover overnight, but the day break of an account only runs when its manager is online.
    if (account.lastDay < game.today()) lineup.clear_player_vit_info();
    return lineup;
}

Side leagueSideOf(Game& game, Account& account) {
    const auto& state = game.readPart<wire::EnterGameRspMsg>(account);
    const LeagueLineup lineup = leagueLineupOf(game, account);
    // Starts from the main side for name, icon, levels and kit, then replaces what depends on the
    // line-up.
    Side side = sideOf(game, account);
    side.formation = lineup.formation_id();
    side.formationLevel = lineup.formation_level();
    side.tactics = lineup.tactics_id();
    side.attitude = attitudeOf(side.tactics);
    // Passes true, whereas leagueManager() passes false to get the power of the rested team.
    side.strength = leaguePowerOf(state, lineup, true);
    side.players = playersOf(state, lineup.online_player());
    return side;
}

Manager leagueManager(Game& game, Account& account) {
    Manager manager = Managers(game).describe(account);
    // Bots keep the power that describe() has set. Players get the league power, cached in the
    // account apart from their main power.
    if (!account.isBot())
        manager.power = cached(game, account, account.leaguePower, [&] {
            return leaguePowerOf(game.readPart<wire::EnterGameRspMsg>(account), leagueLineupOf(game, account), false);
        });
    return manager;
}

void tire(Game& game, Account& account) {
    // The ids come from the effective line-up, because the stored one lists no players while the
    // main one is in use. The freshness is written to the stored part.
    const LeagueLineup playing = leagueLineupOf(game, account);
    auto& lineup = game.part<LeagueLineup>(account);
    for (const std::string& id : playing.online_player()) {
        wire::PlayersVitInfo& player = freshnessOf(lineup, id);
        player.set_vit(FightCapacityUtil::afterMatch(player.vit()));
    }
    // Players who are neither in the team nor on the bench keep their value.
    for (const std::string& id : playing.substitution_player()) {
        wire::PlayersVitInfo& player = freshnessOf(lineup, id);
        player.set_vit(FightCapacityUtil::afterRest(player.vit()));
    }
}

}  // namespace korvale::server
