/*
 * Sets players, the manager and whole bots to a given strength. Levels are stored as experience,
 * so they are converted through the config tables. trainBot derives its targets from the account
 * id and the days since the world's first day.
 */
#include "server/rules/Growth.h"

#include "data/tables/GameTables.h"
#include "server/world/Bots.h"
#include "server/world/Game.h"

#include "kept/world.pb.h"

#include <algorithm>

namespace korvale::server {
namespace {

// Overwrites the amount, adding the entry if it is absent, so repeated calls do not accumulate.
void setHeld(wire::EnterGameRspMsg& state, std::int32_t currency, std::int32_t count) {
    auto& purse = *state.mutable_prop_bag();
    const auto known = std::ranges::find(purse, currency, &wire::ItemInfo::id);
    wire::ItemInfo& item = known == purse.end() ? *purse.Add() : *known;
    item.set_id(currency);
    item.set_num(count);
}

}  // namespace

void train(wire::Player& player, std::int32_t level, std::int32_t star) {
    const PlayerConfig& rules = PlayerConfig::instance();
    const PlayerConfigInfo* info = rules.getPlayerConfig(player.srcid());
    if (!info || info->pos == 0) return;  // an experience card
    const auto cap = [&](std::int32_t stage) { return rules.getMaxLevel(info->quality, stage); };
    // Climbs to the first stage whose cap reaches the level, or stops where the cap no longer
    // rises. If the caps were 20, 30 and at most 40, level 35 would give stage 2, and level 50
    // would end there too, clamped to 40.
    std::int32_t stage = 0;
    while (cap(stage) < level && cap(stage + 1) > cap(stage)) ++stage;
    player.set_stage(stage);
    player.set_exp(rules.getExpAtLevel(std::clamp(level, 1, cap(stage)), info->quality));
    player.set_star(std::clamp(star, 0, PlayerConfig::getMaxStar()));
}

void setLevel(wire::EnterGameRspMsg& state, std::int32_t level) {
    setHeld(state, goods::UserExp, UserExpConfig::instance().levels().valueAt(level));
}

void trainBot(Game& game, const Account& account, wire::EnterGameRspMsg& state) {
    const std::int64_t days = game.today() - game.part<kept::World>(game.accounts.world).first_day();
    const std::int32_t level = botLevel(account.id, days);
    for (wire::Player& player : *state.mutable_players()) {
        // Integer division gives a star per 20 levels: level 19 gives 0 and level 45 gives 2.
        train(player, level, level / 20);
        const PlayerConfigInfo* info = PlayerConfig::instance().getPlayerConfig(player.srcid());
        // info can be null here, because train returns quietly for a player without a config
        // entry.
        if (info && info->famous > 0) player.set_evolve(botEvolution(account.id, days));
    }
    setLevel(state, level);
    setHeld(state, goods::VipExp, VipConfig::instance().vipExpTable().valueAt(botVipLevel(account.id)));
}

}  // namespace korvale::server
