#pragma once

#include "server/match/MatchState.h"

namespace korvale::server::match {

// Wishes of all men, renewed: the shape of both sides, marking, runs, chasing, and who meets a free ball.
void updateMoveTargets(MatchState& world, const Places& places, const Teams& teams);

// Runners to the next stations, chosen whenever one is reached.
void nameRunners(MatchState& world, const Places& places);

}  // namespace korvale::server::match
