/*
 * Moves goods in and out of an account's state. The id of a good decides its kind, and the kind
 * decides its storage: stackable goods are one entry with a number in a bag, while players,
 * equipment and endorsement cards are separate entries with ids of their own. Payments go through
 * find and pay; gains go through the span overload of gain, which calls put or add for each entry
 * and then pushes one message. gain does not check for space, so callers that must respect the bag
 * limits call requireRoom first.
 */
#include "server/rules/Inventory.h"

#include "data/tables/GameTables.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "server/world/Refusal.h"

#include "team.pb.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <limits>

namespace korvale::server {
namespace {

// Both ends are included; kindOf consults this range last, after every catalogue.
constexpr std::int32_t firstCup = 2005001, lastCup = 2008999;

std::int32_t held(const wire::EnterGameRspMsg& state, std::int32_t currency) {
    const auto entry = std::ranges::find(state.prop_bag(), currency, &wire::ItemInfo::id);
    return entry == state.prop_bag().end() ? 0 : entry->num();
}

}  // namespace

// The first match wins, and an id that no test recognises counts as an Item. Callers therefore get
// a kind for any number, even one that is in no table.
GoodsKind kindOf(std::int32_t goods) {
    if (goods::isCurrency(goods)) return GoodsKind::Base;
    if (PropConfigUtil::isPlayer(goods)) return GoodsKind::Player;
    if (PropConfigUtil::isEquip(goods)) return GoodsKind::Equip;
    if (PropConfigUtil::isChip(goods)) return GoodsKind::PlayerChip;
    if (AdCardConfig::instance().getAdCard(goods)) return GoodsKind::AdCard;
    if (AdCardConfig::instance().getAdChip(goods)) return GoodsKind::AdChip;
    if (MedalConfig::instance().getMedal(goods)) return GoodsKind::Medal;
    return goods >= firstCup && goods <= lastCup ? GoodsKind::Cup : GoodsKind::Item;
}

// The itemType is worked out from the id here, so callers supply only id and count. An empty span
// gives an empty JSON array.
std::string writeGoods(std::span<const ConfigPropVo> goods) {
    nlohmann::json list = nlohmann::json::array();
    for (const ConfigPropVo& entry : goods)
        list.push_back({{"id", entry.id}, {"count", entry.count}, {"itemType", int(kindOf(entry.id))}});
    return list.dump();
}

// The pointer leads into the state itself, so changes through it are kept. Do not hold it across
// the removal of a player; null means that no player has this id.
wire::Player* findPlayer(wire::EnterGameRspMsg& state, const std::string& id) {
    const auto at = std::ranges::find(*state.mutable_players(), id, &wire::Player::id);
    return at == state.mutable_players()->end() ? nullptr : &*at;
}

const wire::Player* findPlayer(const wire::EnterGameRspMsg& state, const std::string& id) {
    const auto at = std::ranges::find(state.players(), id, &wire::Player::id);
    return at == state.players().end() ? nullptr : &*at;
}

// The level is not stored but follows from the experience held, so adding UserExp is enough to
// raise it.
std::int32_t levelOf(const wire::EnterGameRspMsg& state) {
    return UserExpConfig::instance().getUserLevel(held(state, goods::UserExp));
}

std::int32_t vipLevelOf(const wire::EnterGameRspMsg& state) {
    return VipConfig::instance().getVipLevelByExp(held(state, goods::VipExp));
}

// Null means that goods of this kind do not stack. Player, Equip and AdCard end up there, and gain
// uses the null to choose between put and add.
google::protobuf::RepeatedPtrField<wire::ItemInfo>* Inventory::bagOf(GoodsKind kind) {
    switch (kind) {
        case GoodsKind::Item:
            return state_.mutable_item_bag();
        case GoodsKind::Base:
            return state_.mutable_prop_bag();
        case GoodsKind::PlayerChip:
            return state_.mutable_player_chip_bag();
        case GoodsKind::AdChip:
            return state_.mutable_ad_chip_bag();
        case GoodsKind::Cup:
            return state_.mutable_award_cup();
        case GoodsKind::Medal:
            return state_.mutable_medals();
        default:
            return nullptr;
    }
}

// Null has two meanings: the kind has no bag, or its bag has no entry for these goods yet.
wire::ItemInfo* Inventory::find(std::int32_t goods) {
    auto* bag = bagOf(kindOf(goods));
    if (!bag) return nullptr;
    const auto at = std::ranges::find(*bag, goods, &wire::ItemInfo::id);
    return at == bag->end() ? nullptr : &*at;
}

std::int32_t Inventory::count(std::int32_t goods) const {
    // The cast lets this const method share the lookup; the entry is only read.
    const wire::ItemInfo* item = const_cast<Inventory*>(this)->find(goods);
    return item ? item->num() : 0;
}

std::int32_t Inventory::level() const {
    return levelOf(state_);
}

std::int32_t Inventory::vipLevel() const {
    return vipLevelOf(state_);
}

// One test serves players and gear alike: it looks for the id in the account's own line-up, in the
// super league line-up, and among the pieces that players wear.
bool Inventory::isUsed(const std::string& id) const {
    const auto& lineup = state_.lineup();
    const auto& league = context_.part<wire::GetSuperLeagueFormationInfoRspMsg>();
    for (const auto* team :
         {&lineup.players(), &lineup.substitution_players(), &league.online_player(), &league.substitution_player()})
        if (std::ranges::count(*team, id)) return true;
    return std::ranges::any_of(state_.players(), [&](const wire::Player& player) {
        return std::ranges::count(player.equips(), id, &wire::AdditionInfo::id) ||
               std::ranges::count(player.ad_cards(), id, &wire::AdditionInfo::id);
    });
}

// Items in use don't count.
void Inventory::requireRoom(GoodsKind kind) const {
    const auto idle = [this](const auto& entries) {
        return std::ranges::count_if(entries, [this](const auto& entry) { return !isUsed(entry.id()); });
    };
    // Only idle entries fill the bag: with a limit of 100, 103 players of whom 11 are in use leave
    // 92, so there is room. The test asks for one free place, not for the number about to be
    // added, and other kinds pass unchecked.
    if (kind == GoodsKind::Player && idle(state_.players()) >= state_.bag_limits().player())
        throw Refusal{errors::PlayerBagFull};
    if (kind == GoodsKind::Equip && idle(state_.equip_bag()) >= state_.bag_limits().equip())
        throw Refusal{errors::EquipBagFull};
}

// A missing entry is reported before one in use, and both refusals come before the bag changes.
// The caller chooses the error code for a missing entry, as it differs between players and gear.
template <class Bag>
auto Inventory::take(Bag& bag, const std::string& id, int missing) {
    const auto at = std::ranges::find(bag, id, [](const auto& entry) { return entry.id(); });
    if (at == bag.end()) throw Refusal{missing};
    if (isUsed(id)) throw Refusal{errors::InUse};
    // Copied first, because erasing invalidates the iterator.
    const auto taken = *at;
    bag.erase(at);
    return taken;
}

wire::Player Inventory::takePlayer(const std::string& id) {
    return take(*state_.mutable_players(), id, errors::NoSuchPlayer);
}

wire::AdditionInfo Inventory::takePiece(GoodsKind kind, const std::string& id) {
    // Any kind other than Equip is looked up among the endorsement cards.
    return take(kind == GoodsKind::Equip ? *state_.mutable_equip_bag() : *state_.mutable_ad_card_bag(), id,
                errors::NoSuchThing);
}

wire::TacticsInfo& Inventory::tactics(std::int32_t id) {
    auto& all = *state_.mutable_tactics_info();
    const auto tactics = std::ranges::find(all, id, &wire::TacticsInfo::id);
    if (tactics == all.end()) throw Refusal{errors::NotReachedYet};
    return *tactics;
}

void Inventory::pay(std::int32_t goods, std::int32_t count) {
    // A price of zero needs no entry in the bag, and a negative one must not raise the holding
    // through the subtraction below.
    if (count <= 0) return;
    wire::ItemInfo* item = find(goods);
    if (!item || item->num() < count) throw Refusal{ErrorCodeConfig::errorCodeOfShortage(goods)};
    item->set_num(item->num() - count);
    // Diamonds are also tallied on the request context; other goods are not.
    if (goods == goods::Diamonds) context_.diamondsSpent += count;
}

void Inventory::pay(std::span<const ConsumeVo> price) {
    // With a price of 100 of one good and 5 of another, holding 100 and 4 throws in this loop,
    // before the first good is deducted.
    for (const ConsumeVo& part : price)
        if (count(part.id) < part.count) throw Refusal{ErrorCodeConfig::errorCodeOfShortage(part.id)};
    for (const ConsumeVo& part : price) pay(part.id, part.count);
}

void Inventory::put(std::int32_t goods, std::int32_t count) {
    wire::ItemInfo* item = find(goods);
    // Only goods whose kind has a bag may come here, since bagOf returns null for the others.
    if (!item) (item = bagOf(kindOf(goods))->Add())->set_id(goods);
    constexpr std::int32_t max = std::numeric_limits<std::int32_t>::max();
    // Comparing with max - count avoids an overflowing sum: 2147483600 plus 100 stops at
    // 2147483647. This relies on count not being negative.
    item->set_num(item->num() > max - count ? max : item->num() + count);
}

void Inventory::gain(std::span<const ConfigPropVo> goods, std::int32_t source) {
    std::vector<GoodsInfo> list;
    for (const ConfigPropVo& entry : goods) list.push_back(entry.toGoods());
    gain(list, source);
}

void Inventory::gain(std::int32_t goods, std::int32_t count, std::int32_t source) {
    gain(std::vector{GoodsInfo(goods, std::uint32_t(count))}, source);
}

// Adds a player, a piece of equipment or an endorsement card, each with an id of its own.
wire::UnIdGoodsMsg Inventory::add(GoodsKind kind, const GoodsInfo& goods) {
    wire::UnIdGoodsMsg info;
    // The message and the stored entry carry the same new id, so later requests can name this very
    // item.
    info.set_id(context_.account.newId());
    info.set_src_id(goods.srcID);
    info.set_type(int(kind));
    info.set_level(goods.level);
    if (kind == GoodsKind::Player) {
        const PlayerConfig& catalogue = PlayerConfig::instance();
        wire::Player& player = *state_.add_players();
        player.set_id(info.id());
        player.set_srcid(goods.srcID);
        // Players hold experience instead of a level, so the level is converted using the quality
        // of that player.
        player.set_exp(catalogue.getExpAtLevel(goods.level, catalogue.getPlayerConfig(goods.srcID)->quality));
    } else {
        wire::AdditionInfo& piece = *(kind == GoodsKind::Equip ? state_.add_equip_bag() : state_.add_ad_card_bag());
        piece.set_id(info.id());
        piece.set_srcid(goods.srcID);
        piece.set_level(goods.level);
    }
    return info;
}

void Inventory::gain(std::span<const GoodsInfo> goods, std::int32_t source) {
    wire::ObtainRspMsg push;
    push.set_source_id(source);
    // Read before the loop, since put may add experience. After a rise, the refill of this old
    // level is granted through a nested gain. That call adds only energy and stamina, so the level
    // stays put and the nesting ends there.
    const std::int32_t levelBefore = level();
    for (const GoodsInfo& entry : goods) {
        const GoodsKind kind = kindOf(entry.srcID);
        const auto count = std::int32_t(entry.num);
        if (!bagOf(kind)) {
            // Goods that do not stack are added one by one: a count of 3 makes three entries with
            // three ids.
            for (std::int32_t i = 0; i < count; ++i) *push.add_player_and_equips() = add(kind, entry);
            continue;
        }
        put(entry.srcID, count);
        wire::ItemMsg& info = *push.add_items();
        info.set_src_id(entry.srcID);
        info.set_count(count);
        info.set_type(int(kind));
    }
    // Pushed before the goods, as the client's level-up panel expects.
    if (const LevelUpAwardVo* refill = UserExpConfig::instance().getLevelUpAward(levelBefore);
        refill && level() > levelBefore)
        gain(
            std::vector{GoodsInfo(goods::Energy, refill->energyAward), GoodsInfo(goods::Stamina, refill->staminaAward)},
            ObtainSource::LEVEL_UP);
    context_.push(std::move(push));
}

}  // namespace korvale::server
