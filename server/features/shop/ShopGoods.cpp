/*
 * Defines what each shop sells and how its offers come about. shopOf turns a shop type into a
 * Shop, which holds a function that builds the offers rather than the offers themselves. Some of
 * these functions copy a fixed table through `all`; others draw from a table or from the player
 * config with the game's random generator, so two calls can give different results. Player prices
 * in the market are calculated from quality and recycling refund.
 */
#include "server/features/shop/ShopGoods.h"

#include "data/shop/ShopData.h"
#include "protocol/ObtainSource.h"
#include "server/world/Refusal.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <utility>

namespace korvale::server {
namespace {

constexpr auto recommended = ShopGoodsInfo::Recommended, limited = ShopGoodsInfo::Limited;

// An offer begins with the goods, their amount, the currency and the price for the whole amount.
// StarCard and StageCard stand here twice, for Euro and for Diamonds; these are separate offers,
// so a draw may show both.
constexpr std::array ordinary{Offer{goods::LargeEnergyDrink, 1, goods::Diamonds, 30, 3},
                              Offer{goods::NormalScoutCard, 5, goods::Euro, 20000, 5},
                              Offer{goods::SuperScoutCard, 1, goods::Diamonds, 250, 2, 0, 0, recommended},
                              Offer{goods::StarCard, 5, goods::Euro, 25000, 5},
                              Offer{goods::StarCard, 20, goods::Diamonds, 90},
                              Offer{goods::StageCard, 5, goods::Euro, 30000, 5},
                              Offer{goods::StageCard, 20, goods::Diamonds, 110},
                              Offer{goods::UniversalChip, 10, goods::Diamonds, 60, 3, 0, 0, recommended},
                              Offer{goods::FormationPlan, 3, goods::Euro, 15000, 10},
                              Offer{goods::TrainingBook, 10, goods::Euro, 12000, 10},
                              Offer{goods::TacticsBook, 10, goods::Euro, 12000, 10},
                              Offer{goods::EquipScrap, 50, goods::Euro, 25000, 3},
                              Offer{goods::SmallExpCard, 3, goods::Euro, 8000, 5},
                              Offer{goods::MediumExpCard, 2, goods::Euro, 18000, 5},
                              Offer{goods::LargeExpCard, 1, goods::Diamonds, 45, 3}};
// Must not exceed the size of `ordinary`, or resize would append empty offers. Now 10 of 15 are
// shown.
constexpr std::size_t ordinaryShown = 10;

// Shown completely and in this order. Each table sets its own terms: one FormationPlan costs 20
// Diamonds here, while `ordinary` sells three for 15000 Euro.
constexpr std::array tools{Offer{goods::EnergyDrink, 1, goods::Diamonds, 10, 10, 5, 4},
                           Offer{goods::StaminaGel, 1, goods::Diamonds, 10, 10, 5, 4},
                           Offer{goods::EuroPurse, 1, goods::Diamonds, 5},
                           Offer{goods::EuroChest, 1, goods::Diamonds, 18, 0, 0, 0, recommended},
                           Offer{goods::BronzeEquipBox, 1, goods::Euro, 60000, 5},
                           Offer{goods::GoldenEquipBox, 1, goods::Diamonds, 160, 5},
                           Offer{goods::ChestKey, 1, goods::Diamonds, 50},
                           Offer{goods::LadderDareTicket, 1, goods::Diamonds, 20, 5, 10, 4},
                           Offer{goods::FormationPlan, 1, goods::Diamonds, 20},
                           Offer{goods::TacticsBook, 10, goods::Diamonds, 40}};

// The three ladder tables belong to separate shop types, but all of them charge LadderScore and
// end with a limited equipment box.
constexpr std::array ladderLow{Offer{goods::EuroPurse, 1, goods::LadderScore, 50},
                               Offer{goods::StarCard, 5, goods::LadderScore, 200, 10},
                               Offer{goods::TrainingBook, 10, goods::LadderScore, 150, 10},
                               Offer{goods::SmallExpCard, 2, goods::LadderScore, 120, 10},
                               Offer{goods::BronzeEquipBox, 1, goods::LadderScore, 400, 1, 0, 0, limited}};
constexpr std::array ladderMedium{Offer{goods::StageCard, 10, goods::LadderScore, 500, 10},
                                  Offer{goods::TacticsBook, 20, goods::LadderScore, 400, 10},
                                  Offer{goods::UniversalChip, 10, goods::LadderScore, 600, 5},
                                  Offer{goods::MediumExpCard, 3, goods::LadderScore, 500, 10},
                                  Offer{goods::GoldenEquipBox, 1, goods::LadderScore, 1500, 1, 0, 0, limited}};
constexpr std::array ladderHigh{Offer{goods::SuperScoutCard, 1, goods::LadderScore, 1500, 5},
                                Offer{goods::SilverSeal, 2, goods::LadderScore, 1200, 5},
                                Offer{goods::GoldenSeal, 1, goods::LadderScore, 2000, 5},
                                Offer{goods::SuperExpCard, 1, goods::LadderScore, 2500, 3},
                                Offer{goods::LockedEquipBox, 1, goods::LadderScore, 3000, 1, 0, 0, limited}};

// The club's shop charges UnionContribution throughout, so none of its offers can be bought with
// Euro or Diamonds.
constexpr std::array club{Offer{goods::StarCard, 10, goods::UnionContribution, 300, 10},
                          Offer{goods::StageCard, 10, goods::UnionContribution, 400, 10},
                          Offer{goods::SuperScoutCard, 1, goods::UnionContribution, 1500, 2},
                          Offer{goods::UniversalChip, 5, goods::UnionContribution, 400, 5},
                          Offer{goods::FormationPlan, 5, goods::UnionContribution, 300, 10},
                          Offer{goods::GoldenEquipBox, 1, goods::UnionContribution, 2000, 1, 0, 0, limited}};

// Makes one function per table, with the signature that Shop expects; the game isn't needed. The
// result is a copy, which someOrdinary can shuffle without touching the table.
template <const auto& offers>
std::vector<Offer> all(Game&) {
    return {offers.begin(), offers.end()};
}

std::vector<Offer> someOrdinary(Game& game) {
    std::vector<Offer> offers = all<ordinary>(game);
    // Shuffling has to come before the cut, otherwise the same first ten offers would appear each
    // time. It also means that no table entry is drawn twice.
    std::ranges::shuffle(offers, game.random);
    offers.resize(ordinaryShown);
    return offers;
}

// Picks a random open player whose field `mark` equals `value`: scoutsGoods filters by title this
// way, marketOffers by quality. Ids in `except` are left out.
std::int32_t anyPlayer(Game& game, std::int32_t PlayerConfigInfo::*mark, std::int32_t value,
                       const std::set<std::int32_t>& except = {}) {
    std::vector<std::int32_t> ids;
    for (const PlayerConfigInfo& player : game.tables.players.players())
        if (player.open && player.*mark == value && !except.contains(player.configId)) ids.push_back(player.configId);
    // Besides reporting that nobody fits, this keeps the modulo below from dividing by zero.
    if (ids.empty()) throw Refusal{errors::NoSuchPlayer};
    return ids[game.random() % ids.size()];
}

// Scout tickets, one star player of each title, and universal pieces.
std::vector<Offer> scoutsGoods(Game& game) {
    // If a title has no open player, anyPlayer throws and the whole list fails, not just that
    // offer.
    std::vector<Offer> offers{{goods::SuperScoutCard, 1, goods::ScoutScore, 1800}};
    for (const auto& [title, price] : {std::pair(2, 18000), std::pair(3, 68000), std::pair(4, 136000)})
        offers.push_back({anyPlayer(game, &PlayerConfigInfo::famous, title), 1, goods::ScoutScore, price, 1});
    offers.push_back({goods::UniversalChip, 5, goods::ScoutScore, 1000});
    return offers;
}

// A player's market price, always above the refund for recycling.
std::int32_t marketPrice(std::int32_t player) {
    // The id must belong to a configured player with a quality from 0 to 5, since it is used as
    // index.
    constexpr std::array<std::int32_t, 6> prices{0, 0, 300, 900, 3000, 12000};  // by quality
    const PlayerConfigInfo& info = *PlayerConfig::instance().getPlayerConfig(player);
    const RecyclePrice* back = RecycleConfig::instance().getRecycle(GoodsKind::Player, info.quality, info.famous);
    // Only refunds in ContractGold count, and they are raised by half. For quality 3, a refund of
    // 1000 lifts the price from 900 to 1500, while a refund of 400 gives 600 and the 900 stand.
    return std::max(prices[std::size_t(info.quality)],
                    back && back->goodsId == goods::ContractGold ? back->count * 3 / 2 : 0);
}

// Different players; some offers are for pieces of a player instead.
std::vector<Offer> marketOffers(Game& game) {
    std::vector<Offer> offers;
    std::set<std::int32_t> offered;
    // Nine offers, one per listed quality, from the best down. A quality needs as many open
    // players as it has entries here, or anyPlayer throws.
    for (const std::int32_t quality : {5, 4, 4, 4, 3, 3, 3, 2, 2}) {
        const std::int32_t player = anyPlayer(game, &PlayerConfigInfo::quality, quality, offered);
        // Noted even if only pieces are offered below, so a player and his pieces never appear
        // together.
        offered.insert(player);
        const ChipConfigInfo* pieces = game.tables.chips.getChipByPlayer(player);
        const std::int32_t price = marketPrice(player);
        // Where pieces exist, they replace the player in half of the cases. Ten of them cost their
        // share of the full price: at 900 and a compoundCount of 40, that is 225. Multiplying
        // before dividing matters, as 900 / 40 would first be cut to 22 and give 220.
        if (pieces && game.random() % 2)
            offers.push_back({pieces->srcID, 10, goods::ContractGold, price * 10 / pieces->compoundCount, 3});
        else
            offers.push_back({player, 1, goods::ContractGold, price, 1});
    }
    return offers;
}

}  // namespace

const Shop& shopOf(std::int32_t type) {
    // Built on the first call and kept until the program ends, so the returned reference stays
    // valid.
    static const std::map<ShopType, Shop> shops{
        {ShopType::NORMAL, {someOrdinary, 20, ObtainSource::COMMON_SHOP}},
        {ShopType::SCOUT, {scoutsGoods, 0, ObtainSource::SCOUT_SCORE_REDEEM}},
        {ShopType::HIGH_LADDER_LOW, {all<ladderLow>, 0, ObtainSource::TIANTI_SHOP_EXCHANGE}},
        {ShopType::HIGH_LADDER_MEDIUM, {all<ladderMedium>, 0, ObtainSource::TIANTI_SHOP_EXCHANGE}},
        {ShopType::HIGH_LADDER_HIGH, {all<ladderHigh>, 0, ObtainSource::TIANTI_SHOP_EXCHANGE}},
        {ShopType::UNION, {all<club>, 0, ObtainSource::LEAGUE_SHOP_EXCHANGE}},
        {ShopType::C_NORMAL, {all<tools>, 0, ObtainSource::TOOL_SHOP}},
        {ShopType::C_CONTRACT, {marketOffers, 20, ObtainSource::TRANSFER_SHOP}}};
    // The cast accepts numbers that name no shop type; the lookup is what refuses them.
    const auto shop = shops.find(ShopType(type));
    if (shop == shops.end()) throw Refusal{errors::NoSuchThing};
    return shop->second;
}

}  // namespace korvale::server
