#pragma once

#include "server/world/Game.h"

namespace korvale::server {

// Handles a payment for an entry of the recharge list. Throws std::invalid_argument for unknown entries.
void recharge(Game& game, Account& account, std::int32_t shopId);

}  // namespace korvale::server
