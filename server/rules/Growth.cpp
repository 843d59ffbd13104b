#include "server/rules/Growth.h"

#include "data/tables/GameTables.h"

#include <algorithm>

namespace korvale::server {

void train(wire::Player& player, std::int32_t level, std::int32_t star) {
    const PlayerConfig& rules = PlayerConfig::instance();
    const PlayerConfigInfo* info = rules.getPlayerConfig(player.srcid());
    if (!info || info->pos == 0) return;  // a card to feed
    const auto cap = [&](std::int32_t stage) { return rules.getMaxLevel(info->quality, stage); };
    std::int32_t stage = 0;
    while (cap(stage) < level && cap(stage + 1) > cap(stage)) ++stage;
    player.set_stage(stage);
    player.set_exp(rules.getExpAtLevel(std::clamp(level, 1, cap(stage)), info->quality));
    player.set_star(std::clamp(star, 0, PlayerConfig::getMaxStar()));
}

void setLevel(wire::EnterGameRspMsg& state, std::int32_t level) {
    auto& purse = *state.mutable_prop_bag();
    const auto exp = std::ranges::find(purse, goods::UserExp, &wire::ItemInfo::id);
    wire::ItemInfo& item = exp == purse.end() ? *purse.Add() : *exp;
    item.set_id(goods::UserExp);
    item.set_num(UserExpConfig::instance().levels().valueAt(level));
}

}  // namespace korvale::server
