#pragma once

#include "server/world/Game.h"

#include <initializer_list>
#include <string>

namespace korvale::server {

// Tells an account something now, or as soon as it enters the game. Game::push() is for what only matters now.
void tell(Game& game, Account& account, const Message& message);

// Lets a notice run across the screens of all who are online. Its text is that of the notice table, with these words.
void announce(Game& game, std::int32_t notice, std::initializer_list<std::string> words);

}  // namespace korvale::server
