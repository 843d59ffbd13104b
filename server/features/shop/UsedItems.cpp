/*
 * Turns a request to use an item into a change of the inventory. useItem checks that the item
 * exists and is owned in the requested number, then either puts on a kit or pays for the items and
 * gains what contentOf returns. Contents come from a fixed table, a random draw of equipment or a
 * random sum of money; other items are refused.
 */
#include "server/features/Feature.h"

#include <algorithm>
#include <array>

// Using items: most are exchanged for their contents; kits are put on.
namespace korvale::server {
namespace {

// What a single item gives; contentOf multiplies it by the number used.
struct Use {
    std::int32_t item;
    ConfigPropVo gives;
};
constexpr std::array uses{
    Use{goods::LargeEnergyDrink, {goods::Energy, 60}}, Use{goods::EnergyDrink, {goods::Energy, 24}},
    Use{goods::LargeStaminaGel, {goods::Stamina, 12}}, Use{goods::StaminaGel, {goods::Stamina, 4}},
    Use{goods::EuroPurse, {goods::Euro, 5000}},        Use{goods::EuroChest, {goods::Euro, 20000}}};

// A box with one random piece of equipment.
struct Box {
    std::int32_t item, quality;
};
constexpr std::array boxes{Box{goods::BronzeEquipBox, quality::blue}, Box{goods::GoldenEquipBox, quality::purple},
                           Box{goods::LockedEquipBox, quality::golden}};

std::int32_t randomPiece(Game& game, std::int32_t quality) {
    std::vector<std::int32_t> pieces;
    for (const EquipConfigInfo& piece : EquipConfig::instance().equips())
        if (piece.quality == quality && !piece.isExclusive()) pieces.push_back(piece.srcID);
    // Without this check, the remainder below would divide by zero.
    if (pieces.empty()) throw Refusal{errors::NoSuchThing};
    return pieces[game.random() % pieces.size()];
}

// Fixed contents are multiplied, so 3 large energy drinks give 180 energy. Boxes draw a piece for
// each box. SponsorsPay rolls once from 2000 to 9999 and multiplies that sum: a roll of 2500 for 4
// items gives 10000.
std::vector<ConfigPropVo> contentOf(Game& game, std::int32_t item, std::int32_t count) {
    std::vector<ConfigPropVo> goods;
    if (const auto use = std::ranges::find(uses, item, &Use::item); use != uses.end())
        goods.push_back({use->gives.id, use->gives.count * count});
    else if (const auto box = std::ranges::find(boxes, item, &Box::item); box != boxes.end())
        for (int i = 0; i < count; ++i) goods.push_back({randomPiece(game, box->quality), 1});
    else if (item == goods::SponsorsPay)
        goods.push_back({goods::Euro, count * std::int32_t(2000 + game.random() % 8000)});
    else
        throw Refusal{errors::UsedElsewhere};
    return goods;
}

void useItem(RequestContext& context, const wire::UserUseItemReqMsg& request) {
    const ItemConfigInfo* item = ItemConfig::instance().getItemConfig(request.item_id());
    if (!item) throw Refusal{errors::NoSuchThing};
    Inventory own(context);
    const std::int32_t count = request.item_num();
    if (count <= 0 || own.count(item->srcID) < count) throw Refusal{errors::TooFew};
    // A kit isn't used up, and the requested number matters only for the check above.
    if (item->itemSonType())
        return context.part<wire::EnterGameRspMsg>().mutable_user()->set_current_skin_id(item->srcID);
    own.pay(item->srcID, count);
    // Further goods needed for each item: a cost of 2 for 3 items takes 6.
    for (const GoodsInfo& cost : item->costs) own.pay(cost.srcID, std::int32_t(cost.num) * count);
    own.gain(contentOf(context.game, item->srcID, count), ObtainSource::USE_ITEM);
}

const Feature usedItems([](HandlerRegistry& on) { on.request(useItem); });

}  // namespace
}  // namespace korvale::server
