#pragma once

#include "data/Goods.h"

#include <cstdint>
#include <vector>

namespace korvale {

struct PlayerConfigInfo;

// Computes the goods that are returned for recycled players and gear, and for players who are reset.
namespace RecycleRules {

// A list of goods: each kind once, in the order of its first addition.
class Yield {
public:
    void add(std::int32_t goods, std::int64_t count);
    // Adds a player's experience as cards, and the euro that it has cost.
    void addExp(std::int32_t exp);

    const std::vector<GoodsInfo>& goods() const { return goods_; }

private:
    std::vector<GoodsInfo> goods_;
};

void addRecycledPlayer(Yield& yield, const PlayerConfigInfo& player);
void addRecycledPiece(Yield& yield, GoodsKind kind, std::int32_t srcID, std::int32_t level);

struct Growth {
    std::int32_t exp = 0, stage = 0, star = 0;
};
Yield retrained(const PlayerConfigInfo& player, Growth growth);
std::int32_t retrainPrice(const PlayerConfigInfo& player, Growth growth);

}  // namespace RecycleRules
}  // namespace korvale
