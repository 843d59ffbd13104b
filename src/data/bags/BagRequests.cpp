/*
 * Builds a wire message for each request and hands `ask` a callback that changes the account when
 * the answer comes. The callbacks keep ids, counts or a copy of the request, and read table rows
 * and owned amounts again at that moment, because both the caller's arguments and the bags may
 * have changed since sending. Costs go through `spend` and `spendGear`, while players, the skin
 * and the capacity are changed in the squad and user data.
 */
#include "data/ErrorCodes.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/tables/SmallTables.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/user/UserData.h"
#include "protocol/ProtocolManager.h"
#include "runtime/base/Numbers.h"

#include "account.pb.h"

// The requests to sell, use and combine goods, and to enlarge the bag. They apply only the costs; received goods arrive
// through Gains.
namespace korvale {
namespace {

// Returns the kind by the bag that contains the goods; players are the remaining case.
GoodsKind kindOf(const GoodsInfo& goods) {
    // The order decides the result: gear is matched by its unique id first, then counted goods by
    // their `srcID`. Goods that match no bag are sent as a player.
    const BagData& bags = BagData::instance();
    if (bags.playerEquipBag.getItem(goods.id)) return GoodsKind::Equip;
    if (bags.adCardBag.getItem(goods.id)) return GoodsKind::AdCard;
    if (bags.itemBag.hasItem(goods.srcID)) return GoodsKind::Item;
    if (bags.playerChipBag.hasItem(goods.srcID)) return GoodsKind::PlayerChip;
    return GoodsKind::Player;
}

// Chooses between the two lists of a sell request: counted goods are sent with an amount, the rest
// as single pieces with their unique id.
bool isCounted(GoodsKind kind) {
    return kind == GoodsKind::Item || kind == GoodsKind::PlayerChip;
}

}  // namespace

void BagData::sell(const std::vector<GoodsInfo>& goods, Done done) {
    wire::SellReqMsg request;
    for (const GoodsInfo& each : goods) {
        const GoodsKind kind = kindOf(each);
        if (isCounted(kind)) {
            wire::ItemMsg& item = *request.add_items();
            item.set_src_id(each.srcID);
            item.set_count(std::int32_t(each.num));
            item.set_type(std::int32_t(kind));
        } else {
            wire::UnIdGoodsMsg& piece = *request.add_player_and_equips();
            piece.set_id(each.id);
            piece.set_src_id(each.srcID);
            piece.set_type(std::int32_t(kind));
        }
    }
    // The request is captured by value, since `goods` is a reference that may be gone when the
    // answer arrives. The copy also keeps the kinds found at sending time, so the goods aren't
    // classified again.
    const auto apply = [this, request](const wire::SellRspMsg&) {
        std::vector<PlayerPtr> players;
        for (const wire::ItemMsg& item : request.items()) spend(item.src_id(), item.count());
        for (const wire::UnIdGoodsMsg& piece : request.player_and_equips())
            if (piece.type() != std::int32_t(GoodsKind::Player))
                spendGear(piece.id());
            else if (PlayerPtr player = FormationData::instance().findCard(piece.id()))
                players.push_back(std::move(player));
        // Players are collected in the loop and removed in one call. Ids that the squad no longer
        // finds are skipped.
        if (!players.empty()) FormationData::instance().removePlayers(players);
    };
    ask(request, apply, std::move(done));
}

std::vector<ConsumeVo> BagData::useCosts(std::int32_t itemId, std::int32_t count) const {
    std::vector<ConsumeVo> costs;
    // An unknown item has no costs. The product is computed in double, since 3,000,000 × 1,000 =
    // 3,000,000,000 doesn't fit into 32 bits; `saturateToInt` then converts it.
    if (const ItemConfigInfo* item = ItemConfig::instance().getItemConfig(itemId))
        for (const GoodsInfo& cost : item->costs)
            costs.push_back({.id = cost.srcID, .count = rt::saturateToInt(double(cost.num) * count)});
    return costs;
}

void BagData::useItem(std::int32_t itemId, std::int32_t count, Done done) {
    wire::UserUseItemReqMsg request;
    request.set_item_id(itemId);
    request.set_item_num(count);
    const auto apply = [this, itemId, count](const wire::UserUseItemRspMsg&) {
        const ItemConfigInfo* item = ItemConfig::instance().getItemConfig(itemId);
        // An item with a son type is put on as the current skin, so neither the item nor its costs
        // are spent.
        if (item && item->itemSonType()) {
            UserData::instance().userInfo.currentSkinId = itemId;
            return;
        }
        spend(useCosts(itemId, count));
        spend(itemId, count);
    };
    // Shows the errors itself, because the request turns off the standard error box.
    // `UsedElsewhere` becomes a tip with the item's name and description; if the tables don't have
    // the item, it is handled like the other refusals.
    const auto ended = [itemId, done = std::move(done)](Outcome outcome) {
        NetHost& host = ProtocolManager::instance().host();
        const ItemConfigInfo* item = ItemConfig::instance().getItemConfig(itemId);
        if (outcome.errCode() == errors::UsedElsewhere && item)
            announce(TipNotifier::e().onTip, item->name + "：" + item->desc);
        else if (outcome.isRefusal())
            host.showErrorMsgBox(outcome.errCode());
        if (done) done(outcome);
    };
    ask(request, apply, ended, {.errorBox = false});
}

bool BagData::canCompound(std::int32_t chipId) const {
    // A chip that isn't in the table can't be combined.
    const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(chipId);
    return chip && chip->isEnough(std::int32_t(playerChipBag.getItemNum(chipId)),
                                  std::int32_t(getItemNum(goods::UniversalChip)));
}

void BagData::compoundPlayer(std::int32_t chipId, Done done) {
    wire::UserCompoundPlayerReqMsg request;
    request.set_chip_id(chipId);
    const auto apply = [this, chipId](const wire::UserCompoundPlayerRspMsg&) {
        const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(chipId);
        if (!chip) return;
        // Has to be read before the pieces are spent, because spending lowers the count that it
        // depends on. With a `compoundCount` of 50 and 8 missing, 42 own pieces and 8 universal
        // ones are spent.
        const std::int32_t missing = chip->missing(std::int32_t(playerChipBag.getItemNum(chipId)));
        spend(goods::Euro, chip->consumeEuro);
        spend(chipId, chip->compoundCount - missing);
        spend(goods::UniversalChip, missing);
    };
    ask(request, apply, std::move(done));
}

void BagData::buyCapacity(BagKind kind, Done done) {
    wire::BuyBagCapacityReqMsg request;
    // `kind` is used as an index here and in `bagCounts`, so it must be a valid position in both.
    request.set_type(std::int32_t(bagGoods[std::size_t(kind)]));
    const auto apply = [this, kind](const wire::BuyBagCapacityRspMsg&) {
        std::int32_t& capacity = UserData::instance().userInfo.bagCounts[std::size_t(kind)];
        // The step is looked up from the old capacity, before the reference below overwrites it.
        // Without a further step, neither the capacity nor the diamonds change.
        const BagCapacityVo* step = BagCapacityConfig::instance().getNextCapacity(capacity, kind);
        if (!step) return;
        capacity = step->of(kind);
        spend(goods::Diamonds, step->consume);
    };
    ask(request, apply, std::move(done));
}

}  // namespace korvale
