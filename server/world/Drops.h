#pragma once

#include "data/Goods.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <random>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace korvale::server {

// Goods that may be won: how much of them, and how likely.
struct Drop {
    std::int32_t id = 0, least = 1, most = 1;
    std::int32_t ratio = 1000;  // of a thousand; among drops of which one is won, its weight
};

std::vector<GoodsInfo> rollEach(std::span<const Drop> drops, std::mt19937& random);  // each for itself
GoodsInfo rollOne(std::span<const Drop> drops, std::mt19937& random);                // one of them

// The awards that the game's tables promise for victories, with the chances that only the server reads.
class Drops {
public:
    explicit Drops(const std::filesystem::path& configs);

    // By the table's name and the row's id: of("league", 101). A row without awards drops nothing.
    std::span<const Drop> of(const std::string& table, std::int32_t id) const;

private:
    std::map<std::pair<std::string, std::int32_t>, std::vector<Drop>> drops_;
};

}  // namespace korvale::server
