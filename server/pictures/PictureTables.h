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

// A club's shirt. Colours are written as "#RRGGBB", patterns are those of the kit table.
struct ClubKit {
    std::string shirt, stripes;
    std::int64_t pattern = 1;
};
using ClubKits = std::map<std::string, ClubKit, std::less<>>;  // by the number of the club's crest

// Copies of table rows that affect pictures, because pictures aren't drawn on the thread that loads the tables.
struct PictureTables {
    Footballers footballers;
    ClubKits kits;  // of all clubs in the tables
};
PictureTables copyPictureTables();

}  // namespace korvale::server
