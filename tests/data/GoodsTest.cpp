/*
 * Checks that mergeGoods joins two lists into one entry per srcID and adds the counts: 1, 2 and 3
 * of goods 11 become 6.
 */
#include "data/Goods.h"

#include <gmock/gmock.h>

#include <utility>

using namespace korvale;
using testing::ElementsAre;

TEST(Goods, MergingAddsUpCountsOfTheSameKind) {
    std::vector<std::pair<int, unsigned>> all;
    for (const GoodsInfo& goods :
         mergeGoods({GoodsInfo(11, 1)}, std::vector{GoodsInfo(12, 4), GoodsInfo(11, 2), GoodsInfo(11, 3)}))
        all.emplace_back(goods.srcID, goods.num);
    EXPECT_THAT(all, ElementsAre(std::pair(11, 6u), std::pair(12, 4u)));
}
