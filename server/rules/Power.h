#pragma once

#include "server/world/Game.h"

#include "account.pb.h"
#include "team.pb.h"

#include <cstdint>

// Fighting power by the client's own rules, so that a screen never shows another figure than the server plays with.
namespace korvale::server {

// Reckons something anew only when the account has changed since.
template <class T>
T cached(Game& game, Account& account, Account::Cached<T>& last, const auto& compute) {
    if (game.isChanging(account)) return compute();
    if (last.revision != account.revision) last = {account.revision, compute()};
    return last.value;
}

std::int32_t powerOf(const wire::EnterGameRspMsg& state);  // of the line-up
std::int32_t powerOf(Game& game, Account& account);        // the same, cached anew only when something has changed
Account::BestPlayer bestPlayerOf(Game& game, Account& account);  // likewise
// Of that for the super league, rested or as tired as it is.
std::int32_t leaguePowerOf(const wire::EnterGameRspMsg& state, const wire::GetSuperLeagueFormationInfoRspMsg& lineup,
                           bool withCondition);

}  // namespace korvale::server
