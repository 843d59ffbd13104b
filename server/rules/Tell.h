#pragma once

#include "server/world/Game.h"

namespace korvale::server {

// Tells an account something now, or as soon as it enters the game. Game::push() is for what only matters now.
void tell(Game& game, Account& account, const Message& message);

}  // namespace korvale::server
