#pragma once

#include "data/Goods.h"

#include <cstdint>
#include <vector>

namespace korvale {

struct PlayerConfigInfo;

// The rules of what comes back for players and pieces that the club gives away, or lets begin anew.
namespace RecycleRules {

// Goods that come together: each kind once, in the order in which it came first.
class Yield {
public:
    void add(std::int32_t goods, std::int64_t count);
    // The experience that a player had gained, in cards, and the euro that they had cost.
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
std::int32_t retrainPrice(const PlayerConfigInfo& player, Growth growth);  // in diamonds

}  // namespace RecycleRules
}  // namespace korvale
