#pragma once

#include "server/world/Game.h"

#include <initializer_list>
#include <string>

namespace korvale::server {

// Sends a message now, or queues it until the account enters the game. Game::push() skips offline accounts.
void notify(Game& game, Account& account, const Message& message);

// Shows a scrolling notice to all online accounts: a text of the notice table, filled with `words`.
void announce(Game& game, std::int32_t notice, std::initializer_list<std::string> words);

}  // namespace korvale::server
