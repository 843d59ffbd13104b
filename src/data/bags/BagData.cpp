/*
 * Holds the player's goods, some as plain counts and some as single pieces of gear, and announces
 * changes through BagNotifier. The constructor fills the bags from the state received on entering
 * the game; a later state is compared with what is held, and only the differences are applied and
 * announced. For counted goods, gain() and spend() get the bag and its signal from countedBag().
 * Gear is added through put(), removed by spendGear() and changed by setLevels(), whether the
 * cause is a single change or a new state.
 */
#include "data/bags/BagData.h"

#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/squad/FormationData.h"
#include "data/tables/texts/ErrorCodeConfig.h"
#include "protocol/ProtocolManager.h"
#include "runtime/base/Contains.h"

#include "account.pb.h"

#include <algorithm>
#include <limits>
#include <map>

namespace korvale {
namespace {

template <class Entries>
void fill(GoodsBag& bag, const Entries& entries) {
    readEntries(entries, [&](const wire::ItemInfo& item) {
        // Must come before the cast, which would turn -1 into 4294967295.
        if (item.num() < 0) throw BadEntry(fmt::format("{} of {}", item.num(), item.id()));
        bag.addItem(item.id(), std::uint32_t(item.num()));
    });
}

template <class Gear>
std::shared_ptr<Gear> read(const wire::AdditionInfo& piece) {
    return std::make_shared<Gear>(piece.id(), piece.srcid(), piece.level(), piece.refine_level());
}

template <class Gear, class Entries>
void fill(GearBag<Gear>& bag, const Entries& entries) {
    readEntries(entries, [&](const wire::AdditionInfo& piece) { bag.addItem(read<Gear>(piece)); });
}

// Sets the counts to those of a snapshot.
template <class Entries>
void recount(GoodsBag& bag, const Entries& entries, rt::Signal<std::int32_t>& changed) {
    std::map<std::int32_t, std::uint32_t> counts;
    // Goods that are held start at 0, so those absent from the snapshot end up with none. Entries
    // with the same id add up and negative ones count as 0: with 5 of A and 2 of B held, a
    // snapshot of A 3 and A 4 sets A to 7 and B to 0. The bag is changed only after this count is
    // complete, so items() is not altered while it is being read.
    for (const GoodsInfo& held : bag.items()) counts[held.srcID] = 0;
    for (const wire::ItemInfo& item : entries) counts[item.id()] += std::uint32_t(std::max(item.num(), 0));
    for (const auto& [id, count] : counts) {
        if (bag.getItemNum(id) == count) continue;
        bag.setItemNum(id, count);
        announce(changed, id);
    }
}

// Returns copies of the ids, because the caller removes these pieces from the very bag that is
// read here.
template <class Gear, class Entries>
std::vector<std::string> missing(const GearBag<Gear>& bag, const Entries& entries) {
    std::vector<std::string> ids;
    for (const auto& gear : bag.items())
        if (!rt::contains(entries, gear->id, &wire::AdditionInfo::id)) ids.push_back(gear->id);
    return ids;
}

// The bag passed in is one of those inside `bags`, so each change shows up in the next lookup; a
// piece listed twice is added once and then compared. A piece already owned keeps its object and
// only gets new levels, so whoever shares the pointer sees them too.
template <class Gear, class Entries>
void updateGear(BagData& bags, const GearBag<Gear>& bag, const Entries& entries) {
    for (const std::string& id : missing(bag, entries)) bags.spendGear(id);
    readEntries(entries, [&](const wire::AdditionInfo& piece) {
        const auto now = read<Gear>(piece), own = bag.getItem(piece.id());
        if (!own)
            bags.gain(now);
        else if (own->level != now->level || own->refineLevel != now->refineLevel)
            bags.setLevels(*own, now->level, now->refineLevel);
    });
}

// The gear must not be null. A duplicate id throws before anything has changed. The reference is
// taken before the move, which leaves `gear` empty, and refers to the object now owned by the bag.
template <class Gear>
const GearInfo& put(GearBag<Gear>& bag, std::shared_ptr<Gear> gear) {
    if (bag.getItem(gear->id)) throw BadEntry(gear->id + " is in the bag already");
    const GearInfo& added = *gear;
    bag.addItem(std::move(gear));
    announce(BagNotifier::e().onUpdatePlayerEquipBag, added.id);
    return added;
}

}  // namespace

BagData::BagData(const wire::EnterGameRspMsg& state) {
    fill(propBag, state.prop_bag());
    fill(itemBag, state.item_bag());
    fill(playerChipBag, state.player_chip_bag());
    fill(playerEquipBag, state.equip_bag());
    fill(adCardBag, state.ad_card_bag());
    fill(adChipBag, state.ad_chip_bag());
    fill(medalBag, state.medals());
    fill(awardCupBag, state.award_cup());
    ResyncNotifier::e().onStateReceived.connect(scope_, [this](const wire::EnterGameRspMsg& now) {
        BagNotifier& notifier = BagNotifier::e();
        // Each bag is paired with the same signal as in countedBag(). The two must agree, or a
        // listener would hear of single changes but not of those found here.
        recount(propBag, now.prop_bag(), notifier.onUpdatePropBag);
        recount(itemBag, now.item_bag(), notifier.onUpdateItemBg);
        recount(playerChipBag, now.player_chip_bag(), notifier.onUpdatePlayerChipBag);
        recount(adChipBag, now.ad_chip_bag(), notifier.onUpdateItemBg);
        recount(medalBag, now.medals(), notifier.onUpdateItemBg);
        recount(awardCupBag, now.award_cup(), notifier.onUpdateItemBg);
        updateGear(*this, playerEquipBag, now.equip_bag());
        updateGear(*this, adCardBag, now.ad_card_bag());
    });
}

// Gives the first count above zero and does not add the bags up: no items but 4 ad chips of this
// id give 4. Medals and cups are not looked up.
std::uint32_t BagData::getItemNum(std::int32_t id) const {
    for (const std::uint32_t held : {itemBag.getItemNum(id), adCardBag.getItemNum(id), adChipBag.getItemNum(id),
                                     playerChipBag.getItemNum(id), propBag.getItemNum(id)})
        if (held > 0) return held;
    return 0;
}

bool BagData::hasEnough(std::int32_t id, std::int32_t count) const {
    // Testing for zero or less first keeps a negative count from becoming a huge unsigned one.
    return count <= 0 || getItemNum(id) >= std::uint32_t(count);
}

// An empty list can be paid. With several shortages, only the first in the list is reported.
bool BagData::checkConsumes(std::span<const ConsumeVo> consumes, bool showError) const {
    const auto missing =
        std::ranges::find_if(consumes, [this](const ConsumeVo& part) { return !hasEnough(part.id, part.count); });
    if (missing == consumes.end()) return true;
    if (showError)
        ProtocolManager::instance().host().showErrorMsgBox(ErrorCodeConfig::errorCodeOfShortage(missing->id));
    return false;
}

bool BagData::hasAnyAdChip(std::int32_t adCardId) const {
    const AdCardVo* card = AdCardConfig::instance().getAdCard(adCardId);
    return card && std::ranges::any_of(card->consumes, [this](auto& chip) { return adChipBag.hasItem(chip.id); });
}

// Asks for the presence of each chip, not for the number the card consumes. For a card without
// consumes this is true while hasAnyAdChip() is false; an unknown card gives false in both.
bool BagData::hasAllAdChips(std::int32_t adCardId) const {
    const AdCardVo* card = AdCardConfig::instance().getAdCard(adCardId);
    return card && std::ranges::all_of(card->consumes, [this](auto& chip) { return adChipBag.hasItem(chip.id); });
}

// Both pointers are set in whatever is returned; a kind without a counted bag, such as gear,
// throws instead.
BagData::CountedBag BagData::countedBag(GoodsKind kind) {
    BagNotifier& notifier = BagNotifier::e();
    switch (kind) {
        case GoodsKind::Item:
            return {&itemBag, &notifier.onUpdateItemBg};
        case GoodsKind::AdChip:
            return {&adChipBag, &notifier.onUpdateItemBg};
        case GoodsKind::PlayerChip:
            return {&playerChipBag, &notifier.onUpdatePlayerChipBag};
        case GoodsKind::Base:
            return {&propBag, &notifier.onUpdatePropBag};
        case GoodsKind::Cup:
            return {&awardCupBag, &notifier.onUpdateItemBg};
        case GoodsKind::Medal:
            return {&medalBag, &notifier.onUpdateItemBg};
        default:
            throw BadEntry(fmt::format("goods of kind {} are not counted", int(kind)));
    }
}

void BagData::gain(GoodsKind kind, std::int32_t id, std::int32_t count) {
    const CountedBag counted = countedBag(kind);
    if (count <= 0) throw BadEntry(fmt::format("{} of {}", count, id));
    // The server stores counts as 32-bit integers.
    constexpr std::uint32_t maxCount = std::numeric_limits<std::int32_t>::max();
    // Adds only as much as fits below the limit: with 2147483640 held, a gain of 10 adds 7. The
    // inner min keeps the unsigned subtraction from wrapping round if more than the limit is held.
    counted.bag->addItem(id,
                         std::min(std::uint32_t(count), maxCount - std::min(maxCount, counted.bag->getItemNum(id))));
    announce(*counted.changed, id);
}

const GearInfo& BagData::gain(std::shared_ptr<PlayerEquipInfo> equip) {
    return put(playerEquipBag, std::move(equip));
}

const GearInfo& BagData::gain(std::shared_ptr<AdCardItemInfo> card) {
    return put(adCardBag, std::move(card));
}

// Looks through both gear bags, so callers need not know the kind. An id found in neither is
// ignored without a signal.
void BagData::spendGear(const std::string& id) {
    if (!playerEquipBag.delPropByID(id) && !adCardBag.delPropByID(id)) return;
    announce(BagNotifier::e().onUpdatePlayerEquipBag, id);
}

void BagData::setLevels(GearInfo& piece, std::int32_t level, std::int32_t refineLevel) {
    piece.level = readLevel(level);
    piece.refineLevel = readLevel(refineLevel);
    FormationData& squad = FormationData::instance();
    // New levels also affect the player who holds the piece, so the squad is told before the bag's
    // listeners. Without a holder only the bag's signal follows.
    if (const PlayerPtr holder = squad.holderOf(piece)) squad.playerChanged(holder);
    announce(BagNotifier::e().onUpdatePlayerEquipBag, piece.id);
}

// Takes the goods from the first of four bags that has the id and leaves the others alone. Medals,
// cups and gear cannot be spent this way. The warning and the error event are reached only if none
// of the four has it.
void BagData::spend(std::int32_t id, std::int32_t count) {
    if (count <= 0) return;
    for (const GoodsKind kind : {GoodsKind::Item, GoodsKind::AdChip, GoodsKind::PlayerChip, GoodsKind::Base}) {
        const CountedBag counted = countedBag(kind);
        if (!counted.bag->hasItem(id)) continue;
        counted.bag->delPropByID(id, std::uint32_t(count));
        announce(*counted.changed, id);
        return;
    }
    rt::logWarning("{} of {} were spent, but there are none", count, id);
    UsageNotifier::e().onError.emit("道具删除",
                                    fmt::format("没有此道具或删除的数量大于当前数量 ID:{} NUM:{}", id, count));
}

void BagData::spend(std::span<const ConsumeVo> consumes) {
    // Has to be a named local, so that it lives until the last part has been spent. Nothing is
    // checked beforehand: a part that is not held is reported and the loop goes on, so callers who
    // need all or nothing should ask checkConsumes() first.
    const NotificationBatch batch;
    for (const ConsumeVo& part : consumes) spend(part.id, part.count);
}

}  // namespace korvale
