#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

namespace korvale::server {

// What decides how a man looks besides the number of his picture. Managers have nothing of it.
struct Footballer {
    std::int32_t quality = 0, position = 0, club = 0;
    std::string mood{};   // "warm", "reads", "laugh" or "grim"; empty: his usual one
    std::string badge{};  // of the user whose shirt he wears; empty: his club's
};
using Footballers = std::map<std::string, Footballer, std::less<>>;  // by their pictures' numbers
Footballers footballersOfTables();

}  // namespace korvale::server
