#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

namespace korvale::server {

// Properties that affect a player's portrait, besides the picture number. Managers' portraits use the defaults.
struct Footballer {
    std::int32_t quality = 0, position = 0, club = 0;
    std::string mood{};   // "warm", "reads", "laugh", "grim" or "poster"; empty: random
    std::string badge{};  // a user's badge, whose colours the shirt has; empty: the club's
};
using Footballers = std::map<std::string, Footballer, std::less<>>;  // by picture number
Footballers footballersOfTables();

}  // namespace korvale::server
