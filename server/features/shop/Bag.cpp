#include "server/features/Feature.h"

#include "team.pb.h"

#include <algorithm>
#include <array>

// The bag: selling, using, putting pieces together, more room.
namespace korvale::server {
namespace {

struct Use {
    std::int32_t item;
    ConfigPropVo gives;
};
constexpr std::array uses{
    Use{goods::LargeEnergyDrink, {goods::Energy, 60}}, Use{goods::EnergyDrink, {goods::Energy, 24}},
    Use{goods::LargeStaminaGel, {goods::Stamina, 12}}, Use{goods::StaminaGel, {goods::Stamina, 4}},
    Use{goods::EuroPurse, {goods::Euro, 5000}},        Use{goods::EuroChest, {goods::Euro, 20000}}};

// Boxes hold one piece of equipment each.
struct Box {
    std::int32_t item, quality;
};
constexpr std::array boxes{Box{goods::BronzeEquipBox, 3}, Box{goods::GoldenEquipBox, 4}, Box{goods::LockedEquipBox, 5}};

std::int32_t randomPiece(Game& game, std::int32_t quality) {
    std::vector<std::int32_t> pieces;
    for (const EquipConfigInfo& piece : EquipConfig::instance().equips())
        if (piece.quality == quality && !piece.isExclusive()) pieces.push_back(piece.srcID);
    if (pieces.empty()) throw Refusal{errors::NoSuchThing};
    return pieces[game.random() % pieces.size()];
}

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

// Takes a player or a piece away and tells its price. Endorsement cards are worth nothing.
std::int32_t sell(Belongings& own, const wire::UnIdGoodsMsg& sold) {
    const auto kind = GoodsKind(sold.type());
    if (kind == GoodsKind::Player)
        return PlayerConfig::instance().getPlayerConfig(own.takePlayer(sold.id()).srcid())->sellPrice;
    const std::int32_t piece = own.takePiece(kind, sold.id()).srcid();
    return kind == GoodsKind::Equip ? EquipConfig::instance().getConfig(piece)->sellPrice : 0;
}

std::int32_t priceOf(std::int32_t item) {
    if (ChipConfig::instance().getChipConfig(item)) return ChipConfigInfo::sellPrice;
    const ItemConfigInfo* info = ItemConfig::instance().getItemConfig(item);
    if (!info || info->price <= 0) throw Refusal{errors::NoSuchThing};
    return info->price;
}

struct Capacity {
    GoodsKind goods;
    BagKind bag;
    void (wire::BagLimited::*set)(std::int32_t);
    std::int32_t (wire::BagLimited::*get)() const;
};
constexpr std::array capacities{
    Capacity{GoodsKind::Player, BagKind::Player, &wire::BagLimited::set_player, &wire::BagLimited::player},
    Capacity{GoodsKind::Equip, BagKind::Equip, &wire::BagLimited::set_equip, &wire::BagLimited::equip},
    Capacity{GoodsKind::Item, BagKind::Item, &wire::BagLimited::set_item, &wire::BagLimited::item},
    Capacity{GoodsKind::PlayerChip, BagKind::Chip, &wire::BagLimited::set_chip, &wire::BagLimited::chip}};

const Feature bag([](Replies& on) {
    on.request([](Visit& visit, const wire::SellReqMsg& request, wire::SellRspMsg&) {
        Belongings own(visit);
        std::int32_t price = 0;
        for (const auto& sold : request.player_and_equips()) price += sell(own, sold);
        for (const auto& sold : request.items()) {
            if (sold.count() <= 0) throw Refusal{errors::TooFew};
            own.pay(sold.src_id(), sold.count());
            price += priceOf(sold.src_id()) * sold.count();
        }
        if (price > 0) own.gain(goods::Euro, price, ObtainSource::SELL);
    });

    on.request([](Visit& visit, const wire::UserUseItemReqMsg& request, wire::UserUseItemRspMsg&) {
        const ItemConfigInfo* item = ItemConfig::instance().getItemConfig(request.item_id());
        if (!item) throw Refusal{errors::NoSuchThing};
        Belongings own(visit);
        const std::int32_t count = request.item_num();
        if (count <= 0 || own.count(item->srcID) < count) throw Refusal{errors::TooFew};
        if (item->itemSonType())
            return visit.part<wire::EnterGameRspMsg>().mutable_user()->set_current_skin_id(item->srcID);
        own.pay(item->srcID, count);
        for (const GoodsInfo& cost : item->costs) own.pay(cost.srcID, std::int32_t(cost.num) * count);
        own.gain(contentOf(visit.game, item->srcID, count), ObtainSource::USE_ITEM);
    });

    // Universal pieces stand in for a few that are missing.
    on.request([](Visit& visit, const wire::UserCompoundPlayerReqMsg& request, wire::UserCompoundPlayerRspMsg&) {
        const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(request.chip_id());
        if (!chip) throw Refusal{errors::NoSuchThing};
        Belongings own(visit);
        const std::int32_t pieces = std::min(own.count(chip->srcID), chip->compoundCount);
        const std::int32_t missing = chip->compoundCount - pieces;
        if (missing > ChipConfigInfo::maxUniversal || own.count(goods::UniversalChip) < missing)
            throw Refusal{errors::TooFewPieces};
        own.requireRoom(GoodsKind::Player);
        own.pay(goods::Euro, chip->consumeEuro);
        own.pay(chip->srcID, pieces);
        own.pay(goods::UniversalChip, missing);
        own.gain(chip->playerID, 1, ObtainSource::CARD_CHIP_COMPOSE);
    });
    on.request([](Visit& visit, const wire::AdCompoundReqMsg& request, wire::AdCompoundRspMsg&) {
        const AdCardVo* card = AdCardConfig::instance().getAdCard(request.ad_card_id());
        if (!card) throw Refusal{errors::NoSuchThing};
        Belongings own(visit);
        own.pay(card->consumes);
        own.gain(card->id, 1, ObtainSource::AD_CARD);
    });

    on.request([](Visit& visit, const wire::BuyBagCapacityReqMsg& request, wire::BuyBagCapacityRspMsg&) {
        const auto kind = std::ranges::find(capacities, GoodsKind(request.type()), &Capacity::goods);
        if (kind == capacities.end()) throw Refusal{errors::NoSuchThing};
        wire::BagLimited& limits = *visit.part<wire::EnterGameRspMsg>().mutable_bag_limits();
        const BagCapacityVo* next = BagCapacityConfig::instance().getNextCapacity((limits.*kind->get)(), kind->bag);
        if (!next) throw Refusal{errors::Fault};
        Belongings(visit).pay(goods::Diamonds, next->consume);
        (limits.*kind->set)(next->of(kind->bag));
    });
});

}  // namespace
}  // namespace korvale::server
