#pragma once

#include "account.pb.h"

#include <cstdint>

// Growth without its price, for managers of the computer and for orders.
namespace korvale::server {

class Game;
struct Account;

// Trains a player to a level, with the stage that it takes, and to his stars. A player who can't get so far gets as far
// as he can.
void train(wire::Player& player, std::int32_t level, std::int32_t star);

void setLevel(wire::EnterGameRspMsg& state, std::int32_t level);  // the manager's

// Brings a manager of the computer and his players to where they are today.
void trainBot(Game& game, const Account& account, wire::EnterGameRspMsg& state);

}  // namespace korvale::server
