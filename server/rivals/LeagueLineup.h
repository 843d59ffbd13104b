#pragma once

#include "server/rivals/Managers.h"
#include "server/world/Battles.h"
#include "server/world/Game.h"

#include "team.pb.h"

// The line-up for the super league; the main one until the manager saves another. Its players tire in matches and
// recover overnight.
namespace korvale::server {

wire::GetSuperLeagueFormationInfoRspMsg leagueLineupOf(Game& game, Account& account);
Side leagueSideOf(Game& game, Account& account);
Manager leagueManager(Game& game, Account& account);  // with the power of the rested league line-up

void tire(Game& game, Account& account);  // after a match: the team tires, the bench recovers

}  // namespace korvale::server
