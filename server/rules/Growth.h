#pragma once

#include "account.pb.h"

#include <cstdint>

// Growth without its costs, for bots and orders.
namespace korvale::server {

class Game;
struct Account;

// Sets a player's level, the stage that it requires, and stars. Values above the player's limits are clamped.
void train(wire::Player& player, std::int32_t level, std::int32_t star);

void setLevel(wire::EnterGameRspMsg& state, std::int32_t level);  // the manager's

// Sets a bot and its players to today's level.
void trainBot(Game& game, const Account& account, wire::EnterGameRspMsg& state);

}  // namespace korvale::server
