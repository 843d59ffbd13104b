#pragma once

#include "server/world/Game.h"

namespace korvale::server {

// Somebody has paid money for an entry of the recharge list. Throws std::invalid_argument for an unknown one.
void recharge(Game& game, Account& account, std::int32_t shopId);

}  // namespace korvale::server
