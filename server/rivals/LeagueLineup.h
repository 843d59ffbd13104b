#pragma once

#include "server/rivals/Managers.h"
#include "server/world/Battles.h"
#include "server/world/Game.h"

#include "team.pb.h"

// The eleven that a manager sends into the super league. Its players get tired there, and recover overnight. Until he
// puts one up it is his main one.
namespace korvale::server {

wire::GetSuperLeagueFormationInfoRspMsg leagueLineupOf(Game& game, Account& account);
Side leagueSideOf(Game& game, Account& account);
Manager leagueManager(Game& game, Account& account);  // with the power of that eleven, when it is rested

void tire(Game& game, Account& account);  // by one match; the bench recovers, as the client forecasts it

}  // namespace korvale::server
