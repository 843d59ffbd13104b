#pragma once

#include "server/world/Game.h"

#include "account.pb.h"
#include "team.pb.h"

#include <cstdint>

// Fighting power, computed with the client's code so that both always agree.
namespace korvale::server {

// Returns the cached value, or recomputes it if the account has changed.
template <class T>
T cached(Game& game, Account& account, Account::Cached<T>& last, const auto& compute) {
    if (game.isChanging(account)) return compute();
    if (last.revision != account.revision) last = {account.revision, compute()};
    return last.value;
}

std::int32_t powerOf(const wire::EnterGameRspMsg& state);        // of the line-up
std::int32_t powerOf(Game& game, Account& account);              // the same, cached
Account::BestPlayer bestPlayerOf(Game& game, Account& account);  // cached
// Power of the super league line-up; `withCondition` includes the players' fatigue.
std::int32_t leaguePowerOf(const wire::EnterGameRspMsg& state, const wire::GetSuperLeagueFormationInfoRspMsg& lineup,
                           bool withCondition);

}  // namespace korvale::server
