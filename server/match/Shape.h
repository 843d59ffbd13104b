#pragma once

#include "server/match/MatchState.h"

namespace korvale::server::match {

// Updates where all players want to go: formation, marking, runs, pressing, and interception of a free ball.
void updateMoveTargets(MatchState& world, const Places& places, const Teams& teams);

// Chooses the runners for the remaining waypoints. Called whenever one is reached.
void chooseRunners(MatchState& world, const Places& places);

}  // namespace korvale::server::match
