/*
 * Builds the table of rewards for the cards: first the 36 contract pieces with consecutive ids,
 * then money, cards and other goods. Each entry joins a goods id with a range of amounts and a
 * weight.
 */
#include "data/league/FlipRewards.h"

#include "data/Goods.h"

namespace korvale {
namespace {

constexpr std::int32_t firstPiece = 1080001;  // goods id of the first contract piece

std::vector<FlipReward> allRewards() {
    std::vector<FlipReward> all;
    // The id follows from the size before the insertion: the first piece gets 1080001, the ninth
    // 1080009. So the pieces must come before anything else. Pieces 10 to 21 then weigh 25, and 22
    // to 36 weigh 6.
    for (const std::int32_t weight : {70, 70, 70, 80, 60, 60, 80, 60, 60})
        all.push_back({firstPiece + std::int32_t(all.size()), 1, 1, weight});
    while (all.size() < 36) all.push_back({firstPiece + std::int32_t(all.size()), 1, 1, all.size() < 21 ? 25 : 6});
    // An id may occur more than once: the three Euro entries differ in range and weight.
    all.insert(all.end(), {{goods::Euro, 1500, 2500, 900},
                           {goods::Euro, 4000, 6000, 1000},
                           {goods::Euro, 80000, 120000, 100},
                           {goods::Diamonds, 10, 10, 1000},
                           {goods::StarCard, 1, 3, 500},
                           {goods::StageCard, 2, 4, 500},
                           {goods::EuroPurse, 1, 1, 500},
                           {goods::EuroChest, 1, 1, 500},
                           {goods::SmallExpCard, 1, 1, 960},
                           {goods::MediumExpCard, 1, 1, 520},
                           {goods::LargeExpCard, 1, 1, 500},
                           {goods::SuperExpCard, 1, 1, 20},
                           {goods::EnergyDrink, 1, 1, 350},
                           {goods::StaminaGel, 1, 1, 350},
                           {goods::LargeEnergyDrink, 1, 1, 100},
                           {goods::LargeStaminaGel, 1, 1, 100},
                           {goods::BronzeEquipBox, 1, 1, 50},
                           {goods::GoldenEquipBox, 1, 1, 50}});
    return all;
}

}  // namespace

const std::vector<FlipReward>& flipRewards() {
    // Built on the first call; the reference stays valid from then on.
    static const std::vector<FlipReward> all = allRewards();
    return all;
}

}  // namespace korvale
