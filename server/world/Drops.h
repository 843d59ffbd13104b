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

// Goods that can be won, with the range of their amount and their probability.
struct Drop {
    std::int32_t id = 0, least = 1, most = 1;
    std::int32_t ratio = 1000;  // per mille; for rollOne(), a weight
};

std::vector<GoodsInfo> rollEach(std::span<const Drop> drops, std::mt19937& random);  // each drop independently
GoodsInfo rollOne(std::span<const Drop> drops, std::mt19937& random);                // one drop, by weight

// The rewards for victories in the game tables, with their probabilities.
class Drops {
public:
    explicit Drops(const std::filesystem::path& configs);

    // The drops of a table row, e.g. of("league", 101). Empty for rows without rewards.
    std::span<const Drop> of(const std::string& table, std::int32_t id) const;

private:
    std::map<std::pair<std::string, std::int32_t>, std::vector<Drop>> drops_;
};

}  // namespace korvale::server
