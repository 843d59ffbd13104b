#pragma once

#include "server/match/World.h"

namespace korvale::server::match {

// Wishes of all men, renewed: the shape of both sides, marking, runs, chasing, and who meets a free ball.
void renewWishes(World& world, const Places& places, const Teams& teams);

// Runners to the next stations, chosen whenever one is reached.
void nameRunners(World& world, const Places& places);

}  // namespace korvale::server::match
